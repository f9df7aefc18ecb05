// Bots that play whole runs of the plain rules: to tune a game's board and pieces, and to show that every run
// ends.
#pragma once

#include <functional>

#include "kits/arcade/blocks/round.h"

namespace arcade {

using Bot = std::function<Move(const Round&, const std::vector<Move>&, engine::Random&)>;

Move PlayCarelessly(const Round&, const std::vector<Move>& moves, engine::Random& random);
// Looks at every place for every piece, but never at what the next piece will need. `trouble` says how hard a
// board is to play on.
Bot CarefulBot(std::function<float(const Board&)> trouble);

// The pieces that are placed in a run, and its score.
struct BotRuns {
  int shortLife = 0, life = 0, longLife = 0, longest = 0;  // of 1 in 10, half, 9 in 10, all runs
  int score = 0;                                           // half of the runs get more
};
inline constexpr int kEndlessRun = 20000;
// Plays 1000 runs and prints what it finds.
BotRuns Measure(const char* name, const Rules& rules, const Bot& bot);

}  // namespace arcade
