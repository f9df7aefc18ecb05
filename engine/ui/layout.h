// Rows, columns, grids and scrolling.
#pragma once

#include "engine/core/event.h"
#include "engine/scene/component.h"

namespace engine {

struct Padding {
  float left = 0, top = 0, right = 0, bottom = 0;
};

// Places the active children of its object, every frame; switched off, all stays where it is.
class Layout : public Component {
 public:
  virtual void Arrange() = 0;
  void OnEnable() override;
  void OnDisable() override;
  static void ArrangeAll(bool innerFirst);
};

// One after the other.
class LineLayout : public Layout {
 public:
  bool isVertical = false;
  float gap = 0;
  Padding padding;
  // Of the whole line in the rectangle, and of each child across it; y: 0 is the bottom, 1 the top.
  Vec2 align{0.5f, 0.5f};
  bool stretchesAcross = false;  // children get the full width across
  bool fitsContent = false;      // the rectangle takes the children's length
  bool isReversed = false;
  void Arrange() override;
};

class GridLayout : public Layout {
 public:
  Vec2 cell{100, 100}, gap;
  Padding padding;
  int columns = 0;  // 0: as many as fit
  Vec2 align{0.5f, 1};
  bool fitsContent = false;  // the rectangle takes the height that it needs
  void Arrange() override;
};

// What a child asks of the layout it stands in.
class LayoutItem : public Component {
 public:
  Vec2 minSize;
  float share = 0;  // of the length that is left over, beyond minSize
  int place = 0;    // 1: behind the others, also those that who uses a template adds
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
  void StopMoving();
  // A finger lands on it: true when it was moving, and now stands still.
  virtual bool Catch();

  void OnDragBegin(const Touch&) override;
  void OnDrag(const Touch&) override;
  void OnDragEnd(const Touch&) override;
  void OnScroll(const Touch&) override;
  void OnLateFrame() override;
  void OnDisable() override;

 protected:
  Rect Slack() const;  // how far the content may still move, from the lower left
  void MoveContent(Vec2 distance);
  Vec2 WayTo(const Object& child) const;  // that brings it to the middle
  Vec2 LocalTouch(const Touch& touch) const;

 private:
  bool isDragging_ = false;
  Vec2 lastTouch_, pulled_;  // in this frame
  Vec2 lastNormalized_;
};

// The wheel over pages that turn one by one: each notch turns one. So does a sweep on a touchpad, which sends
// a dozen notches in a row; only a long one goes on turning.
class PageWheel {
 public:
  int Turn(float notches);  // by so many pages: 1, -1 or none

 private:
  float turned_ = 0;                       // notches; touchpads send small parts of one
  double heardAt_ = -10, turnedAt_ = -10;  // real time
};

// A scroll view that comes to rest on its pages (the content's children).
class Pages : public ScrollView {
 public:
  float snapSeconds = 0.22f;
  bool isFree = false;  // a flick may pass several pages
  Event<int> onPage;
  int Page() const { return page_; }
  int Count() const;
  Ref<Object> At(int page) const;  // none beyond the last
  bool IsRolling() const;          // still too fast to come to rest, or held
  void Show(int page, bool atOnce = false);
  void Next() { Show(page_ + 1); }
  void Previous() { Show(page_ - 1); }
  bool Catch() override;  // it still comes to rest on its page
  void OnDragEnd(const Touch&) override;
  void OnScroll(const Touch&) override;  // a notch of the wheel turns a page
  void OnLateFrame() override;

 private:
  Vec2 DistanceTo(int page) const;  // of the page's middle from the view's
  int Nearest() const;
  void Choose(int page);
  int page_ = 0;
  float snapLeft_ = 0;  // seconds
  PageWheel wheel_;
};

}  // namespace engine
