#include "games/plane_dodge/run.h"

#include "games/plane_dodge/items.h"
#include "games/plane_dodge/plane.h"

namespace plane {

GameManager::GameManager() {
  using enum EndStep;
  ending = {kOfferRevive, kPlaySound, kStop, kTellHub, kShowGameOver, kReportScore, kShowInterstitial};
}

bool GameManager::IsFlying() {
  return instance && instance->gameState == GameState::kGame && Plane::instance;
}

// The explosion is seen before a window covers it.
void GameManager::EndFlight() {
  constexpr float kSeen = 0.6f;
  After(kSeen, [this] { GameOver(); });
}

void GameManager::StartMatch(bool) {
  SpawnerManager::instance->Restart();
  Launch();
  Timer::instance->ResetTimer();
}

// The last run may have used its chance without a fail after it.
void GameManager::OnGameStarted() {
  OneMoreChanceController::instance->ResetState();
  SpawnerManager::instance->coinspawner->CallSpawnItem(0);
}

// Score, time and what comes next go on; it counts as one more game.
Routine GameManager::Revive() {
  SpawnerManager::instance->Clear();
  Launch();
  ScoreHandler::instance->IncrementNumberOfGames();
  Ref<SpawnInPlaneRadius> coins = SpawnerManager::instance->coinspawner;
  coins->StopRoutines();  // the next one may have been on its way
  coins->CallSpawnItem(0);
  co_return;
}

void GameManager::Launch() {
  PlayerManager::instance->SpawnNewPlane();
  PlaneProperties::instance->Dress();
}

void GameManager::OnRunLost() {
  Log("GAME OVER!");
  ScoreHandler::instance->IncreaseScore(int(Timer::instance->timer));
}

void Timer::OnFrame() {
  if (GameManager::IsFlying()) timer += Time().step;
  text->text = FloatToTime(timer, "#00:00");
}

void PlayerManager::SpawnNewPlane() {
  if (!Plane::instance) planeToSpawn->CopyAt({});
}

REGISTER(GameManager);
REGISTER(Timer, text);
REGISTER(PlayerManager, planeToSpawn);
REGISTER(SoundsManager, diamond, perfectLand);

}  // namespace plane
