#include "benchmarks/game_frames.h"
#include "games/match3/board/run.h"

namespace duvovorarevuvuvi {
namespace {

// All pieces of the largest board go at once, and new ones fall in.
void Cascade(benchmark::State& state) {
  engine::GameFrames game("match3", "Board");
  game.Run(150);
  const Ref<Board> board = Find<Board>();
  board->moveLeft = 1000;
  for (auto _ : state) {
    for (Item* item : board->GetListItems()) item->Destroy(false);
    board->FindMatches();
    game.Measure(state, 90);
  }
}
BENCHMARK(Cascade)->Name("match3/cascade")->Unit(benchmark::kMillisecond)->Iterations(5);

}  // namespace
}  // namespace duvovorarevuvuvi
