#include "kits/arcade/game_manager.h"

#include "framework/hub.h"
#include "hub_services/ads/ads.h"
#include "hub_services/analytics/network_stats_sender.h"
#include "kits/arcade/one_more_chance.h"
#include "kits/arcade/popups.h"
#include "kits/arcade/score_handler.h"
#include "kits/arcade/screens.h"
#include "kits/arcade/soft_reload.h"
#include "kits/arcade/sounds_manager.h"
#include "kits/arcade/splash.h"

namespace arcade {

namespace ads = kivora::ads;
using framework::hub;
using framework::KivoraEvents;

namespace {

constexpr std::string_view kMatches = "PERSISTENT_MATCHES_COUNT";

const PerApp<int> matchesOfVisit;
void EndVisit() {
  matchesOfVisit.Reset();
  hub->onReturnBegins.Remove(&EndVisit);
}

}  // namespace

// --- Start ---

void PendryGameManager::OnStart() {
  Time().framesPerSecond = 60;
  hub->onReturnBegins.Add(this, &PendryGameManager::LeaveRun);
  Run(GetReady());
}

Routine PendryGameManager::GetReady() {
  if (SplashScreen::instance) {
    co_await Until([this] { return HasToDeactivateSplashScreen(); });
    if (Ref<SplashScreen> splash = SplashScreen::instance) co_await splash->WaitRemainingSecondsAndDestroy();
  }
  OnReady();
  // A run that begins with the scene has had no menu before it, so none fades away.
  Ref<MainMenuGUI> menu = Stage().Find<MainMenuGUI>();
  if (menu && gameState == GameState::kGame) menu->object->SetActive(false);
}

void PendryGameManager::OnReady() {
  if (HasToResumeGameState()) StartGame();
}

bool PendryGameManager::HasToDeactivateSplashScreen() const {
  Ref<SplashScreen> splash = SplashScreen::instance;
  return !splash || !IsFirstInterstitialDue() || ads::InterstitialLoaded() || splash->TimeoutElapsed();
}

bool PendryGameManager::IsFirstInterstitialDue() const {
  int from = minPersistentMatchesCountToShowInterstitialOnFirstGame;
  return from >= 0 && PersistentMatchesCount() > from && CurrentSessionMatchesCount() == 0;
}

void PendryGameManager::StartGame() {
  const bool isResumed = HasToResumeGameState();
  if (end_) end_->Stop();
  if (IsFirstInterstitialDue()) ads::ShowInterstitial([] { Log("Interstitial Shown"); });
  ResetGame(true, true);
  // Who left at the offer of a second chance has not used that of the next run.
  if (!isResumed) OneMoreChanceController::instance->ResetState();
  try {
    StartMatch(isResumed);
  } catch (const std::exception& error) {
    SetHasToResumeGameState(false);
    LogError("Serializer error. Aborting game resume and reloading scene. ", error.what());
    Stage().Reload();
    return;
  }
  if (Ref<GUIManager> windows = GUIManager::instance) {
    windows->HideMainMenuGUI();
    windows->HideGameOverGUI();
    windows->ShowInGameGUI();
  }
  gameState = GameState::kGame;
  isCounted_ = false;
  Saved::SetInt(kMatches, PersistentMatchesCount() + 1);
  if ((*matchesOfVisit)++ == 0) hub->onReturnBegins.Add(&EndVisit);
  if (!isResumed) CountGame();
  OnGameStarted();
}

void PendryGameManager::CountGame() {
  if (Ref<ScoreHandler> scores = ScoreHandler::instance) scores->IncrementNumberOfGames();
}

void PendryGameManager::RestartGame() {
  FadeFromHere();
  SetHasToResumeGameState(false);
  StartGame();
}

void PendryGameManager::ResetGame(bool resetScore, bool resetOneMoreChance) {
  if (Ref<SoundsManager> sounds = SoundsManager::instance) sounds->PlayGameStartSound();
  if (resetOneMoreChance) oneMoreChanceUsed = false;
  if (Ref<ScoreHandler> scores = ScoreHandler::instance; scores && resetScore) scores->Reset();
}

// --- End ---

void PendryGameManager::GameOver(float delay, bool doNoMoreMovesAnimation) {
  if (gameState != GameState::kGame || isCounted_ || (end_ && end_->IsRunning())) return;
  if (Ref<ScoreHandler> scores = ScoreHandler::instance) {
    Log("Score = ", scores->Score(), "/", scores->HighScore());
  }
  end_ = Run(End(delay, doNoMoreMovesAnimation));
}

void PendryGameManager::StopEnding() {
  if (end_) end_->Stop();
  const Ref<OneMoreChanceController> offer = OneMoreChanceController::instance;
  if (offer->IsAsking()) offer->ResetState();
}

Routine PendryGameManager::End(float delay, bool doNoMoreMovesAnimation) {
  answer_ = Answer::kNone;
  for (EndStep step : std::vector<EndStep>(ending)) {
    co_await Take(step, delay, doNoMoreMovesAnimation);
    if (answer_ == Answer::kRevive) {
      co_await TakeChance();
      co_return;
    }
  }
}

Routine PendryGameManager::TakeChance() {
  co_await Revive();
  oneMoreChanceUsed = true;
  gameState = GameState::kGame;
}

void PendryGameManager::GoOn() {
  if (isCounted_) return;
  StopEnding();
  if (Ref<NoMoreMovesPopUp> noMoreMoves = Stage().Find<NoMoreMovesPopUp>()) noMoreMoves->Hide();
  Run(TakeChance());
}

Routine PendryGameManager::Take(EndStep step, float delay, bool doNoMoreMovesAnimation) {
  Ref<ScoreHandler> scores = ScoreHandler::instance;
  Ref<GUIManager> windows = GUIManager::instance;
  Ref<NoMoreMovesPopUp> noMoreMoves;
  constexpr float kOfferComes = 0.5f, kResultComes = 0.22f;  // seconds
  switch (step) {
    case EndStep::kOfferRevive:
      co_await OfferRevive();
      break;
    case EndStep::kStop:
      gameState = GameState::kGameover;
      SetHasToResumeGameState(false);
      break;
    case EndStep::kShowNoMoreMoves:
      noMoreMoves = Stage().Find<NoMoreMovesPopUp>(true);
      if (!noMoreMoves || !doNoMoreMovesAnimation) break;
      co_await noMoreMoves->Show();
      GiveWay(noMoreMoves->object, kOfferComes);
      break;
    case EndStep::kWait:
      if (delay > 0) co_await Seconds(delay);
      break;
    case EndStep::kTellHub:
      KivoraEvents::OnGameOver();
      break;
    case EndStep::kPlaySound:
      if (Ref<SoundsManager> sounds = SoundsManager::instance) sounds->PlayGameOverSound();
      break;
    case EndStep::kHideInGame:
      if (windows) windows->HideInGameGUI();
      break;
    case EndStep::kShowGameOver:
      // The hub may have called the player back when it was told.
      if (!std::exchange(isCounted_, true)) OnRunLost();
      if (noMoreMoves = Stage().Find<NoMoreMovesPopUp>(); noMoreMoves)
        GiveWay(noMoreMoves->object, kResultComes);
      if (windows) {
        windows->ShowGameOverGUI();
        windows->HideInGameGUI();
      }
      break;
    case EndStep::kReportScore:
      if (scores) {
        kivora::NetworkStatsSender::instance->SubmitScore(scores->Score(),
                                                          scores->HighscoreScoredInThisSession());
      }
      break;
    case EndStep::kShowInterstitial:
      ads::ShowInterstitial([] { Log("Interstitial Called"); });
      break;
  }
}

Routine PendryGameManager::OfferRevive() {
  OneMoreChanceController::instance->Activate(
      this, [this] { answer_ = Answer::kRevive; }, [this] { answer_ = Answer::kEnd; });
  if (answer_ == Answer::kNone) co_await Until([this] { return answer_ != Answer::kNone; });
}

// The scene may still be seen for a moment: whatever happens in it counts no more.
void PendryGameManager::LeaveRun() {
  if (HasToResumeGameState() || std::exchange(isCounted_, true)) return;
  if (end_) end_->Stop();
  OnRunLeft();
}

bool PendryGameManager::OnBackKey() {
  if (gameState != GameState::kGame || HasToResumeGameState()) return false;
  AskToLeave::Ask();
  return true;
}

// --- What is kept ---

bool PendryGameManager::HasToResumeGameState() const { return Saved::GetInt(resumeKey) != 0; }
void PendryGameManager::SetHasToResumeGameState(bool resumes) { Saved::SetInt(resumeKey, resumes); }
int PendryGameManager::PersistentMatchesCount() const { return Saved::GetInt(kMatches); }
int PendryGameManager::CurrentSessionMatchesCount() const { return *matchesOfVisit; }

REGISTER_ENUM(PendryGameManager::GameState, kMenu, kGame, kGameover, kShop);
REGISTER(PendryGameManager, minPersistentMatchesCountToShowInterstitialOnFirstGame, StartGame, RestartGame,
         GameOver, GoOn);

}  // namespace arcade
