#include "games/keeper_dodge/run.h"

#include "games/keeper_dodge/graphics.h"
#include "games/keeper_dodge/spawner.h"
#include "hub_services/ads/ads.h"
#include "hub_services/analytics/network_stats_sender.h"
#include "kits/arcade/soft_reload.h"

namespace keeper {

namespace {

const PerApp<bool> playsAgain{false};

}  // namespace

PendryGameManager::PendryGameManager() {
  using enum EndStep;
  ending = {kTellHub, kReportScore, kStop, kShowInterstitial, kWait, kShowGameOver};
}

void PendryGameManager::PlayAgain() {
  playsAgain = true;
  ReloadSoftly();
}
void PendryGameManager::OnReady() {
  if (!std::exchange(*playsAgain, false)) return;
  Stage().Find<MainMenuGUI>()->object->SetActive(false);  // at once: nobody has seen it
  StartGame();
}

// The last run may have used its chance without a fail after it.
void PendryGameManager::OnGameStarted() {
  OneMoreChanceController::instance->ResetState();
  GameEventsCollection::instance->StartGame();
}

void PendryGameManager::OnRunLeft() {
  for (const Ref<Star>& star : Stage().FindAll<Star>()) star->Arrive();
  GameEventsCollection::instance->EndRun();
}

void GameEventsCollection::StartGame() {
  Space().settings.gravity = Physics::Settings().gravity * 0.5f;  // the hub puts it back after each visit
  GameStarted = true;
  for (const Ref<Object>& one : objectsToActivateAtStart) one->SetActive(true);
}

// What falls on while a run that was left fades away brings nothing.
void GameEventsCollection::IncreaseScore(int val, Vec3 positionToSpawn) {
  if (dead || PendryGameManager::instance->gameState != PendryGameManager::GameState::kGame) return;
  ScoreHandler::instance->IncreaseScore(val);
  if (positionToSpawn != Vec3{}) GraphicsManager::instance->SpawnPlusOneEffect(positionToSpawn);
}

void GameEventsCollection::IncreasePoint(int val) {
  ScoreHandler::instance->IncreaseSpecialPoints(val);
  kivora::NetworkStatsSender::instance->SubmitAmount(val, true);
}

bool GameEventsCollection::EndRun() {
  constexpr int kPart = 5;
  if (std::exchange(dead, true)) return false;
  ScoreHandler::instance->PayForBestScore(kPart);
  return true;
}

void GameEventsCollection::Death(float rest) {
  if (!EndRun()) return;
  for (const Ref<Object>& one : objectsToDeactivateAtEnd) one->SetActive(false);
  Log("Death ", ScoreHandler::instance->Score(), "/", ScoreHandler::instance->HighScore());
  kivora::ads::HideBanner();
  PendryGameManager::instance->GameOver(rest);
}

REGISTER(PendryGameManager, PlayAgain);
REGISTER(GameEventsCollection, objectsToActivateAtStart, objectsToDeactivateAtEnd);
REGISTER(SoundsManager, push, out, star, fatalHit);

}  // namespace keeper
