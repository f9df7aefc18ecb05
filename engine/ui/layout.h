// Rows, columns, grids and scrolling.
#pragma once

#include "engine/core/event.h"
#include "engine/scene/component.h"

namespace engine {

struct Padding {
  float left = 0, top = 0, right = 0, bottom = 0;
};

// Places the active children one after the other. Runs with every layout; switched off, all stays where it
// is.
class LineLayout : public Component {
 public:
  bool isVertical = false;
  float gap = 0;
  Padding padding;
  Vec2 align{0.5f,
             0.5f};  // of the whole row in the rectangle, and of each child across it; y: 0 bottom, 1 top
  bool stretchesAcross = false;  // children get the full width across
  bool fitsContent = false;      // the rectangle takes the children's length
  bool isReversed = false;
  void Arrange();
};

class GridLayout : public Component {
 public:
  Vec2 cell{100, 100}, gap;
  Padding padding;
  int columns = 0;  // 0: as many as fit
  Vec2 align{0.5f, 1};
  bool fitsContent = false;  // the rectangle takes the height that it needs
  void Arrange();
};

// What a child asks of the layout it stands in.
class LayoutItem : public Component {
 public:
  Vec2 minSize;
  float share = 0;  // of the length that is left over
  bool ignoresLayout = false;
};

// A window on a larger content, moved by dragging and by the wheel.
class ScrollView : public Component {
 public:
  Ref<Object> content;
  bool horizontal = false, vertical = true;
  bool hasInertia = true;
  float deceleration = 0.135f;  // what is left of the speed after a second
  float elasticity = 0.1f;      // seconds to spring back from beyond the end; 0: hard ends
  float wheelStep = 120;
  Event<Vec2> onChanged;
  Event<> onDragBegin, onDragEnd;

  // 0 is the left / the bottom, 1 the right / the top.
  Vec2 Normalized() const;
  void SetNormalized(Vec2 position);
  void ScrollTo(const Ref<Object>& child,
                float seconds = 0);  // brings it to the middle, as far as the ends allow
  Vec2 velocity;
  bool IsDragging() const { return isDragging_; }
  void StopMoving() { velocity = {}; }

  void OnDragBegin(const Touch&) override;
  void OnDrag(const Touch&) override;
  void OnDragEnd(const Touch&) override;
  void OnScroll(const Touch&) override;
  void OnLateFrame() override;

 private:
  Rect Slack() const;  // where the content may stand
  bool isDragging_ = false;
  Vec2 dragStart_, contentStart_;
};

// A scroll view that comes to rest on its pages (the content's children).
class Pages : public ScrollView {
 public:
  float snapSeconds = 0.22f;
  Event<int> onPage;
  int Page() const { return page_; }
  int Count() const;
  void Show(int page, bool atOnce = false);
  void Next() { Show(page_ + 1); }
  void Previous() { Show(page_ - 1); }
  void OnDragEnd(const Touch&) override;
  void OnLateFrame() override;

 private:
  int page_ = 0;
  bool isSnapping_ = false;
};

}  // namespace engine
