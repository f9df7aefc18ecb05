// What a saved run says of a match and of a coloured block.
#pragma once

#include "kits/arcade/blocks/saved_round.h"

namespace merge {

inline constexpr int kBombs = 3;

// What is counted in one run.
struct Match {
  bool oneMoreChanceUsed = false;
  int id = 0;  // when it began: seconds since 1970
  int elapsedSecondsSinceStart = 0;
  int movesCount = 0;
  int bombsCount = kBombs;
};

extern const arcade::BlockFormat kFormat;

// The whole run as JSON text.
struct GameData {
  Match match;
  int score = 0;
  bool highScoreScoredInThisSession = false;
};
std::string Serialize(const arcade::Round& round, const GameData& data,
                      std::span<const engine::Vec2> waiting);
// Throws, and leaves the round as it was, when the text can't be read or describes no possible run.
GameData Deserialize(const std::string& text, arcade::Round& round);

}  // namespace merge
