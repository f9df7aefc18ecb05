#include "engine/ui/widgets.h"

#include "engine/app.h"
#include "engine/motion/tween.h"
#include "engine/ui/image.h"

namespace engine {

// --- TextWidth ---

void TextWidth::Arrange() {
  Ref<Text> text = Get<Text>();
  if (!text) return;
  float width = text->PreferredSize().x + extra;
  if (atMost > 0) width = std::min(width, atMost);
  Vec2 size = object->Size();
  if (std::abs(size.x - width) > 0.01f) object->SetSize({width, size.y});
}

// --- Popup ---

namespace {
constexpr float kOpenSeconds = 0.22f, kCloseSeconds = 0.14f, kFrom = 0.92f;
const PerApp<std::vector<Ref<Popup>>> openPopups;
}  // namespace

const std::vector<Ref<Popup>>& Popup::AllOpen() { return *openPopups; }
void Popup::OnDisable() { std::erase(*openPopups, Ref<Popup>(this)); }

bool Popup::LetsTouchesPass() const {
  const Ref<Group> group = Get<Group>();
  return group && !group->takesTouches;
}

void Popup::OnEnable() {
  openPopups->push_back(this);
  if (!LetsTouchesPass()) Touches().Cancel();
  isClosing_ = false;
  Tween::StopAll(object, "popup");
  if (sheet) {
    Tween::StopAll(sheet, "popup");
    sheet->SetLocalScale(kFrom);
    Tween::ScaleTo(sheet, 1, kOpenSeconds)
        ->With(Ease::kOutBack, 1.1f)
        ->InRealTime()
        ->Named("popup")
        ->Then([this] { onOpened(); });
  }
  if (Ref<Group> group = Get<Group>()) {
    group->alpha = 0;
    group->isInteractable = true;
    Tween::FadeTo(group, 1, kOpenSeconds)->InRealTime()->Named("popup");
  }
}

// One that is just closing begins anew, but the screen behind it stays as dark as it is.
void Popup::Open() {
  const Ref<Group> group = Get<Group>();
  const float seen = group && isClosing_ && object->IsActive() ? group->alpha : 0;
  if (isClosing_) object->SetActive(false);
  object->SetActive(true);
  if (seen > 0) group->alpha = seen;
}
void Popup::Close() {
  if (isClosing_ || !object->IsActive()) return;
  isClosing_ = true;
  if (Ref<Group> group = Get<Group>()) {
    group->isInteractable = false;
    Tween::StopAll(group);
    Tween::FadeTo(group, 0, kCloseSeconds)->With(Ease::kInQuad)->InRealTime()->Named("popup");
  }
  if (sheet) Tween::ScaleTo(sheet, 0.96f, kCloseSeconds)->With(Ease::kInQuad)->InRealTime()->Named("popup");
  Tween::Pause(object, kCloseSeconds)->InRealTime()->Named("popup")->Then([this] { End(); });
}
void Popup::FinishClosing() {
  if (!isClosing_ || !object->IsActive()) return;
  Tween::StopAll(object, "popup");
  End();
}
void Popup::End() {
  object->SetActive(false);
  onClosed();
}

bool Popup::OnBackKey() {
  if (LetsTouchesPass()) return false;
  if (!closesOnEscape || isClosing_) return true;
  if (onEscape.HasHandlers()) onEscape();
  else Close();
  return true;
}

// --- Halt ---

void Halt::OnEnable() { ++Time().halts; }
void Halt::OnDisable() { --Time().halts; }

// --- First taps ---

void PassFirstTaps(const Ref<Group>& window) {
  constexpr float kSeconds = 0.6f;
  window->isInteractable = false;
  Tween::Pause(window, kSeconds)->InRealTime()->Then([window] {
    Touches().Cancel();  // one that is still held began too early
    window->isInteractable = true;
  });
}

// --- Stars ---

void Stars::OnEnable() {
  if (landsWhenShown) Show(earned);
  else Set(earned);
}
void Stars::Set(int count) {
  earned = count;
  StopRoutines();
  for (size_t i = 0; i < stars.size(); ++i) {
    stars[i]->SetLocalScale(1);
    stars[i]->SetActive(int(i) < count);
  }
}
void Stars::Show(int count) {
  Set(0);
  earned = count;
  Run(Land());
}
Routine Stars::Land() {
  constexpr float kApart = 0.18f, kFall = 0.22f;
  float now = 0;
  for (size_t i = 0; i < std::min(size_t(std::max(earned, 0)), stars.size()); ++i) {
    const float due = i < delays.size() ? delays[i] : std::max(kOpenSeconds, now + (i > 0 ? kApart : 0));
    co_await RealSeconds(due - std::exchange(now, due));
    stars[i]->SetActive(true);
    stars[i]->SetLocalScale(1.6f);
    Tween::ScaleTo(stars[i], 1, kFall)->With(Ease::kOutBack)->InRealTime();
    if (i < sounds.size()) Play(sounds[i]);
  }
  co_await RealSeconds(kApart);
  onLanded();
}

// --- Numbers ---

std::string Grouped(int64_t value) {
  auto shortened = [](double number, const char* unit) {
    std::string text = std::to_string(int64_t(number * 10 + (number < 0 ? -0.5 : 0.5)));
    std::string tenth = text.substr(text.size() - 1);
    text = text.size() > 1 ? text.substr(0, text.size() - 1) : "0";
    return text + (tenth == "0" || number >= 100 ? "" : "." + tenth) + unit;
  };
  if (std::abs(value) >= 999'950'000) return shortened(double(value) / 1e9, "B");
  if (std::abs(value) >= 999'950) return shortened(double(value) / 1e6, "M");
  if (std::abs(value) >= 100'000) return shortened(double(value) / 1e3, "K");
  return InFull(value);
}

std::string InFull(int64_t value) {
  constexpr std::string_view kGap = "\u2009";
  std::string text = std::to_string(value);
  const int first = value < 0 ? 1 : 0;  // digit
  for (int end = int(text.size()) - 3; end > first; end -= 3) text.insert(size_t(end), kGap);
  return text;
}

void CountUp::Set(int value) {
  Tween::StopAll(Ref<CountUp>(this));
  shown_ = value;
  if (text) text->text = before + Grouped(value) + after;
}
void CountUp::CountTo(int value) {
  int from = shown_;
  Set(from);
  if (value == from) return;
  Tween::Value(Ref<CountUp>(this), 0, 1, seconds, [=, this](float part) {
    shown_ = part == 1 ? value : int(std::lround(from + (double(value) - from) * part));
    if (text) text->text = before + Grouped(shown_) + after;
  })->InRealTime();
}

REGISTER(TextWidth, extra, atMost);
REGISTER(Popup, sheet, closesOnEscape, onOpened, onClosed, onEscape, Open, Close);
REGISTER(Halt);
REGISTER(Stars, stars, sounds, delays, earned, landsWhenShown, onLanded, Show, Set);
REGISTER(CountUp, text, before, after, seconds, Set, CountTo);

}  // namespace engine
