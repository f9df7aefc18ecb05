#include "games/brick_volley/screens.h"

#include "games/brick_volley/run.h"
#include "games/brick_volley/volley.h"
#include "hub_services/ads/ads.h"
#include "kits/arcade/soft_reload.h"

namespace ballhit {

namespace ads = kivora::ads;

// --- Undo ---

void InGameGUI::OnEnable() {
  arcade::InGameGUI::OnEnable();
  timer_ = 0;
  undoButton->SetActive(false);
}

void InGameGUI::OnLateFrame() {
  constexpr float kFirstLook = 0.3f;
  timer_ += Time().step;
  undoButton->SetActive(timer_ >= kFirstLook && CanUndo());
}

bool InGameGUI::CanUndo() const {
  Ref<GameManager> game = GameManager::instance;
  return isButtonUndoAllowed && game->gameState == GameManager::GameState::kGame &&
         !ShootHandler::instance->isShooting && !game->IsWaitShootingEnd() &&
         SaveStateController::instance->IsPrevStateAvailable() && ads::RewardedVideoLoaded();
}

void InGameGUI::Undo() {
  const Ref<Halt> halt = Add<Halt>();  // neither an ad nor the end of the run comes first
  ads::ShowRewardedVideo([halt, screen = Ref(this)](bool watched) {
    if (halt) halt->DestroyNow();
    if (!watched) Log("###Can't undo - no reward");
    else if (screen) GameManager::instance->TakeTurnBack();
  });
}

// --- Windows ---

void BannerAside::OnEnable() { ads::HideBanner(); }
void BannerAside::OnDisable() { ads::ShowBanner(); }

void ReloadButton::OnClick() {
  GameManager::instance->RestartGame();
  if (panel) panel->SetActive(false);  // only now: it fades away with the run
}
void ReloadButton::OnClickHome() {
  SaveStateController::instance->DeleteSave();
  ReloadSoftly();
}

bool SoundButton::IsSoundOn() { return Tamrook::Scripts::PlayerPrefsManager::GetInt("isSound", 1) == 1; }
void SoundButton::OnStart() {
  Get<Toggle>()->onChanged.Add(
      [](bool isOn) { Tamrook::Scripts::PlayerPrefsManager::SetInt("isSound", isOn); });
}

void RewardedWaitComponent::OnFrame() {
  constexpr float kEvery = 0.5f;
  timer_ -= Time().realStep;
  if (timer_ > 0) return;
  timer_ = kEvery;
  shown->SetActive(!ads::RewardedVideoLoaded());
}

// --- Looks ---

void FadeOnEnable::OnEnable() {
  constexpr float kSeconds = 0.2f;
  Ref<Group> group = Get<Group>();
  if (!group) group = Add<Group>();
  Tween::StopAll(group);
  group->alpha = 0;
  Tween::FadeTo(group, 1, kSeconds)->With(Ease::kLinear)->InRealTime();
}

REGISTER(InGameGUI, undoButton, isButtonUndoAllowed, Undo);
REGISTER(BannerAside);
REGISTER(ReloadButton, panel, OnClick, OnClickHome);
REGISTER(OpenUrlButton, urlToOpen, OnClick);
REGISTER(SoundButton);
REGISTER(RewardedWaitComponent, shown);
REGISTER(FadeOnEnable);

}  // namespace ballhit
