// Buttons, switches, sliders and other things that a player operates.
#pragma once

#include <string>
#include <vector>

#include "engine/core/event.h"
#include "engine/ui/text.h"

namespace engine {

// Base of all controls: sinks when pressed, greys out when it can't be used.
class Control : public Component {
 public:
  bool interactable = true;
  bool IsInteractable() const;  // its own switch and all groups above

  // What moves when it is pressed (the face and label; the lip stays), and what changes colour.
  Ref<Object> face;
  Ref<Drawable> tinted;
  float sinks = 8;  // canvas units
  Color normalColor = kWhite, pressedColor{0.92f, 0.92f, 0.92f, 1}, disabledColor = kWhite;
  Ref<Sprite> normalSprite, pressedSprite, disabledSprite;  // swapped where given
  Ref<Object> hiddenWhenDisabled;                           // the lip
  Ref<Text> label;                                          // greyed out with it
  Color disabledLabelColor = Color::Hex(0x68708F);
  Ref<Drawable> icon;       // beside the label: fades with it
  Event<> onRefused;        // tapped while it can't be used: say why
  Ref<Clip> sound;          // its click, played by a press that counts
  bool clicksLast = false;  // once the tap is answered: a switch for sounds is heard as they come back
  // Whether the code that asks runs in answer to a tap that has clicked already: then a game that clicks for
  // its buttons keeps still.
  static bool HasClicked();

  bool IsPressed() const { return isPressed_; }
  void OnPress(const Touch&) override;
  void OnRelease(const Touch&) override;
  void OnDisable() override;
  void OnLateFrame() override;

 private:
  bool isPressed_ = false;
  float sunk_ = 0;
  Vec3 faceHome_;
  Color labelColor_, iconColor_;
  bool knowsHome_ = false, looksDisabled_ = false;
};

class Button : public Control {
 public:
  Event<> onClick;
  bool spends = false;  // what it gives costs something: a double click buys one, not two
  void Click();         // as if tapped, if it is interactable
  void OnPress(const Touch&) override;
  void OnTap(const Touch&) override;

 private:
  bool PassesOver(const Touch& touch) const;
};

class ToggleGroup;

class Toggle : public Control {
 public:
  bool isOn = false;
  Ref<Object> shownWhenOn, shownWhenOff;
  Ref<Object> knob;  // slides between its two places
  Vec2 knobOff, knobOn;
  Ref<ToggleGroup> group;
  Event<bool> onChanged;

  void Set(bool on);  // raises onChanged only when it changes
  void SetSilently(bool on);
  void OnTap(const Touch&) override;
  void OnStart() override;
  void OnLateFrame() override;
};

// At most one toggle of a group is on.
class ToggleGroup : public Component {
 public:
  bool allowsNone = false;
  Ref<Toggle> Chosen() const;
};

class Slider : public Control {
 public:
  float value = 0, min = 0, max = 1;
  bool wholeNumbers = false, isVertical = false;
  Ref<Object> fill, handle;  // their anchors follow the value
  Event<float> onChanged;
  void Set(float value);
  void OnPress(const Touch&) override;
  void OnDrag(const Touch&) override;
  void OnLateFrame() override;
};

// Shows one of its options; a tap opens the list.
class DropDown : public Control {
 public:
  std::vector<std::string> options;
  int value = 0;
  Ref<Object> list, item;  // the list, and the template of its rows
  Event<int> onChanged;
  void Set(int index);
  void OnTap(const Touch&) override;
  void OnStart() override;
};

class TextField : public Control {
 public:
  std::string text, placeholder;
  int maxLength = 0;  // 0: any
  enum class Accepts { kAnything, kWholeNumber, kNumber } accepts = Accepts::kAnything;
  Event<const std::string&> onChanged, onEnd;
  bool IsEditing() const { return isEditing_; }
  void Set(const std::string& text);
  void OnTap(const Touch&) override;
  void OnSelect() override;
  void OnDeselect() override;
  void OnFrame() override;

 private:
  bool isEditing_ = false;
};

}  // namespace engine
