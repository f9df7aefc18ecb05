#include "games/keeper_dodge/switches.h"

namespace keeper {

// --- The menu ---

void ChainMenu::OnStart() {
  for (const Ref<Object>& button : chainRectTransforms) open_.push_back(button->AnchoredPosition());
  currentEuler_ = turned->LocalAngle();
  Place(0);
}

// A move that was cut short ends here.
void ChainMenu::OnEnable() {
  if (!open_.empty()) Place(opened_);
}

void ChainMenu::PressMenu() {
  opened_ = !opened_;
  if (moving_) moving_->Stop();
  moving_ = Run(Move());
}

Routine ChainMenu::Move() {
  constexpr float kSeconds = 0.3f;
  while (part_ != float(opened_)) {
    Place(MoveTowards(part_, float(opened_), Time().realStep / kSeconds));
    co_await NextFrame();
  }
}

void ChainMenu::Place(float part) {
  constexpr float kTurn = 90;
  part_ = part;
  turned->SetLocalAngle(currentEuler_ + kTurn * part);
  for (size_t i = 0; i < chainRectTransforms.size(); ++i) {
    const Ref<Object>& button = chainRectTransforms[i];
    button->SetAnchoredPosition(Mix(object->AnchoredPosition(), open_[i], part));
    Ref<Group> group = button->Get<Group>();
    group->alpha = part;
    group->isInteractable = group->takesTouches = opened_;
  }
}

// --- Switches ---

void SwitchButton::OnFrame() {
  if (image) image->sprite = IsOn() ? on : off;
  if (toggle) toggle->SetSilently(IsOn());
}

namespace {

constexpr std::string_view kVibration = "Vibration_Mode";

}  // namespace

bool VibrationButton::VibrationEnabled() { return PlayerPrefsManager::GetInt(kVibration, 1) != 0; }

void VibrationButton::ToggleVibrationMode() {
  PlayerPrefsManager::SetInt(kVibration, !VibrationEnabled());
  if (VibrationEnabled()) Vibration::instance->Haptic(HapticTypes::MediumImpact);
}

REGISTER(ChainMenu, chainRectTransforms, turned, PressMenu);
REGISTER(SwitchButton, image, on, off, toggle);
REGISTER(VibrationButton, ToggleVibrationMode);
REGISTER(SoundButton, ToggleSound);

}  // namespace keeper
