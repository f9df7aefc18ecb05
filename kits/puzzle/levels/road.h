// Levels that open one after the other.
#pragma once

#include <vector>

#include "kits/puzzle/settings.h"

namespace puzzle {

// One row of levels: a world, a pack, or the only one of a game. Solving its newest open level opens the
// next.
//
//   LevelRoad road{.count = 60, .openKey = "unlocked_level_world_2", .starsKey = "num_star_level_2_"};
//   if (road.Solve(level)) KivoraEvents::AddCurrencyToUnlockGames(5);
struct LevelRoad {
  int count = 0;
  int first = 1;           // the number of its first level
  std::string openKey{};   // under which the newest open level is kept
  int keptAtFirst = 1;     // what stands there while the first level is the newest one
  std::string starsKey{};  // under this and the level's number its stars are kept

  int Last() const { return first + count - 1; }
  int Newest() const;  // one beyond the last when all are solved
  int Solved() const { return Newest() - first; }
  bool IsSolved(int level) const { return level < Newest(); }
  bool IsOpen(int level) const { return level <= Newest(); }
  int Stars(int level, int otherwise = 0) const { return Saved::GetInt(Join(starsKey, level), otherwise); }
  void SetStars(int level, int stars) const { Saved::SetInt(Join(starsKey, level), stars); }
  int AllStars() const;

  // True, and the next level is open, when it was the newest one: the moment to pay and to report.
  bool Solve(int level) const;
};

// How many worlds are open, counted from the first: by the stars of all of them together, or each by the last
// level of the one before it.
int WorldsOpenByStars(const std::vector<LevelRoad>& worlds, const std::vector<int>& starsNeeded);
int WorldsOpenByLevels(const std::vector<LevelRoad>& worlds);

}  // namespace puzzle
