#include "games/tunnel_runner/screens.h"

#include "framework/scene_helpers.h"
#include "hub_services/ads/ads.h"

namespace vortex {

namespace ads = kivora::ads;

void UIController::OnStart() {
  constexpr int kLong = 8;
  Ref<GameplayController> game = GameplayController::instance;
  game->onSatateChanged.Add(this, &UIController::OnState);
  toggleNight->SetSilently(game->IsNight());
  game->SetNightMode(game->IsNight());
  const int lost = PlayerPrefsManager::GetInt("matches_since_last_highscore");
  if (lost > 0 && lost % kLong == 0) {
    framework::ToastMessage().showToastOnUiThread("Try reaching a new high score!");
  }
  if (!std::exchange(*playsAtOnce, false)) return;
  panelMenu->SetActive(false);  // at once: nobody has seen it
  After(0, [this] { OnClickPlay(); });
}

// The question whether to leave, and windows of the hub, halt a flight, too.
void UIController::OnFrame() {
  const bool isWaiting = panelResumed->IsActive();
  const bool wasHalted = std::exchange(isHalted_, Time().IsHalted() && !isWaiting);
  if (wasHalted && !isHalted_ && !isWaiting) OnPauseClosed();
}

void UIController::OnClickMenu() { GameplayController::instance->Play(); }
void UIController::OnClickEnd() {
  panelPause->Close();
  GameplayController::instance->Death();
}

void UIController::OnState(states state) {
  if (state == states::STOPPED) return;
  ShowPage(panelMenu, false);
  SetPanelRevived(false);
  panelEnd->Show(state == states::DEATH);
  if (state == states::DEATH) panelResumed->SetActive(false);  // it says how to go on
  ShowPage(panelGame, state != states::DEATH);
}

void UIController::OnClickPlay() {
  if (GameplayController::instance->State() == states::DEATH) playsAtOnce = true;
  if (std::exchange(*GameplayController::showInter, false)) {
    ads::ShowInterstitial([] { Log("interstitial shown"); });
  }
  GameplayController::instance->Play();
}

void UIController::OnClickRevivepPlay() {
  ShowPage(panelTryWait, false);
  GameplayController::instance->ChangeState(states::PLAY);
}

// Whoever has just left a button steers nothing yet.
void UIController::OnPauseClosed() {
  panelResumed->SetActive(GameplayController::instance->State() == states::PLAY);
}

void UIController::OnClickTry(bool isTry) {
  panelOneMoreTry->SetActive(false);
  if (isTry) {
    ads::ShowRewardedVideo([panel = panelTryWait](bool watched) {
      if (!panel) return;  // the player has left meanwhile
      if (watched) panel->SetActive(true);
      else GameplayController::instance->Death();
    });
  } else {
    GameplayController::instance->Death();
    ads::ShowInterstitial([] { Log("interstitial shown after stop on ads"); });
  }
}

REGISTER(UIController, panelMenu, panelGame, panelPause, panelEnd, panelSkins, panelOneMoreTry, panelTryWait,
         panelRevived, panelResumed, toggleNight, OnClickPlay, OnClickMenu, OnClickEnd, OnClickTry,
         OnClickNight, OnClickRevivepPlay, OnPauseClosed, ShowSkinMenu, ShowPanelMenu);
REGISTER(FirstTouch, onTouched);

}  // namespace vortex
