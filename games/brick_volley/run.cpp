#include "games/brick_volley/run.h"

#include "games/brick_volley/ball.h"
#include "games/brick_volley/bonuses.h"
#include "games/brick_volley/launcher.h"
#include "games/brick_volley/rows_manager.h"
#include "games/brick_volley/screens.h"
#include "games/brick_volley/skins.h"
#include "games/brick_volley/volley.h"
#include "hub_services/ads/ads.h"

namespace ballhit {

namespace ads = kivora::ads;

GameManager::GameManager() {
  using enum EndStep;
  ending = {kStop, kPlaySound, kWait, kOfferRevive, kShowGameOver, kShowInterstitial};
}

// A flat shot must not lose what little it climbs at the ceiling, or it would never come down.
void GameManager::OnCreate() {
  PendryGameManager::OnCreate();
  Space().settings.bounceThreshold = 0;
  Touches().multiTouch = false;
}

void GameManager::OnReady() {
  SetHasToResumeGameState(SaveStateController::instance->IsSaveAvailable());
  PendryGameManager::OnReady();
}

void GameManager::StartMatch(bool resumeMatch) {
  ShootHandler::instance->Reset();
  BallsContainer::instance->Reset();
  GraphicEffectsContainer::instance->Reset();
  MainBall::instance->Reset();
  isWaitShootingEnd_ = false;
  if (resumeMatch && SaveStateController::instance->Load()) {
    RowsManager::instance->IsSkipGeneration = true;
    return;
  }
  OneMoreChanceController::instance->ResetState();
  SaveStateController::instance->ForgetTurns();
  Pointer::instance->PlaceAt(0);
  RowsManager::instance->Reset();
}

void GameManager::OnGameStarted() {
  SetHasToResumeGameState(true);
  ShopHandler::instance->ReApplySkin();
  if (!TutorialGUI::TutorialShown()) GUIManager::instance->ShowTutorialGUI();
}

// Between two volleys there is time for an ad.
void GameManager::OnFrame() {
  if (ShootHandler::instance->isShooting) {
    isWaitShootingEnd_ = true;
  } else if (isWaitShootingEnd_ && BallsContainer::instance->ChildCount() == 0) {
    isWaitShootingEnd_ = false;
    After(0.3, [] { ads::ShowInterstitial(); });
  }
}

// Whoever leaves while the offer is open has lost the run.
void GameManager::GameOver() {
  constexpr float kSeen = 0.4f;  // seconds: the bricks on the floor
  if (gameState != GameState::kGame) return;
  SaveStateController::instance->DeleteSave();
  PendryGameManager::GameOver(kSeen);
}

// The brick may have come down in the frame in which the player asked for it.
void GameManager::TakeTurnBack() {
  StopEnding();
  gameState = GameState::kGame;
  SetHasToResumeGameState(true);
  SaveStateController::instance->Undo();
}

Routine GameManager::Revive() {
  RowsManager::instance->DestroyFirstRow();
  RowsManager::instance->DestroyFirstRow();
  SaveStateController::instance->ForgetTurns();  // they would lead to the same end
  SaveStateController::instance->ReadCurrentState();
  SetHasToResumeGameState(true);
  co_return;
}

void GameManager::OnRunLost() { SaveStateController::instance->DeleteSave(); }

void ScoreHandler::SetScore(int value) {
  const int best = HighScore();
  arcade::ScoreHandler::SetScore(value);
  if (HighScore() != best) onHighscoreChanged(HighScore());
}

void ScoreHandler::IncreaseSpecialPoints(int valueToAdd) {
  arcade::ScoreHandler::IncreaseSpecialPoints(valueToAdd);
  onSpecialPointsChanged();
}

void SoundsManager::OnStart() { SetAudioEnabled(SoundButton::IsSoundOn()); }

REGISTER(GameManager);
REGISTER(AdNetworksManagerConts);
REGISTER(ScoreHandler, onHighscoreChanged, onSpecialPointsChanged);
REGISTER(SoundsManager, newRowAudio, shotAudio, brickHitAudio, brickBreakAudio, plusOneAudio, coinAudio,
         bounceAudio, laserAudio, boughtAudio, refusedAudio);

}  // namespace ballhit
