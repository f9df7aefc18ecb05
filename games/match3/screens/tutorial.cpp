#include "games/match3/screens/tutorial.h"

#include "framework/wide_layout.h"
#include "games/match3/board/run.h"
#include "games/match3/saved.h"

namespace duvovorarevuvuvi {

namespace {
constexpr Vec2 kRims{24, 24};  // around a bright place, canvas units
}

// --- Help ---

void Help::OnStart() {
  const HelpStep* first = StepOfLevel(1);
  help = onMap || (first && first->cue != HelpCue::kMap);
}

const HelpStep* Help::StepOfLevel(int number) const {
  for (const HelpStep& one : steps) {
    if (one.level == LevelLoader::instance->level && one.step == number) return &one;
  }
  return nullptr;
}

bool Help::ShowNext(HelpCue cue) {
  if (LevelLoader::instance->level < GameData::instance->GetOpendedLevel()) {
    if (!onMap) help = false;  // on the map the latest level may still be opened
    return false;
  }
  const HelpStep *next = StepOfLevel(step + 1), *after = StepOfLevel(step + 2);
  if (!help || !next || next->cue != cue) return false;
  const bool isDark = current && current->Get<HelpPopup>()->light->IsActive();
  if (current) {
    current->SetActive(false);  // it goes with the frame: until then a banner would darken for both
    current->Destroy();
  }
  ++step;
  object->MoveToFront();
  current = overlay->Copy(object);
  if (!isDark) current->Get<HelpPopup>()->FadeIn();
  current->SetName(Join("Level ", next->level, onMap ? " Begin" : "", " Step ", step));
  current->Get<HelpPopup>()->Show(*next, after);
  return true;
}

void Help::Hide() {
  if (const HelpStep* now = StepOfLevel(step); now && now->stays) return;
  if (current) std::exchange(current, nullptr)->Get<HelpPopup>()->Leave();
  if (help && !StepOfLevel(step + 1)) SelfDisactive();
}

void Help::HideOnSwapBack() {
  const HelpStep* failed = StepOfLevel(step);
  if (help && failed && !failed->swap.empty()) SelfDisactive();
}

void Help::SelfDisactive() {
  if (!std::exchange(help, false)) return;
  if (current) std::exchange(current, nullptr)->Get<HelpPopup>()->Leave();
  if (const Ref<Board> board = Find<Board>()) board->Hint();
}

bool Help::CheckHelpSwapable(const Node& from, const Node& to) const {
  const HelpStep* now = help && current ? StepOfLevel(step) : nullptr;
  if (!now || now->swap.empty()) return true;
  const auto is = [&](const Node& node, int cell) {
    return node.i == now->swap[size_t(cell)][0] && node.j == now->swap[size_t(cell)][1];
  };
  return (is(from, 0) && is(to, 1)) || (is(from, 1) && is(to, 0));
}

// --- HelpPopup ---

void HelpPopup::Show(const HelpStep& step, const HelpStep* next) {
  constexpr float kBelowButton = 30;  // canvas units; words need none
  const bool hasNext = next && next->cue == HelpCue::kNext;
  step_ = step;
  since_ = Time().now;
  text->text = step.text;
  nextButton->SetActive(hasNext);
  if (hasNext) card->SetSize(card->Size() + Vec2{0, kBelowButton});
  if (!step.target.empty()) target_ = Stage().FindObject(step.target);
  const bool isPointing = target_ || !step.cells.empty();
  if (!next && !isPointing) skipText->text = "Ok";
  light->SetActive(isPointing || hasNext);
  arrow->SetActive(isPointing);
  secondLight->SetEnabled(!step.then.empty());
  secondArrow->SetActive(!step.then.empty());
  OnFrame();
}

void HelpPopup::FadeIn() {
  Get<Group>()->alpha = 0;
  Tween::FadeTo(Get<Group>(), 1, 0.15f)->InRealTime();
}
void HelpPopup::Leave() {
  SetEnabled(false);
  Get<Group>()->takesTouches = false;
  Tween::StopAll(Get<Group>());
  Tween::FadeTo(Get<Group>(), 0, 0.15f)->InRealTime()->Then([this] { object->Destroy(); });
}

Rect HelpPopup::PlaceOf(const Cell& cell) const {
  const Vec3 middle = Find<Board>()->NodeLocalPosition(cell[0], cell[1]),
             half = Vec3{1, 1} * (Field::NodeSize() / 2);
  const Vec2 low = object->ToLocal(middle - half).xy(), high = object->ToLocal(middle + half).xy();
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Rect HelpPopup::PlaceOf(const std::vector<Cell>& corners) const {
  const Rect first = PlaceOf(corners.front()), last = PlaceOf(corners.back());
  return {first.x, last.y, last.Max().x - first.x, first.Max().y - last.y};
}

std::optional<Rect> HelpPopup::BrightPlace() const {
  if (target_) {
    const Rect place = target_->WorldBounds();
    const Vec2 low = object->ToLocal(Vec3(place.Min())).xy(), high = object->ToLocal(Vec3(place.Max())).xy();
    return Rect{low.x, low.y, high.x - low.x, high.y - low.y};
  }
  if (step_.cells.empty()) return std::nullopt;
  return PlaceOf(step_.cells);
}

// Places are found anew in every frame: the window may change its size.
void HelpPopup::OnFrame() {
  constexpr float kGap = 48, kFoot = 168, kMargin = 90, kBesideBoard = 880;  // canvas units
  constexpr double kLoop = 1.5;                                              // seconds
  const std::optional<Rect> bright = BrightPlace();
  const Vec2 size = card->Size();
  const Rect screen = object->LocalRect();
  const float lowest = screen.y + kFoot + size.y / 2;
  if (!bright) {  // below the board, unless everything waits for these words
    if (light->IsActive()) return card->SetAnchoredPosition({0, 0});
    return card->SetAnchoredPosition({IsWideWindow() ? kBesideBoard : 0, lowest});
  }
  light->SetAnchoredPosition(bright->Center());
  light->SetSize(bright->Size() + kRims);
  // The words stand above it or below, where there is more room; where that is none, beside it; or between
  // two places.
  const float away = (bright->height + size.y) / 2 + kGap;
  const float aside = std::max(0.0f, (screen.width - size.x) / 2 - kMargin);
  Vec2 words = bright->Center() + Vec2{0, bright->Center().y > 0 ? -away : away};
  if (IsWideWindow() && words.y < lowest)
    words = bright->Center() + Vec2{(bright->width + size.x) / 2 + kGap, 0};
  if (!step_.then.empty()) words = (bright->Center() + PlaceOf(step_.then).Center()) / 2;
  card->SetAnchoredPosition({std::clamp(words.x, -aside, aside), words.y});

  // The hand draws the swap, or taps.
  const float part = float(std::fmod(Time().now - since_, kLoop) / kLoop);
  const Vec2 dip{0, -24 * std::abs(std::sin(2 * kPi * part))};
  Vec2 at = bright->Center() + dip;
  if (!step_.swap.empty()) {
    const float way = Eased(Ease::kInOutCubic, std::min(1.0f, part * 1.5f));
    at = Mix(PlaceOf(step_.swap.front()).Center(), PlaceOf(step_.swap.back()).Center(), way);
  }
  arrow->SetAnchoredPosition(at);
  if (!step_.then.empty()) PointAtBoth(bright->Center(), dip);
}

// Two pieces change places. Each has a hand until it is chosen.
void HelpPopup::PointAtBoth(Vec2 first, Vec2 dip) {
  const Rect second = PlaceOf(step_.then);
  secondLight->object->SetAnchoredPosition(second.Center() - first);
  secondLight->object->SetSize(second.Size() + kRims);
  secondArrow->SetAnchoredPosition(second.Center() + dip);
  const auto isChosen = [board = Find<Board>()](const Cell& cell) {
    return bool(board->GetNode(cell[0], cell[1])->ovenActive);
  };
  arrow->SetActive(!isChosen(step_.cells.front()));
  secondArrow->SetActive(!isChosen(step_.then.front()));
}

void HelpPopup::NextButtonUp() { Help::instance->ShowNext(HelpCue::kNext); }
void HelpPopup::SkipButtonUp() { Help::instance->SelfDisactive(); }
bool HelpPopup::OnBackKey() {
  SkipButtonUp();
  return !Help::instance->onMap;  // there the level's window closes with it
}

REGISTER_ENUM(HelpCue, kTurn, kNext, kBooster, kMap);
REGISTER_RECORD(HelpStep, level, step, cue, text, cells, target, then, swap, stays);
REGISTER(Help, steps, overlay, onMap);
REGISTER(HelpPopup, text, skipText, card, light, arrow, nextButton, secondLight, secondArrow, NextButtonUp,
         SkipButtonUp);

}  // namespace duvovorarevuvuvi
