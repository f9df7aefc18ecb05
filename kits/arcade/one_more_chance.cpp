#include "kits/arcade/one_more_chance.h"

#include "hub_services/ads/ads.h"

namespace arcade {

namespace ads = kivora::ads;

namespace {

// It goes like any dialog, but the screen brightens slowly: the next dialog may darken it anew.
Ref<Object> LeaveSoftly(const Ref<Object>& panel) {
  constexpr float kSheet = 0.14f, kAll = 0.3f;
  Ref<Object> rest = panel->Copy(panel->Parent());
  rest->Get<Group>()->takesTouches = false;
  if (const Ref<Object> sheet = rest->Child("Sheet"))  // a panel of the scene's own may have none
    Tween::FadeTo(sheet->Get<Group>(), 0, kSheet)->InRealTime();
  Tween::FadeTo(rest->Get<Group>(), 0, kAll)->InRealTime()->Then([rest] {
    if (rest) rest->Destroy();
  });
  return rest;
}

}  // namespace

void OneMoreChanceController::Activate(Ref<Component> asking, std::function<void()> onChance,
                                       std::function<void()> onFail) {
  asking_ = std::move(asking);
  onChance_ = std::move(onChance);
  onFail_ = std::move(onFail);
  if (IsAsking()) return;
  if (!CanOffer()) return Fail();
  showing_ = Run(Show());
}

bool OneMoreChanceController::IsAsking() const { return IsOpen() || (showing_ && showing_->IsRunning()); }

bool OneMoreChanceController::CanOffer() const {
  if (!panel) return false;
  if (IsChanceUsed()) {
    Log("USED");
    return false;
  }
  if (!isDebugMode && !ads::RewardedVideoLoaded()) {
    Log("NO ADS");
    return false;
  }
  return true;
}

Routine OneMoreChanceController::Show() {
  if (Time().IsHalted()) co_await Until([] { return !Time().IsHalted(); });
  if (!asking_) co_return;  // its scene has gone meanwhile
  SetUsedChances(UsedChances() + 1);
  panel->SetActive(true);
  if (isTransition) co_await ShowTransition();
  else co_await Counting();
}

Routine OneMoreChanceController::ShowTransition() {
  panelInternalGroup->isInteractable = false;
  panelGroup->alpha = panelInternalGroup->alpha = 0;
  ShowTimeLeft(timeWait);
  co_await FadeIn(panelGroup, transition1);
  co_await FadeIn(panelInternalGroup, transition2);
  co_await Counting();
}

Routine OneMoreChanceController::FadeIn(Ref<Group> group, float seconds) {
  for (float t = 0; t <= seconds; t += Time().step) {
    group->alpha = seconds > 0 ? t / seconds : 1;
    co_await NextFrame();
  }
  group->alpha = 1;
}

void OneMoreChanceController::ShowTimeLeft(float seconds) {
  imageCounter->fill = seconds / timeWait;
  if (counter) counter->text = Join(int(seconds / secondsPerCount) + lastCount);
}

Routine OneMoreChanceController::Counting() {
  panelGroup->alpha = panelInternalGroup->alpha = 1;
  panelInternalGroup->isInteractable = true;
  for (float t = 0; t <= timeWait; t += App::Current().IsAway() ? 0 : Time().step) {
    ShowTimeLeft(timeWait - t);
    co_await NextFrame();
  }
  OnGameOverButtonClick();
}

// The scene that asked may go while the panel is open.
void OneMoreChanceController::OnFrame() {
  if (IsOpen() && !asking_) Deactivate();
}
bool OneMoreChanceController::OnBackKey() {
  if (!IsOpen()) return false;
  if (panelInternalGroup->isInteractable) OnGameOverButtonClick();
  return true;
}

void OneMoreChanceController::OnOneMoreChanceButtonClick() {
  if (!IsOpen()) return;
  Deactivate();
  if (isDebugMode) return Succeed();
  const bool asksAgain = policy.asksAgain && ads::RewardedVideoLoaded();
  ads::ShowRewardedVideo([controller = Ref(this), asksAgain](bool watched) {
    if (!controller) return;
    if (controller->rest_) controller->rest_->DestroyNow();  // it stood still behind the video
    if (watched) controller->Succeed();
    else if (asksAgain) controller->AskAgain();
    else controller->Fail();
  });
}

void OneMoreChanceController::AskAgain() {
  panel->SetActive(true);
  panelGroup->alpha = panelInternalGroup->alpha = 1;
  panelInternalGroup->isInteractable = true;
}

void OneMoreChanceController::OnGameOverButtonClick() {
  if (!IsOpen()) return;
  Deactivate();
  Fail();
}

void OneMoreChanceController::Deactivate() {
  if (showing_) showing_->Stop();
  if (!IsOpen()) return;
  rest_ = LeaveSoftly(panel);
  panel->SetActive(false);
}

void OneMoreChanceController::Succeed() {
  onFail_ = nullptr;
  if (auto answer = std::exchange(onChance_, nullptr); answer && asking_) answer();
}
void OneMoreChanceController::Fail() {
  onChance_ = nullptr;
  ResetState();
  if (auto answer = std::exchange(onFail_, nullptr); answer && asking_) answer();
}

void OneMoreChanceController::ResetState() {
  Deactivate();  // one that still waits behind a pause
  if (UsedChances() == 0) return;
  Log("RESET CHANCE");
  SetUsedChances(0);
}
int OneMoreChanceController::UsedChances() const {
  if (policy.chancesPerRun >= 99) return 0;
  return policy.savedAs.empty() ? used_ : Saved::GetInt(policy.savedAs);
}
void OneMoreChanceController::SetUsedChances(int count) {
  if (policy.savedAs.empty()) used_ = count;
  else Saved::SetInt(policy.savedAs, count);
}

REGISTER_RECORD(RevivePolicy, chancesPerRun, savedAs, asksAgain);
REGISTER(OneMoreChanceController, policy, timeWait, isTransition, transition1, transition2, isDebugMode,
         panel, panelGroup, panelInternalGroup, imageCounter, counter, secondsPerCount, lastCount,
         OnOneMoreChanceButtonClick, OnGameOverButtonClick, Deactivate, ResetState);

}  // namespace arcade
