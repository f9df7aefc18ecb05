// Games without a scene, at the pace of the real ones, and bots that play them: to make levels, and to see
// how hard the game is.
#pragma once

#include <limits>

#include "games/shoot_merge/level.h"

namespace merge2048 {

// What a game begins with.
struct Setup {
  Board start;
  ValueTable values = ClassicValues();
  int speed = 1;
  float time = std::numeric_limits<float>::max();
  Goal goal;                                // without one the game is endless
  std::vector<std::pair<int, int>> lesson;  // value and column of the first shots
};

Setup SetupOf(const ShootLevel& level);

struct View {  // what a player sees before a shot
  const Setup& setup;
  const Round& round;
  int value;  // of the next shot
};

struct Bot {
  int fastest, slowest;  // frames between a still board and the shot
  int (*choose)(const View&, engine::Random&);
};
int Greedy(const View& view, engine::Random& random);
int Careless(const View& view, engine::Random& random);  // every third shot goes anywhere
inline constexpr Bot kGreedy{20, 70, Greedy}, kCareless{15, 70, Careless};

struct Outcome {
  bool isWon = false;
  float clock = 0;    // seconds that the clock of a level ran
  float seconds = 0;  // all of the game
  int shots = 0, score = 0;
};
// Without second chances. Endless games end after 2000 shots at the latest.
Outcome PlayOut(const Setup& setup, const Bot& bot, uint64_t seed);

}  // namespace merge2048
