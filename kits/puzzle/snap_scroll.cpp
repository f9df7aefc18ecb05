#include "kits/puzzle/snap_scroll.h"

#include "kits/puzzle/players.h"

namespace puzzle {

void SnapScrollRect::OnCreate() {
  if (previous) previous->onClick.Add(this, &SnapScrollRect::PreviousPage);
  if (next) next->onClick.Add(this, &SnapScrollRect::NextPage);
  InitPoints(screens);
}

void SnapScrollRect::InitPoints(int pages) {
  screens = std::max(pages, 1);
  points_.assign(size_t(screens), 0);
  for (int i = 1; i < screens; ++i) points_[size_t(i)] = float(i) / float(screens - 1);
}

void SnapScrollRect::SetPosition(float position) {
  SetNormalized(horizontal ? Vec2{position, Normalized().y} : Vec2{Normalized().x, position});
}

void SnapScrollRect::OnFrame() {
  if (!isMoving_) return;
  constexpr float kClose = 1e-4f;
  const float target = points_[size_t(index_)];
  const float part = std::min(1.0f, elasticity * speed * Time().realStep);
  const float position = std::lerp(Position(), target, part);
  isMoving_ = std::abs(position - target) > kClose;
  SetPosition(isMoving_ ? position : target);
}

void SnapScrollRect::OnScroll(const Touch& touch) {
  const int turn = wheel_.Turn(horizontal ? touch.wheel.x - touch.wheel.y : touch.wheel.y);
  if (turn != 0) MoveToPage(std::clamp(index_ + turn, 0, screens - 1));
}

bool SnapScrollRect::Catch() {
  constexpr float kArrived = 0.05f;  // of a page, as the eye sees it
  const float pages = float(screens - 1);
  return isMoving_ && std::abs(Position() - points_[size_t(index_)]) * pages > kArrived;
}

void SnapScrollRect::OnDragBegin(const Touch& touch) {
  ScrollView::OnDragBegin(touch);
  dragBegin_ = Time().realNow;
  isMoving_ = false;
  if (choosing_) choosing_->Stop();
}

void SnapScrollRect::OnDragEnd(const Touch& touch) {
  constexpr double kFast = 0.15;
  constexpr float kUntilChoice = 0.1f;  // the content slides on for so long
  ScrollView::OnDragEnd(touch);
  const float swipe = Along(velocity), pagesPerSecond = std::abs(swipe) / Along(object->Size());
  const bool isFlick = Time().realNow - dragBegin_ <= kFast || pagesPerSecond > 1;
  if (!hasFastSwipe || !isFlick) return MoveToPage(FindNearest());
  const int direction = swipe > 0 ? -1 : 1;
  choosing_ = After(kUntilChoice, [this, direction] {
    MoveToPage(std::clamp(FindBySwipe(direction), index_ - 1, index_ + 1));
  });
}

int SnapScrollRect::FindNearest() const {
  const float position = Position();
  auto distance = [&](float point) { return std::abs(point - position); };
  auto nearest = std::min_element(points_.begin(), points_.end(),
                                  [&](float a, float b) { return distance(a) < distance(b); });
  return int(nearest - points_.begin());
}

int SnapScrollRect::FindBySwipe(int direction) const {
  constexpr float kStillThere = 0.2f;  // of the way between two pages
  const float position = Position();
  const float step = screens > 1 ? points_[1] : 0;
  for (int page = index_; page >= 0 && page < screens; page += direction) {
    const float ahead = (points_[size_t(page)] - position) * float(direction);
    bool isNear = std::abs(page - index_) <= 1 && std::abs(ahead) < kStillThere * step;
    if (isNear || ahead > 0) return page;
  }
  return direction > 0 ? screens - 1 : 0;
}

void SnapScrollRect::MoveToPage(int page) {
  isMoving_ = true;
  StopMoving();
  Choose(page);
}
void SnapScrollRect::SetPage(int page) {
  isMoving_ = false;
  StopMoving();
  SetPosition(points_[size_t(std::clamp(page, 0, screens - 1))]);
  Choose(page);
}
void SnapScrollRect::NextPage() {
  MoveToPage(index_ + 1);
  Sound::Click();
}
void SnapScrollRect::PreviousPage() {
  MoveToPage(index_ - 1);
  Sound::Click();
}

void SnapScrollRect::Choose(int page) {
  index_ = std::clamp(page, 0, screens - 1);
  for (int i = 0; i < int(indicators.size()); ++i) indicators[size_t(i)]->SetActive(i == index_);
  if (previous) previous->interactable = index_ > 0;
  if (next) next->interactable = index_ + 1 < screens;
  if (tabName) tabName->text = Join(tabNamePrefix, index_ + 1);
  onPageChanged(index_);
  if (!scaleItem.enabled) return;
  const std::vector<Ref<Object>>& items = content->Children();
  for (int i = 0; i < int(items.size()); ++i)
    Tween::ScaleTo(items[size_t(i)], i == index_ ? scaleItem.scaleTo : scaleItem.scaleNormal, scaleItem.time);
}

REGISTER_RECORD(ScaleItem, enabled, scaleNormal, scaleTo, time);
REGISTER(SnapScrollRect, screens, speed, hasFastSwipe, indicators, previous, next, tabName, tabNamePrefix,
         scaleItem, onPageChanged, InitPoints, MoveToPage, SetPage, NextPage, PreviousPage);

}  // namespace puzzle
