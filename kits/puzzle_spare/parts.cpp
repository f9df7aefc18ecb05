#include "kits/puzzle_spare/parts.h"

#include "kits/puzzle/cutils.h"
#include "kits/puzzle/players.h"
#include "kits/puzzle/progress.h"
#include "kits/puzzle/timers.h"

namespace puzzle {

// --- Numbers ---

void CTextNumber::SetNumber(int number) {
  number_ = number;
  CExtension::SetText(object, Join(number));
}

void UpDownNumber::OnNumberChanged(int delta) {
  Sound::Click();
  number = std::max(number + delta, min);
  if (hasLimit) number = std::min(number, max);
  UpdateText();
  onNumberChanged(number);
}
void UpDownNumber::UpdateText() { CExtension::SetText(object, Join(number, "/", max)); }

void CProgress::SetCurrent(float current) {
  const int before = GetReachedTarget();
  current_ = std::clamp(current, 0.0f, maxProgress);
  rectransform->SetSize({maxWidth * current_ / maxProgress, rectransform->Size().y});
  for (int i = 0; i < int(targetsPercent.size()); ++i) {
    const bool isReached = current_ / maxProgress >= targetsPercent[size_t(i)];
    if (i < int(stars.size())) stars[size_t(i)]->SetActive(isReached);
    if (isReached && i >= before) onReachTarget(i);
  }
}
int CProgress::GetReachedTarget() const {
  return int(std::count_if(targetsPercent.begin(), targetsPercent.end(),
                           [&](float target) { return current_ > 0 && current_ / maxProgress >= target; }));
}

// --- Hints ---

void GuideController::Show(int type) {
  if (IsDone(type)) return;
  for (const Ref<Guide>& guide : guides) {
    if (guide->type != type) continue;
    guide->content->SetActive(true);
    if (guide->hiding) guide->hiding->Stop();
    if (guide->autoHideAfterTime > 0)
      guide->hiding = After(guide->autoHideAfterTime, [guide] { guide->content->SetActive(false); });
  }
}
void GuideController::Hide(int type) {
  for (const Ref<Guide>& guide : guides) {
    if (guide->type == type) guide->content->SetActive(false);
  }
}

void GuideController::Done(int type) {
  Saved::SetBool(Join("is_guide_", type, "_done"), true);
  Hide(type);
}

// --- Again after a while ---

void RepeatingAction::OnStart() {
  if (CUtils::GetActionTime(actionName) == 0)
    CUtils::SetActionTime(actionName, CUtils::GetCurrentTime() - repeatRateSeconds + inTimeSeconds);
}
void RepeatingAction::UpdateAction() {
  if (!CUtils::IsActionAvailable(actionName, repeatRateSeconds)) return;
  CUtils::SetActionTime(actionName);
  onActionReached();
}

// --- Copies ---

void Pooler::OnCreate() {
  for (int i = 0; i < pooledAmount; ++i) Push(pooledObject->Copy(object));
}
Ref<Object> Pooler::GetPooledObject() {
  std::erase_if(free_, [](const Ref<Object>& copy) { return !copy; });
  if (free_.empty()) Push(pooledObject->Copy(object));
  Ref<Object> copy = free_.back();
  free_.pop_back();
  return copy;
}
void Pooler::Push(const Ref<Object>& copy) {
  if (std::find(free_.begin(), free_.end(), copy) != free_.end()) return;
  copy->SetActive(false);
  free_.push_back(copy);
}

// --- Marks and values ---

void NotificationAlert::OnStart() {
  if (!anim) anim = Get<Animator>();
  notificationObj->SetActive(IsNotificationAlertVisible());
}
void NotificationAlert::OnAlertNotification() {
  notificationObj->SetActive(true);
  if (anim) anim->SetBool("show", true);
  Timer::Schedule(this, showAnimationTime, [this] { OnAlertComplete(); });
}
void NotificationAlert::OnAlertComplete() {
  if (anim && IsActive()) anim->SetBool("show", false);
}

void DevelopmentOnly::OnStart() {
  if (setBalance) CurrencyController::SetBalance(ruby);
  if (unlockAllLevels) LevelController::SetUnlockLevel(levels);
  if (clearAllPrefs) Saved::Save();  // puts everything on the disk; nothing is deleted
}

REGISTER(CTextNumber, defaultValue, SetNumber);
REGISTER(UpDownNumber, hasLimit, min, max, number, onNumberChanged, OnNumberChanged);
REGISTER(CProgress, targetsPercent, stars, maxProgress, maxWidth, rectransform, onReachTarget, SetCurrent);
REGISTER(RepeatingAction, actionName, repeatRateSeconds, inTimeSeconds, onActionReached, UpdateAction);
REGISTER(Guide, type, content, autoHideAfterTime);
REGISTER(GuideController, guides, Show, Hide, Done);
REGISTER(Pooler, pooledObject, pooledAmount, Push);
REGISTER(MultiPooler, poolers);
REGISTER(NotificationAlert, notificationObj, anim, showAnimationTime, OnAlertNotification,
         OnHideNotification);
REGISTER(DevelopmentOnly, setBalance, unlockAllLevels, clearAllPrefs, ruby, levels);

}  // namespace puzzle
