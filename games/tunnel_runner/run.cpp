#include "games/tunnel_runner/run.h"

#include "framework/hub.h"
#include "framework/scene_helpers.h"
#include "games/tunnel_runner/flight.h"
#include "games/tunnel_runner/pipe.h"
#include "games/tunnel_runner/screens.h"
#include "hub_services/ads/ads.h"
#include "hub_services/analytics/network_stats_sender.h"
#include "kits/arcade/soft_reload.h"

namespace vortex {

namespace ads = kivora::ads;

namespace {

void Count(std::string_view key) { PlayerPrefsManager::SetInt(key, PlayerPrefsManager::GetInt(key) + 1); }

}  // namespace

// --- States ---

void GameplayController::AwakeSingleton() {
  framework::hub->onReturnBegins.Add(this, &GameplayController::Leave);
}

void GameplayController::ChangeState(states state) {
  state_ = state;
  onSatateChanged(state);
}

void GameplayController::Play() {
  switch (state_) {
    case states::MENU:
      Count("persistent_matches_count");
      ScoreHandler::instance->IncrementNumberOfGames();
      return ChangeState(states::PLAY);
    case states::STOPPED:
      return ChangeState(states::PLAY);
    case states::DEATH:
      ChangeState(states::MENU);
      PoolManager::DisposeAll();
      return ReloadSoftly();
    case states::PLAY:
      return;
  }
}

// --- The hit, and what comes after it ---

// The player sees the hit before a window covers it.
void GameplayController::OnHit() {
  constexpr float kSeen = 0.5f;
  StopForAds();
  After(kSeen, [this] {
    if (state_ == states::STOPPED) OfferRevive();
  });
}

void GameplayController::OfferRevive() {
  if (!ads::RewardedVideoLoaded()) {
    Log("_Death NoAds ");
    return Death();
  }
  OneMoreChanceController::instance->Activate(
      this, [this] { Revive(); },
      [this] {
        Log("_Death ");
        Death();
      });
}

void GameplayController::Revive() {
  Log("_Revive ");
  Play();
  ChangeState(states::STOPPED);
  UIController::instance->SetPanelRevived(true);
  LevelController::instance->ClearTheWay(PlayerController::instance->object->Position().z);
}

void GameplayController::Death() {
  if (!IsInRun()) return;
  Pay();
  ChangeState(states::DEATH);
  ads::HideBanner();
  OneMoreChanceController::instance->ResetState();
  if (++deathCounter_ >= deathsForAds && deathsForAds > 0) deathCounter_ = 0;
  kivora::NetworkStatsSender::instance->SubmitScore(ScoreHandler::instance->Score(), true);
  CountRun();
  ads::ShowInterstitial();
}

void GameplayController::Pay() {
  constexpr int kPart = 2;
  ScoreHandler::instance->PayForBestScore(kPart);
}

// The flight may still be seen for a moment: it ends here, without a result.
void GameplayController::Leave() {
  if (!IsInRun()) return;
  Pay();
  OneMoreChanceController::instance->ResetState();
  state_ = states::DEATH;
}

void GameplayController::CountRun() {
  Ref<ScoreHandler> scores = ScoreHandler::instance;
  if (scores->HighscoreScoredInThisSession()) {
    framework::ToastMessage().showToastOnUiThread("New highscore reached!");
    PlayerPrefsManager::SetInt("matches_since_last_highscore", 0);
  } else {
    Count("matches_since_last_highscore");
    if (scores->HighScore() > 0) showInter = true;
  }
}

void GameplayController::SetNightMode(bool isNight) {
  PlayerPrefsManager::SetBool("Night", isNight);
  LevelController::instance->SetNight(isNight);
}

void GameplayController::SetDeathsForAds(int deaths) {
  Log("SET AD DEATHS = ", deaths);
  deathsForAds = deaths;
}

void GameplayController::StopForAds() {
  if (state_ == states::PLAY) ChangeState(states::STOPPED);
}

// --- Score ---

void ScoreHandler::AddScore(int value) {
  IncreaseScore(value);
  onScoreChanged(Score());
  Log("mid+ ", value);
  for (int i = 0; i < value; ++i) CountForReward();
}

void ScoreHandler::CountForReward() {
  constexpr int kPoints = 6;
  Log("cscore ", ++currentScore_);
  if (currentScore_ < kPoints) return;
  currentScore_ = 0;
  Count("midgame_rew");
  kivora::NetworkStatsSender::instance->SubmitCustomStats(
      {{"mid_round_reward", Join(PlayerPrefsManager::GetInt("midgame_rew"))}}, true);
}

void ScoreHandler::ConsumeStars(int count) {
  RemoveSpecialPoints(count);
  onSpecialPointsChanged(SpecialPoints());
}

REGISTER_ENUM(states, MENU, PLAY, STOPPED, DEATH);
REGISTER(GameplayController, deathsForAds, Play, onSatateChanged);
REGISTER(ScoreHandler, onScoreChanged, onSpecialPointsChanged);

}  // namespace vortex
