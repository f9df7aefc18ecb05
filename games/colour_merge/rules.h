// Colour merge: coloured pieces are laid on the board, and neighbours of one colour belong together. A group
// vanishes when a piece makes it large enough, and scores its blocks. More colours come the longer a run
// lasts.
#pragma once

#include <optional>
#include <span>
#include <string_view>

#include "kits/arcade/blocks/round.h"

namespace merge {

extern const arcade::Rules kRules;
extern const arcade::Rules kFirstRunsRules;  // further colours come later

inline constexpr int kMinInterlockedPiecesToTriggerMerge = 4;

// The scene's cells, in world units.
inline constexpr float kCellSize = 1.46f;
inline constexpr float kCellDistance = 0.12f;
inline constexpr float kCellPitch = kCellSize + kCellDistance;

struct TetrimoColor {
  std::string_view name;  // of its pictures
  engine::Color color;    // stands in saved runs
  // After so many deals of a run.
  int minPlacementToSpawnOnFirstTwoGames = 0, minPlacementToSpawn = 0;
  float spawnProbability = 1;
};
std::span<const TetrimoColor> Colors();
const TetrimoColor& ColorOf(arcade::Content number);  // counted from 1

struct TetrimoConfiguration {
  std::string_view drawing;  // as arcade::CellsOf reads it
  float spawnProbability = 1;
};
// None is larger than the inside of the board, so a revived run always goes on.
std::span<const TetrimoConfiguration> TetrimoConfigurations();

// The cells that hang together with this one by their colour; it comes first, then its neighbours, and so on.
arcade::Line GroupOf(const arcade::Board& board, arcade::Cell seed);

// The way on which a block vanishes: onto its neighbour, or, as the last one, where it lies.
struct Slide {
  arcade::Cell from;
  std::optional<arcade::Cell> onto;
  bool operator==(const Slide&) const = default;
};
// Loose ends go first, all of them at a time, then those that have become loose.
std::vector<std::vector<Slide>> WavesOf(const arcade::Line& group);

// All groups that a blast touches, each with every block of it.
std::vector<arcade::Cell> TouchedBy(const arcade::Board& board, const arcade::Layout& layout,
                                    engine::Vec2 center, float radius);

}  // namespace merge
