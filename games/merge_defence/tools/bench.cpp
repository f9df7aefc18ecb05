// 20 units, 10 enemies that hold out, and all bullets between them.
#include "benchmarks/game_frames.h"
#include "games/merge_defence/battle/enemies.h"
#include "games/merge_defence/saved.h"

namespace cardefender {

void FullField(benchmark::State& state) {
  constexpr int kHoldOut = 2000, kUntilAllAreThere = 600;
  GameFrames game("merge_defence");
  for (int i = 0; i < 20; ++i) PlayerData::SaveItemStatic(22 + i % 8, i % 4, i / 4);
  PlayerPrefsManager::SetInt("PlayerLevel", 30);
  PlayerPrefsManager::SetInt("PlayerLevelRound", kHoldOut);
  PlayerPrefsManager::SetInt(Join("TutorialId-", int(TutorialId::HowToPlayGame)), 1);
  while (!EnemyManager::InstanceAwake()) game.Run(1);
  auto enemies = EnemyManager::InstanceAwake();
  while (enemies->GetWaves().WaveLevel() == 1) enemies->AlterDestroy(nullptr);  // few come in the first wave
  game.Run(kUntilAllAreThere);
  for (auto _ : state) game.Measure(state, 60);
}
BENCHMARK(FullField)->Name("merge_defence/full field");

}  // namespace cardefender
