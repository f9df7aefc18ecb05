#include "engine/ui/layout.h"

#include "engine/app.h"
#include "engine/motion/tween.h"
#include "engine/scene/depth.h"

namespace engine {

namespace {

PerApp<std::vector<Ref<Layout>>> activeLayouts;

// The active children that take part, with what they ask for.
struct Item {
  Ref<Object> object;
  Vec2 size;
  float share = 0;
  int place = 0;
};
std::vector<Item> ItemsOf(const Object& parent) {
  std::vector<Item> items;
  for (const Ref<Object>& child : parent.Children()) {
    if (!child->IsActiveSelf() || !child->HasRect()) continue;
    Ref<LayoutItem> asks = child->Get<LayoutItem>();
    if (asks && asks->ignoresLayout) continue;
    Vec2 size = child->Size();
    if (asks) size = {std::max(size.x, asks->minSize.x), std::max(size.y, asks->minSize.y)};
    items.push_back({child, size, asks ? asks->share : 0, asks ? asks->place : 0});
  }
  std::stable_sort(items.begin(), items.end(),
                   [](const Item& a, const Item& b) { return a.place < b.place; });
  return items;
}

// Puts a child's rectangle at a place in its parent's, from the parent's upper left corner.
void Place(const Item& item, Vec2 corner, Vec2 size) {
  Anchors anchors = item.object->GetAnchors();
  anchors.min = anchors.max = {0, 1};
  anchors.size = size;
  item.object->SetAnchors(anchors);
  item.object->SetAnchoredPosition(
      {corner.x + size.x * anchors.pivot.x, -corner.y - size.y * (1 - anchors.pivot.y)});
}

}  // namespace

void Layout::OnEnable() { activeLayouts->push_back(this); }
void Layout::OnDisable() { std::erase(*activeLayouts, Ref<Layout>(this)); }

void Layout::ArrangeAll(bool innerFirst) {
  std::vector<std::pair<int, Ref<Layout>>> byDepth;
  for (const Ref<Layout>& layout : *activeLayouts) {
    if (layout) byDepth.push_back({DepthOf(*layout->object) * (innerFirst ? -1 : 1), layout});
  }
  std::stable_sort(byDepth.begin(), byDepth.end(),
                   [](const auto& a, const auto& b) { return a.first < b.first; });
  for (const auto& [depth, layout] : byDepth) layout->Arrange();
}

void LineLayout::Arrange() {
  std::vector<Item> items = ItemsOf(*object);
  if (isReversed) std::reverse(items.begin(), items.end());
  auto along = [&](Vec2& v) -> float& { return isVertical ? v.y : v.x; };
  auto across = [&](Vec2& v) -> float& { return isVertical ? v.x : v.y; };
  Vec2 room = object->Size() - Vec2{padding.left + padding.right, padding.top + padding.bottom};
  float length = gap * float(std::max<int>(0, int(items.size()) - 1)), shares = 0;
  for (Item& item : items) {
    // What it got before doesn't count, or it could only grow.
    if (item.share > 0) along(item.size) = along(item.object->Get<LayoutItem>()->minSize);
    length += along(item.size);
    shares += item.share;
  }
  if (fitsContent) {
    Vec2 size = object->Size();
    along(size) += length - along(room);
    object->SetSize(size);
    along(room) = length;
  }
  float left = along(room) - length;
  if (shares > 0 && left > 0) {
    for (Item& item : items) along(item.size) += left * item.share / shares;
    left = 0;
  }
  // From the upper left corner: y grows downwards, and an alignment of 1 is the top.
  float start = left * (isVertical ? 1 - align.y : align.x);
  Vec2 at{padding.left, padding.top};
  along(at) += start;
  for (Item& item : items) {
    if (stretchesAcross) across(item.size) = across(room);
    Vec2 corner = at;
    across(corner) += (across(room) - across(item.size)) * (isVertical ? align.x : 1 - align.y);
    Place(item, corner, item.size);
    along(at) += along(item.size) + gap;
  }
}

void GridLayout::Arrange() {
  std::vector<Item> items = ItemsOf(*object);
  Vec2 room = object->Size() - Vec2{padding.left + padding.right, padding.top + padding.bottom};
  int across = columns > 0 ? columns : std::max(1, int((room.x + gap.x + 0.01f) / (cell.x + gap.x)));
  int rows = (int(items.size()) + across - 1) / across, used = std::min(across, int(items.size()));
  Vec2 needed{float(used) * (cell.x + gap.x) - gap.x, float(rows) * (cell.y + gap.y) - gap.y};
  if (items.empty()) needed = {};
  if (fitsContent) {
    Vec2 size = object->Size();
    object->SetSize({size.x, size.y + needed.y - room.y});
    room.y = needed.y;
  }
  Vec2 start{padding.left + (room.x - needed.x) * align.x, padding.top + (room.y - needed.y) * (1 - align.y)};
  for (size_t i = 0; i < items.size(); ++i) {
    Vec2 corner =
        start + Vec2{float(int(i) % across) * (cell.x + gap.x), float(int(i) / across) * (cell.y + gap.y)};
    Place(items[i], corner, cell);
  }
}

// --- Scrolling ---

Rect ScrollView::Slack() const {
  if (!content) return {};
  std::array<Vec3, 4> corners = content->Corners();
  Vec2 low = object->ToLocal(corners[0]).xy(), high = object->ToLocal(corners[2]).xy();
  Rect view = object->LocalRect();
  // The content covers the view; a smaller one holds on to its upper left corner.
  Vec2 least{view.x + view.width - high.x, view.y + view.height - high.y},
      most{view.x - low.x, view.y - low.y};
  if (least.x > most.x) least.x = most.x;
  if (most.y < least.y) most.y = least.y;
  return {least.x, least.y, most.x - least.x, most.y - least.y};
}

void ScrollView::MoveContent(Vec2 distance) {
  if (!horizontal) distance.x = 0;
  if (!vertical) distance.y = 0;
  if (distance == Vec2{}) return;
  content->SetAnchoredPosition(content->AnchoredPosition() + distance);
}

Vec2 ScrollView::Normalized() const {
  Rect slack = Slack();
  return {slack.width > 0 ? (slack.x + slack.width) / slack.width : 0,
          slack.height > 0 ? 1 + slack.y / slack.height : 1};
}
void ScrollView::SetNormalized(Vec2 wanted) {
  Rect slack = Slack();
  MoveContent({slack.x + slack.width - wanted.x * slack.width, slack.y + (1 - wanted.y) * slack.height});
}

Vec2 ScrollView::WayTo(const Object& child) const {
  return object->LocalRect().Center() - object->ToLocal(child.ToWorld(child.LocalRect().Center())).xy();
}

void ScrollView::ScrollTo(const Ref<Object>& child, float seconds) {
  App::Current().LayOut();  // the child may have got its place just now
  Vec2 distance = WayTo(*child);
  Rect slack = Slack();
  distance = {std::clamp(distance.x, slack.x, slack.x + slack.width),
              std::clamp(distance.y, slack.y, slack.y + slack.height)};
  StopMoving();
  if (seconds <= 0) return MoveContent(distance);
  Vec2 to = content->AnchoredPosition() + Vec2{horizontal ? distance.x : 0, vertical ? distance.y : 0};
  Tween::MoveAnchoredTo(content, to, seconds)->InRealTime()->Named("scroll");
}

void ScrollView::StopMoving() {
  velocity = {};
  if (content) Tween::StopAll(content, "scroll");
}
bool ScrollView::Catch() {
  constexpr float kSlow = 60;  // units a second: about to stop anyway
  const bool isMoving = velocity.Length() > kSlow || (content && Tween::IsAnyRunning(content));
  StopMoving();
  return isMoving;
}

Vec2 ScrollView::LocalTouch(const Touch& touch) const { return touch.LocalOn(*object); }

void ScrollView::OnDragBegin(const Touch& touch) {
  isDragging_ = true;
  StopMoving();
  lastTouch_ = LocalTouch(touch);
  pulled_ = {};
  onDragBegin();
}
void ScrollView::OnDrag(const Touch& touch) {
  if (!isDragging_ || !content) return;
  Vec2 at = LocalTouch(touch), moved = at - std::exchange(lastTouch_, at);
  Rect slack = Slack();
  // Beyond an end the content follows only in part, or not at all.
  auto resisted = [&](float way, float low, float high) {
    const float free = std::clamp(way, std::min(low, 0.0f), std::max(high, 0.0f));
    return elasticity > 0 ? std::lerp(free, way, 0.4f) : free;
  };
  moved = {resisted(moved.x, slack.x, slack.x + slack.width),
           resisted(moved.y, slack.y, slack.y + slack.height)};
  MoveContent(moved);
  pulled_ += moved;
}
void ScrollView::OnDragEnd(const Touch&) {
  isDragging_ = false;
  // A mouse lets go in the frame of its last move: without that, a short flick would have no speed.
  const Vec2 last = Mix(velocity, std::exchange(pulled_, {}) / Time().realStep, 0.5f);
  if (last.Length() > velocity.Length()) velocity = last;
  onDragEnd();
}
void ScrollView::OnScroll(const Touch& touch) {
  if (!content) return;
  Rect slack = Slack();
  Vec2 way = vertical ? Vec2{0, -touch.wheel.y * wheelStep} : Vec2{touch.wheel.y * wheelStep, 0};
  way.x -= touch.wheel.x * wheelStep;
  MoveContent({std::clamp(way.x, slack.x, slack.x + slack.width),
               std::clamp(way.y, slack.y, slack.y + slack.height)});
  StopMoving();
}

// One that was hidden while it was held or rolled stands still when it is shown again.
void ScrollView::OnDisable() {
  isDragging_ = false;
  velocity = pulled_ = {};
}

void ScrollView::OnLateFrame() {
  if (!content) return;
  float step = Time().realStep;
  if (isDragging_) {  // once a frame: a mouse reports many times in it, and not at all while it rests
    velocity = Mix(velocity, std::exchange(pulled_, {}) / step, 0.5f);
  } else {
    Rect slack = Slack();
    // What doesn't move has no speed: the next finger would only stop it.
    velocity = {horizontal && hasInertia ? velocity.x : 0, vertical && hasInertia ? velocity.y : 0};
    auto rest = [&](float& speed, float low, float high) {
      float beyond = low > 0 ? low : high < 0 ? high : 0;  // the way back to the end
      if (std::abs(beyond) > 0.1f) {
        speed = 0;
        return elasticity > 0 ? beyond * std::min(1.0f, step / elasticity) : beyond;
      }
      speed *= std::pow(deceleration, step);
      if (std::abs(speed) < 1) speed = 0;
      float way = speed * step;
      if (elasticity > 0 || (low <= way && way <= high)) return way;
      speed = 0;
      return std::clamp(way, low, high);
    };
    MoveContent({rest(velocity.x, slack.x, slack.x + slack.width),
                 rest(velocity.y, slack.y, slack.y + slack.height)});
  }
  Vec2 now = Normalized();
  if (now != lastNormalized_) onChanged(lastNormalized_ = now);
}

// --- Pages ---

int PageWheel::Turn(float notches) {
  constexpr double kInARow = 0.07, kLong = 0.4;  // seconds
  const double now = Time().realNow, pause = now - std::exchange(heardAt_, now);
  if (pause < kInARow && now - turnedAt_ < kLong) return 0;
  turned_ += notches;
  if (std::abs(turned_) < 1) return 0;
  turnedAt_ = now;
  return std::exchange(turned_, 0.0f) > 0 ? 1 : -1;
}

int Pages::Count() const {
  if (!content) return 0;
  return int(std::count_if(content->Children().begin(), content->Children().end(),
                           [](const Ref<Object>& child) { return child->IsActiveSelf(); }));
}
Ref<Object> Pages::At(int page) const {
  if (!content) return nullptr;
  for (const Ref<Object>& child : content->Children()) {
    if (child->IsActiveSelf() && page-- == 0) return child;
  }
  return nullptr;
}
Vec2 Pages::DistanceTo(int page) const {
  const Ref<Object> child = At(page);
  return child ? WayTo(*child) : Vec2{};
}
int Pages::Nearest() const {
  int nearest = page_;
  float least = 1e30f;
  for (int i = 0; i < Count(); ++i) {
    Vec2 way = DistanceTo(i);
    float distance = std::abs(horizontal ? way.x : way.y);
    if (distance < least) least = distance, nearest = i;
  }
  return nearest;
}
void Pages::Choose(int page) {
  if (page != std::exchange(page_, page)) onPage(page);
}
void Pages::Show(int page, bool atOnce) {
  page = std::clamp(page, 0, std::max(0, Count() - 1));
  velocity = {};
  snapLeft_ = atOnce ? 0 : snapSeconds;
  if (atOnce) MoveContent(DistanceTo(page));
  Choose(page);
}
bool Pages::IsRolling() const {
  constexpr float kSlow = 300;  // units a second
  return IsDragging() || velocity.Length() > kSlow;
}
void Pages::OnDragEnd(const Touch& touch) {
  ScrollView::OnDragEnd(touch);
  if (isFree) return;
  // A flick turns one page, even if it was short.
  constexpr float kFlick = 300;
  const float flick = horizontal ? -velocity.x : velocity.y;
  int page = Nearest();
  if (page == page_ && std::abs(flick) > kFlick) page += flick > 0 ? 1 : -1;
  Show(page);
}
bool Pages::Catch() {
  constexpr float kNear = 40;  // units: the page is there, as the eye sees it
  return ScrollView::Catch() || (snapLeft_ > 0 && DistanceTo(page_).Length() > kNear);
}
void Pages::OnScroll(const Touch& touch) {
  if (const int turn = wheel_.Turn(touch.wheel.x - touch.wheel.y); turn != 0) Show(page_ + turn);
}
void Pages::OnLateFrame() {
  if (page_ > 0 && page_ >= Count()) Show(page_);  // the last one has gone
  if (!IsRolling()) {
    const float step = Time().realStep, left = snapLeft_ > step ? 1 - step / snapLeft_ : 0;
    MoveContent(DistanceTo(page_) * (1 - left * left));  // quick, then gentle
    snapLeft_ *= left;
    velocity = {};
  } else if (isFree) {
    snapLeft_ = snapSeconds;
    Choose(Nearest());
  }
  ScrollView::OnLateFrame();
}

REGISTER_RECORD(Padding, left, top, right, bottom);
REGISTER(LineLayout, isVertical, gap, padding, align, stretchesAcross, fitsContent, isReversed);
REGISTER(GridLayout, cell, gap, padding, columns, align, fitsContent);
REGISTER(LayoutItem, minSize, share, place, ignoresLayout);
REGISTER(ScrollView, content, horizontal, vertical, hasInertia, deceleration, elasticity, wheelStep,
         onChanged, onDragBegin, onDragEnd);
REGISTER(Pages, snapSeconds, isFree, onPage, Show, Next, Previous);

}  // namespace engine
