#include "benchmarks/game_frames.h"
#include "games/idle_bounce/balls.h"

namespace duzovovav {
namespace {

// All balls at full speed.
void AllBalls(benchmark::State& state) {
  GameFrames game("idle_bounce");
  game.Run(2);
  const Ref<BallsController> balls = BallsController::instance;
  for (const Ref<Upgradeable>& ball : balls->balls) {
    if (ball->level() == 0) ball->AddLevel();
  }
  balls->speedBooster.AddTime(3600);
  game.Run(120);
  for (auto _ : state) game.Measure(state, 60);
}
BENCHMARK(AllBalls)->Name("idle_bounce/all_balls");

}  // namespace
}  // namespace duzovovav
