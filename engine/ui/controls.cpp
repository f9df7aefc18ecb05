#include "engine/ui/controls.h"

#include <charconv>

#include "engine/app.h"
#include "engine/audio/audio.h"
#include "engine/core/strings.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"

namespace engine {

namespace {
constexpr Color kFaded = Color::Hex(0x7882A0, 0.6f);  // white signs still show on a grey face
constexpr float kSinkSeconds = 0.06f, kRiseSeconds = 0.12f, kKnobSeconds = 0.15f;
const PerApp<bool> hasClicked{false};

// What a tap on a control leads to.
class Answering {
 public:
  explicit Answering(const Control& control)
      : click_(control.IsInteractable() ? control.sound : nullptr),
        isLast_(control.clicksLast),
        before_(std::exchange(*hasClicked, bool(click_))) {}
  ~Answering() {
    *hasClicked = before_;
    if (click_ && isLast_) App::Current().audio->PlayOnce(click_);
  }

 private:
  Ref<Clip> click_;
  bool isLast_, before_;
};
}  // namespace

bool Control::HasClicked() { return *hasClicked; }

// --- What all controls share ---

bool Control::IsInteractable() const { return interactable && IsActive() && Group::IsInteractable(*object); }

void Control::OnPress(const Touch&) {
  if (!IsInteractable()) return;
  isPressed_ = true;
  if (!clicksLast) Play(sound);
}
void Control::OnRelease(const Touch&) { isPressed_ = false; }
void Control::OnDisable() {
  isPressed_ = false;
  if (face && knowsHome_) face->SetAnchoredPosition(faceHome_.xy());
  sunk_ = 0;
}

// What only a group holds off, as in a window that is just closing, keeps its look.
void Control::OnLateFrame() {
  const bool canBeUsed = interactable;
  float wanted = isPressed_ && IsInteractable() ? 1 : 0;
  if (sunk_ != wanted) {
    float step = Time().realStep / (wanted > sunk_ ? kSinkSeconds : kRiseSeconds);
    if (sunk_ == 0 && face) faceHome_ = face->AnchoredPosition(), knowsHome_ = true;
    sunk_ = MoveTowards(sunk_, wanted, step);
    if (face) face->SetAnchoredPosition(faceHome_.xy() - Vec2{0, sinks * sunk_});
  }
  if (tinted) tinted->color = canBeUsed ? Mix(normalColor, normalColor * pressedColor, sunk_) : disabledColor;
  const Ref<Sprite>& sprite = !canBeUsed ? disabledSprite : isPressed_ ? pressedSprite : normalSprite;
  if (Ref<Image> image = tinted.As<Image>(); image && (sprite || normalSprite))
    image->sprite = sprite ? sprite : normalSprite;
  if (looksDisabled_ == canBeUsed) {
    looksDisabled_ = !canBeUsed;
    if (hiddenWhenDisabled) hiddenWhenDisabled->SetActive(canBeUsed);
    if (label && looksDisabled_) labelColor_ = std::exchange(label->color, disabledLabelColor);
    else if (label) label->color = labelColor_;
    if (icon && looksDisabled_) iconColor_ = std::exchange(icon->color, icon->color * kFaded);
    else if (icon) icon->color = iconColor_;
  }
}

// --- Button ---

void Button::Click() {
  if (IsInteractable()) onClick();
  else onRefused();
}
bool Button::PassesOver(const Touch& touch) const { return spends && touch.taps % 2 == 0; }
void Button::OnPress(const Touch& touch) {
  if (!PassesOver(touch)) Control::OnPress(touch);
}
void Button::OnTap(const Touch& touch) {
  if (PassesOver(touch)) return;
  Answering answering(*this);
  Click();
}

// --- Toggle ---

void Toggle::Set(bool on) {
  if (isOn == on) return;
  if (!on && group && !group->allowsNone && group->Chosen() == this) return;
  isOn = on;
  if (on && group) {
    for (const Ref<Toggle>& other : group->object->GetAllBelow<Toggle>()) {
      if (other != this && other->group == group && other->isOn) {
        other->isOn = false;
        other->onChanged(false);
      }
    }
  }
  onChanged(on);
}
void Toggle::SetSilently(bool on) { isOn = on; }
void Toggle::OnTap(const Touch&) {
  Answering answering(*this);
  if (IsInteractable()) Set(!isOn);
  else onRefused();
}
void Toggle::OnStart() {
  if (knob) knob->SetAnchoredPosition(isOn ? knobOn : knobOff);
}
void Toggle::OnLateFrame() {
  Control::OnLateFrame();
  if (shownWhenOn) shownWhenOn->SetActive(isOn);
  if (shownWhenOff) shownWhenOff->SetActive(!isOn);
  if (!knob) return;
  float step = Distance(knobOff, knobOn) * Time().realStep / kKnobSeconds;
  knob->SetAnchoredPosition(MoveTowards(knob->AnchoredPosition(), isOn ? knobOn : knobOff, step));
}
Ref<Toggle> ToggleGroup::Chosen() const {
  for (const Ref<Toggle>& toggle : object->GetAllBelow<Toggle>()) {
    if (toggle->isOn && toggle->group == this) return toggle;
  }
  return nullptr;
}

// --- Slider ---

void Slider::Set(float wanted) {
  wanted = std::clamp(wholeNumbers ? std::round(wanted) : wanted, std::min(min, max), std::max(min, max));
  if (wanted == value) return;
  value = wanted;
  onChanged(value);
}
void Slider::OnPress(const Touch& touch) {
  Control::OnPress(touch);
  OnDrag(touch);
}
void Slider::OnDrag(const Touch& touch) {
  if (!IsInteractable()) return;
  Vec2 at = touch.LocalOn(*object) - object->LocalRect().Min();
  Vec2 part = at / object->Size();
  Set(min + (max - min) * std::clamp(isVertical ? part.y : part.x, 0.0f, 1.0f));
}
void Slider::OnLateFrame() {
  Control::OnLateFrame();
  float part = max != min ? (value - min) / (max - min) : 0;
  if (fill) {
    Anchors anchors = fill->GetAnchors();
    (isVertical ? anchors.max.y : anchors.max.x) = part;
    fill->SetAnchors(anchors);
  }
  if (handle) {
    Anchors anchors = handle->GetAnchors();
    (isVertical ? anchors.min.y : anchors.min.x) = part;
    (isVertical ? anchors.max.y : anchors.max.x) = part;
    handle->SetAnchors(anchors);
  }
}

// --- Drop-down ---

void DropDown::OnStart() {
  if (list) list->SetActive(false);
  if (label && value < int(options.size())) label->text = options[size_t(value)];
}
void DropDown::Set(int index) {
  if (index < 0 || index >= int(options.size())) return;
  if (label) label->text = options[size_t(index)];
  if (list) list->SetActive(false);
  if (index != value) onChanged(value = index);
}
void DropDown::OnTap(const Touch&) {
  if (!IsInteractable() || !list || !item) return;
  if (list->IsActive()) return list->SetActive(false);
  for (const Ref<Object>& row : std::vector<Ref<Object>>(item->Parent()->Children())) {
    if (row != item) row->DestroyNow();
  }
  for (int i = 0; i < int(options.size()); ++i) {
    Ref<Object> row = item->Copy(item->Parent());
    row->SetName(Join("Option ", i));
    if (Ref<Text> text = row->GetBelow<Text>()) text->text = options[size_t(i)];
    if (Ref<Button> button = row->GetBelow<Button>())
      button->onClick.Add(Ref<DropDown>(this), [this, i] { Set(i); });
    row->SetActive(true);
  }
  item->SetActive(false);
  list->SetActive(true);
}

// --- Text field ---

void TextField::Set(const std::string& wanted) {
  if (wanted == text) return;
  text = wanted;
  onChanged(text);
}
void TextField::OnTap(const Touch&) {
  if (IsInteractable()) isEditing_ = true;
}
void TextField::OnSelect() { isEditing_ = IsInteractable(); }
void TextField::OnDeselect() {
  if (std::exchange(isEditing_, false)) onEnd(text);
}
void TextField::OnFrame() {
  const Input& input = Touches();
  if (input.Selected() != object) OnDeselect();  // another one was chosen while its window was closed
  if (isEditing_) {
    std::string wanted = text;
    if (input.WentDown(Key::kBackspace) && !wanted.empty()) {
      while (wanted.size() > 1 && (uint8_t(wanted.back()) & 0xC0) == 0x80) wanted.pop_back();
      wanted.pop_back();
    }
    wanted += input.Typed();
    double number = 0;
    auto [end, error] = std::from_chars(wanted.data(), wanted.data() + wanted.size(), number);
    bool isNumber =
        wanted.empty() || wanted == "-" || (error == std::errc() && end == wanted.data() + wanted.size());
    bool isWhole = isNumber && wanted.find_first_not_of("-0123456789") == wanted.npos;
    bool isFine = accepts == Accepts::kAnything || (accepts == Accepts::kNumber ? isNumber : isWhole);
    int letters = 0;
    for (size_t at = 0; at < wanted.size(); ++letters) NextLetter(wanted, at);
    if (isFine && (maxLength == 0 || letters <= maxLength)) Set(wanted);
    if (input.WentDown(Key::kEnter)) Touches().Select(nullptr);
  }
  if (!label) return;
  bool showsCaret = isEditing_ && std::fmod(Time().realNow, 1.0) < 0.5;
  label->richText = false;
  label->text = text.empty() && !isEditing_ ? placeholder : text + (showsCaret ? "|" : "");
}

REGISTER(Control, interactable, face, tinted, sinks, normalColor, pressedColor, disabledColor, normalSprite,
         pressedSprite, disabledSprite, hiddenWhenDisabled, label, disabledLabelColor, icon, onRefused, sound,
         clicksLast);
REGISTER(Button, onClick, spends, Click);
REGISTER(Toggle, isOn, shownWhenOn, shownWhenOff, knob, knobOff, knobOn, group, onChanged, Set);
REGISTER(ToggleGroup, allowsNone);
REGISTER(Slider, value, min, max, wholeNumbers, isVertical, fill, handle, onChanged, Set);
REGISTER(DropDown, options, value, list, item, onChanged, Set);
REGISTER_ENUM(TextField::Accepts, kAnything, kWholeNumber, kNumber);
REGISTER(TextField, text, placeholder, maxLength, accepts, onChanged, onEnd, Set);

}  // namespace engine
