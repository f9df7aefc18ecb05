#include "games/sliding_bars/saved.h"

#include "hub_services/analytics/network_stats_sender.h"

namespace unblockbar {

LevelRoad RoadOf(int world) {
  return {.count = Const::WORLD_LEVELS.at(size_t(world - 1)),
          .openKey = Join("unlocked_level_world_", world),
          .starsKey = Join("num_star_level_", world, "_")};
}

std::vector<LevelRoad> AllRoads() {
  std::vector<LevelRoad> roads;
  for (int world = 1; world <= Const::NUM_WORLDS; ++world) roads.push_back(RoadOf(world));
  return roads;
}

int StarsFor(int moves, int designMove) {
  if (float(moves) <= 1.2f * float(designMove)) return 3;
  return float(moves) <= 1.5f * float(designMove) ? 2 : 1;
}

void RecordSolved(int moves, int designMove) {
  const int world = LevelController::GetCurrentWorld(), level = LevelController::GetCurrentLevel(world);
  RoadOf(world).Solve(level);
  LevelController::SetBestMove(level, moves);
  LevelController::SetNumStarInWorld(world, level, StarsFor(moves, designMove));

  int score = 0;
  for (int open = 1; open <= LevelController::GetUnlockWorld(); ++open)
    score += LevelController::GetUnlockLevel(open);
  kivora::NetworkStatsSender::instance->SubmitScore(score, true);
}

namespace GameUtils::Utils {

Level LoadLevelJson(int world, int level) {
  std::string record = CUtils::ReadFileContent(Join("Levels/world", world, "/level_", level));
  if (record.empty()) record = CUtils::ReadFileContent("Levels/world1/level_1");
  return ReadLevel(record);
}

}  // namespace GameUtils::Utils

}  // namespace unblockbar
