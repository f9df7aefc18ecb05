// What a scene can put on its objects. The scene of this game does not yet.
#pragma once

#include "games/idle_bounce/field.h"
#include "games/idle_bounce/sounds.h"

namespace duzovovav {

class Rotation : public Component {
 public:
  float speed = 30;  // degrees per second
  void OnFrame() override { object->Turn(speed * Time().step); }
};

// Stretches the walls, its object's edge, from one mark on the screen to another, before circles stand there.
class WallGenerator : public Component {
 public:
  Ref<Object> wallBottomLeft, wallTopRight;
  void OnCreate() override;
};

// Lets the camera on its object step back in a narrow window, until it sees the left wall. Then its view
// stands on the place of the field's object.
class CameraController : public Component {
 public:
  Ref<Object> bottomLeftWallPoint;
  void OnCreate() override;
  void OnFrame() override;

 private:
  Vec3 place_;  // where it stands when there is room
  float halfHeight_ = 0;
};

// The toggle on its object switches the sounds, and shows each time whether they are on.
class ToggleSound : public Component {
 public:
  void OnCreate() override;
  void OnEnable() override {
    if (Ref<Toggle> toggle = Get<Toggle>()) toggle->SetSilently(SoundController::instance->isSoundAllowed());
  }
};

// Tells when its object is pressed, and when it is let go.
class PointerHandler : public Component {
 public:
  Event<> onPointerDown, onPointerUp;
  void OnPress(const Touch&) override { onPointerDown(); }
  void OnRelease(const Touch&) override { onPointerUp(); }
};

// Clicks the button on its object while the finger still rests on it; letting go then does nothing more.
class PointerDownHandler : public Component {
 public:
  void OnPress(const Touch&) override { Run(HandleClick()); }

 private:
  Routine HandleClick();
};

// Colours the toggle on its object, which tells it each change.
class TabToggle : public Component {
 public:
  Ref<Image> image;
  Ref<Text> text;
  Color activeColor, inactiveColor;
  static inline const PerApp<Ref<TabToggle>> previousActiveTabToggle;  // the latest that was chosen
  void SetTabContentColor(bool isOn);
  void OnStart() override {
    if (Ref<Toggle> toggle = Get<Toggle>()) SetTabContentColor(toggle->isOn);
  }
};

// Lets a text change its colour again and again.
class SlotTextResult : public Component {
 public:
  Ref<Text> text;  // none: that on its object
  std::vector<Color> colors;
  float intervalBetweenColors = 0.2f;  // seconds
  void LoopColors();
  void StopLoopingColors();              // white
  Color GetRandomColorFromList() const;  // another one than now, if there is another

 private:
  Ref<Text> Colored() const { return text ? text : Get<Text>(); }
  Routine Loop();
};

// A machine with its own animator, which opens, closes and shakes it. Closed, it goes when that was seen.
class SlotsPanel : public Component {
 public:
  Ref<Object> panelSlots;
  Ref<Animator> slotsAnimator;            // knows the bool "isOpen" and the trigger "Shake"
  float slotsCloseAnimationDelay = 0.3f;  // seconds
  void SetSlotsUI(bool isOpen);
  void ShakeSlots() { slotsAnimator->SetTrigger("Shake"); }
  bool isSlotsActive() const { return slotsAnimator->GetBool("isOpen"); }
};

}  // namespace duzovovav
