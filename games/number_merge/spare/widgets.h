// Small parts for templates: switches, pointers, lists and decorations. Each stands alone, and no template
// has them yet.
#pragma once

#include "games/number_merge/framework.h"

namespace mergeblock {

// --- Switches ---

// Shows its second child when it is on and its first when it is off. Every turn and every assignment is told.
class ToggleWitch : public Component {
 public:
  bool isOn = false;
  Event<bool> onValueChanged;
  bool IsOn() const { return isOn; }
  void SetOn(bool on);
  void OnStart() override { SetOn(isOn); }
  void OnTap(const Touch&) override { SetOn(!isOn); }
};

// Goes through its pictures, one a tap; its first child shows them.
class UISpritesWitch : public Component {
 public:
  std::vector<Ref<Sprite>> Sprites;
  int SpriteState = 0;
  Event<int> pointerCallback;
  void OnStart() override;
  void OnTap(const Touch&) override;

 private:
  void ShowSprite();
};

// Fills a list with copies of its first entry, which is hidden itself.
class UICommonList : public Component {
 public:
  Ref<Object> item, parent;
  void OnStart() override;
  Ref<Object> CreateItem(int index);
};

// --- Pointers ---

// Tells others what happens to its object.
class EventTriggerListener : public Component {
 public:
  using Told = Event<const Ref<Object>&, const Touch&>;
  Told onClick, onDown, onEnter, onExit, onUp, onSelect, onUpdateSelect, onBeginDrag, onDrag, onEndDrag;
  static Ref<EventTriggerListener> Get(const Ref<Object>& object);  // added when missing

  void OnTap(const Touch& touch) override { onClick(object, touch); }
  void OnPress(const Touch& touch) override { onDown(object, touch); }
  void OnRelease(const Touch& touch) override { onUp(object, touch); }
  void OnPointerEnter(const Touch& touch) override { onEnter(object, touch); }
  void OnPointerExit(const Touch& touch) override { onExit(object, touch); }
  void OnDragBegin(const Touch& touch) override { onBeginDrag(object, touch); }
  void OnDrag(const Touch& touch) override { onDrag(object, touch); }
  void OnDragEnd(const Touch& touch) override { onEndDrag(object, touch); }
  void OnSelect() override { onSelect(object, Touches().Pointer()); }
  void OnFrame() override;
};

// A tap on a cover goes on to everything below it.
class UIEventPasser : public Component {
 public:
  void OnCreate() override;
};

// A dial below the finger: tells how far its knob leans from straight up, in degrees, negative to the left.
class TouchCompoment : public Component {
 public:
  Ref<Object> content, icon;
  float Distance = 0.1f;  // that the knob can go, as a part of the dial's width
  Event<float> OnAngleChangle;
  void OnStart() override;
  void OnEnable() override { Rest(); }
  void OnPress(const Touch& touch) override;
  void OnDrag(const Touch& touch) override;
  void OnDragEnd(const Touch&) override { Rest(); }
  void OnFrame() override;

 private:
  void Rest();
  float _mRadius = 0;
};

// Tells how many pixels a finger has moved sideways, and 0 at the end.
class DrawCompoment : public Component {
 public:
  Event<float> OnAngleChangle;
  void OnDragBegin(const Touch& touch) override { lastPos = touch.position; }
  void OnDrag(const Touch& touch) override;
  void OnDragEnd(const Touch&) override { OnAngleChangle(0); }

 private:
  Vec2 lastPos;
};

// Something let go where it was pressed.
class UISamsungTouch : public Component {
 public:
  void SetTouchCallback(std::function<void()> callback) { _cb = std::move(callback); }
  void OnPress(const Touch& touch) override { m_StartDrag = touch.WorldOn(*object); }
  void OnTap(const Touch& touch) override;

 private:
  Vec3 m_StartDrag;
  std::function<void()> _cb;
};

class UIDownHide : public Component {
 public:
  void OnPress(const Touch&) override { object->SetActive(false); }
};

class UIOpenURL : public Component {
 public:
  std::string Url;
  void OnTap(const Touch&) override;
};

// --- Decorations ---

class UISelfRotate : public Component {
 public:
  Vec3 angle;  // degrees a second, about its own axes
  void OnFrame() override;
};

// Moves up and down for ever.
class UIFactoryProductEffect : public Component {
 public:
  void OnCreate() override;
};

// A disc, or with `fill` off a ring, of which a part is drawn: from the left, through the bottom.
class DrawSquald : public Drawable {
 public:
  float fillAmount = 0;
  bool fill = true;
  int thickness = 5, segments = 360;
  Ref<Sprite> picture;  // each segment shows all of it; none: plain
  void FillAmount(float part) { fillAmount = part; }
  std::vector<Vec2> Outline() const;  // points of the outer edge, relative to its middle
  void Draw(Painter& painter, Color tint) override;
};

// A root for screen elements that lie in the world.
class WorldSpaceUIManager : public Component {
 public:
  static Ref<WorldSpaceUIManager> Instance();
};

// Holds the place of a sound; it makes none.
class UIButtonSound : public Component {
 public:
  std::string _soundName = "button_normal_sfx";
  void PlaySound(const std::string&) {}
};

}  // namespace mergeblock
