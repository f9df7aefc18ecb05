#include "kits/puzzle/timers.h"

#include "framework/time_span.h"
#include "kits/puzzle/cutils.h"

namespace puzzle {

std::string ClockDigits(int seconds, bool showHour, bool showSecond) {
  constexpr int kHour = 3600, kDay = 24 * kHour;
  if (!showHour) return framework::CountdownText(seconds % kHour, false);
  const std::string whole = framework::CountdownText(seconds % kDay);
  return showSecond ? whole : whole.substr(0, 5);
}

// --- TimerText ---

void TimerText::SetTime(int seconds) {
  timeValue = std::max(seconds, 0);
  UpdateText();
}
void TimerText::AddTime(int seconds) { SetTime(timeValue + seconds); }

void TimerText::Run() {
  if (IsRunning()) return;
  if (timeValue > 0) ticking_ = Component::Run(Tick());
  else onCountDownComplete();
}
void TimerText::Stop() {
  if (ticking_) ticking_->Stop();
}

void TimerText::OnStart() {
  UpdateText();
  if (runOnStart) Run();
}

Routine TimerText::Tick() {
  while (true) {
    UpdateText();
    co_await Seconds(1);
    if (countUp) ++timeValue;
    else if (timeValue > 0) --timeValue;
    else break;
  }
  ticking_ = nullptr;  // whoever hears of the end may start it anew
  onCountDownComplete();
}

void TimerText::UpdateText() {
  CExtension::SetText(object, ClockDigits(timeValue, showHour && showMinute, showSecond));
}

// --- ClockText ---

void ClockText::ShowClockText() {
  if (counting_) counting_->Stop();
  if (CUtils::IsActionAvailable(action, duration, availableFirstTime)) return ClockComplete();
  counting_ = Run(Count());
}

void ClockText::UpdateTimeClockText() {
  if (CUtils::IsActionAvailable(action, duration, availableFirstTime)) return;
  remainingTime = duration - int(CUtils::GetActionDeltaTime(action));
  CExtension::SetText(object, ClockDigits(remainingTime, true, true));
}

Routine ClockText::Count() {
  for (UpdateTimeClockText(); remainingTime > 0; --remainingTime) {
    CExtension::SetText(object, ClockDigits(remainingTime, true, true));
    co_await Seconds(1);
  }
  ClockComplete();
}

void ClockText::ClockComplete() {
  CExtension::SetText(object, contentWhenComplete);
  onClockComplete();
}

// --- Toast ---

void Toast::ShowMessage(const std::string& message, std::optional<float> duration) {
  queue_.push_back({message, duration.value_or(1.5f), Time().now});
  ShowOldestToast();
}

void Toast::ShowOldestToast() {
  constexpr double kOutOfDate = 2;  // seconds
  while (!queue_.empty() && !isShowing_) {
    AToast oldest = queue_.front();
    queue_.pop_front();
    if (oldest.requestTime >= Time().now - kOutOfDate) Show(oldest);
  }
}

void Toast::Show(const AToast& toast) {
  isShowing_ = true;
  SetEnabled(true);
  Ref<Text> text = messageTransform->Get<Text>();
  text->text = toast.msg;
  backgroundTransform->SetSize({text->PreferredSize().x + margin, backgroundTransform->Size().y});
  if (anim) anim->SetBool("show", true);
  After(toast.duration, [this] { Hide(); });
}

void Toast::Hide() {
  constexpr float kFade = 0.75f;
  if (anim) anim->SetBool("show", false);
  After(kFade, [this] { CompleteHiding(); });
}

void Toast::CompleteHiding() {
  SetEnabled(false);
  isShowing_ = false;
  ShowOldestToast();
}

void Toast::SetEnabled(bool enabled) {
  for (const Ref<Object>& child : std::vector<Ref<Object>>(object->Children())) child->SetActive(enabled);
}

REGISTER(TimerText, countUp, runOnStart, timeValue, showHour, showMinute, showSecond, onCountDownComplete,
         SetTime, AddTime, Run, Stop);
REGISTER(ClockText, action, duration, contentWhenComplete, availableFirstTime, onClockComplete, ShowClockText,
         UpdateTimeClockText);
REGISTER(Toast, backgroundTransform, messageTransform, margin, anim, ShowMessage);

}  // namespace puzzle
