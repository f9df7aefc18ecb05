#include "kits/puzzle/rewards.h"

#include "engine/scene/data.h"
#include "framework/coroutines.h"
#include "framework/time_span.h"
#include "hub_services/ads/ads.h"
#include "kits/puzzle/cutils.h"
#include "kits/puzzle/players.h"
#include "kits/puzzle/progress.h"

namespace puzzle {

namespace {

int RestSeconds() { return ConfigHolder::Shared().rewardedVideoPeriod; }
int SecondsLeft() {
  constexpr const char* kAction = RewardedVideo::ACTION_NAME;
  return int(std::ceil(framework::SecondsLeft(CUtils::GetActionTime(kAction), RestSeconds(),
                                              CUtils::GetCurrentTime(),
                                              [](double now) { CUtils::SetActionTime(kAction, now); })));
}

}  // namespace

// --- Videos for a reward ---

bool RewardedVideo::IsActionAvailable() { return SecondsLeft() == 0; }
bool RewardedVideo::IsAdAvailable() { return kivora::ads::RewardedVideoLoaded(); }

void RewardedVideo::Watch() {
  kivora::ads::ShowRewardedVideo([self = Ref<RewardedVideo>(this)](bool isRewarded) {
    if (isRewarded && self) self->HandleRewardBasedVideoRewarded();
  });
}

void RewardedVideo::HandleRewardBasedVideoRewarded() {
  CUtils::SetActionTime(ACTION_NAME);
  if (!paysReward) return;
  const int reward = ConfigHolder::Shared().rewardedVideoAmount;
  if (onRewarded.HasHandlers()) onRewarded(reward);
  else CurrencyController::CreditBalance(reward);
  if (!unit.empty() && Toast::instance)
    Toast::instance->ShowMessage(Join("You've received ", reward, " ", unit), toastSeconds);
}

void RewardedVideoButton::OnStart() {
  if (amount) amount->text = Join("AND GET + ", ConfigHolder::Shared().rewardedVideoAmount);
}
void RewardedVideoButton::OnClick() {
  if (IsAvailableToShow()) Watch();
  else if (Toast::instance) {
    const bool isResting = saysHowLong && !IsActionAvailable();
    Toast::instance->ShowMessage(
        isResting ? Join("Please wait ", SecondsLeft(), " seconds for the next ad") : unavailableMessage,
        unavailableSeconds);
  }
  Sound::Click();
}

void RewardedVideoGroup::OnStart() {
  timerText->onCountDownComplete.Add(this, &RewardedVideoGroup::OnCountDownComplete);
  Check();
}
void RewardedVideoGroup::OnEnable() {
  After(0, [this] { Check(); });
  Every(1, [this] { Check(); });
}
// The countdown stands still behind windows and ads, and another button may have shown the video.
void RewardedVideoGroup::Check() {
  const bool canWatch = IsAvailableToShow();
  buttonGroup->SetActive(canWatch);
  if (!canWatch && timerText->IsRunning()) return;
  textGroup->SetActive(false);
  if (!canWatch && IsAdAvailable()) ShowTimerText(SecondsLeft());
}
void RewardedVideoGroup::OnClick() {
  Watch();
  Sound::Click();
}
void RewardedVideoGroup::HandleRewardBasedVideoRewarded() {
  RewardedVideo::HandleRewardBasedVideoRewarded();
  buttonGroup->SetActive(false);
  ShowTimerText(RestSeconds());
}
void RewardedVideoGroup::ShowTimerText(int seconds) {
  textGroup->SetActive(true);
  timerText->Stop();
  timerText->SetTime(seconds);
  timerText->Run();
}
void RewardedVideoGroup::OnCountDownComplete() {
  textGroup->SetActive(false);
  buttonGroup->SetActive(IsAdAvailable());
}
void RewardedVideoGroup::OnPause(bool paused) {
  if (!paused && textGroup->IsActiveSelf()) ShowTimerText(SecondsLeft());
}

// --- The button that declines ---

void NoThanksDelayController::CountGameover() {
  Saved::SetInt("gameovers", Saved::GetInt("gameovers") + 1);
  ++*gameoverCounterSession;
  Log("### NoThanks: Counted: ", Saved::GetInt("gameovers"), " / ", *gameoverCounterSession);
}

bool NoThanksDelayController::IsDelay() {
  const int total = std::max(Saved::GetInt("gameovers"), 1);
  Saved::SetInt("gameovers", total);
  *gameoverCounterSession = std::max(*gameoverCounterSession, 1);
  const bool isPostponed = total >= Postpone, isTurn = *gameoverCounterSession % Frequency == 0;
  Log("### NoThanks: Postpone: ", isPostponed, "  Freq: ", isTurn);
  return isPostponed && isTurn;
}

void NoThanksDelayController::OnEnable() {
  constexpr float kFade = 0.2f;
  if (!cg) cg = obj->Get<Group>();
  if (!cg) cg = obj->Add<Group>();
  const bool isDelayed = IsDelay();
  Log("### NoThanks: ", isDelayed ? Join("DeDelay ", Delay) : "Delay NOT Allowed");
  obj->SetActive(!isDelayed);
  cg->alpha = 1;
  if (!isDelayed) return;
  framework::Coroutines::ActionDelayed(
      [self = Ref<NoThanksDelayController>(this)] {
        if (!self || !self->obj) return;
        self->obj->SetActive(true);
        if (!self->object->IsActive()) return;
        self->cg->alpha = 0;
        Tween::FadeTo(self->cg, 1, kFade)->With(Ease::kLinear)->InRealTime();
      },
      Delay);
}

// --- Remote texts ---

void GTil::Init(const Ref<Component>& host) {
  if (GameSettings().keysLink.empty()) return;
  host->Run([]() -> Routine {
    auto request = App::Current().network->GetText(GameSettings().keysLink);
    co_await UntilAnswered(request);
    if (request->HasFailed()) co_return;
    const Data keys = ParseObject(request->body);
    for (const char* key : {"ba", "ia", "ra", "bi", "ii", "ri"}) {
      if (keys.contains(key) && keys[key].is_string()) Saved::SetString(key, keys[key].get<std::string>());
    }
  });
}

REGISTER(RewardedVideo, paysReward, onRewarded, unit, toastSeconds);
REGISTER(RewardedVideoButton, unavailableMessage, unavailableSeconds, saysHowLong, amount, OnClick);
REGISTER(RewardedVideoGroup, buttonGroup, textGroup, timerText, OnClick);
REGISTER(NoThanksDelayController, obj, cg);

}  // namespace puzzle
