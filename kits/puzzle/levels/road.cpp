#include "kits/puzzle/levels/road.h"

namespace puzzle {

int LevelRoad::Newest() const {
  return first + std::clamp(Saved::GetInt(openKey, keptAtFirst) - keptAtFirst, 0, count);  // may be damaged
}

int LevelRoad::AllStars() const {
  int stars = 0;
  for (int level = first; level <= std::min(Newest(), Last()); ++level) stars += Stars(level);
  return stars;
}

bool LevelRoad::Solve(int level) const {
  if (level < Newest()) return false;
  Saved::SetInt(openKey, level + 1 - first + keptAtFirst);
  return true;
}

int WorldsOpenByStars(const std::vector<LevelRoad>& worlds, const std::vector<int>& starsNeeded) {
  int stars = 0, open = 1;
  for (const LevelRoad& world : worlds) stars += world.AllStars();
  for (int i = 0; i < int(starsNeeded.size()); ++i) {
    if (starsNeeded[size_t(i)] <= stars) open = i + 1;
  }
  return open;
}

int WorldsOpenByLevels(const std::vector<LevelRoad>& worlds) {
  int open = 1;
  while (open < int(worlds.size()) && worlds[size_t(open - 1)].Solved() >= worlds[size_t(open - 1)].count)
    ++open;
  return open;
}

}  // namespace puzzle
