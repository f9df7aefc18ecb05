#include "games/idle_bounce/spare/scene_parts.h"

namespace duzovovav {

void WallGenerator::OnCreate() {
  const Ref<GameFieldController> field = GameFieldController::instance;
  if (!field) return LogError("There is no field that the walls could stand around");
  const auto placeOf = [](const Ref<Object>& mark) {
    for (Ref<Object> above = mark; above; above = above->Parent()) {
      if (Ref<Canvas> canvas = above->Get<Canvas>()) canvas->Fill();
    }
    return mark->Position().xy();
  };
  const Vec2 least = placeOf(wallBottomLeft), most = placeOf(wallTopRight);
  field->center = (least + most) / 2;
  field->size = most - least;
  std::vector<Vec2>& edge = Get<EdgeCollider>()->points;
  edge.clear();
  for (const Vec2 corner : {least, Vec2{most.x, least.y}, most, Vec2{least.x, most.y}})
    edge.push_back(object->ToLocal(Vec3(corner)).xy());
}

void CameraController::OnCreate() {
  place_ = object->Position();
  halfHeight_ = Get<Camera>()->halfHeight;
}

void CameraController::OnFrame() {
  const Ref<Camera> camera = Get<Camera>();
  const float toWall = place_.x - bottomLeftWallPoint->Position().x, needed = toWall / camera->Aspect();
  camera->halfHeight = std::max(halfHeight_, needed);
  const Ref<GameFieldController> field = GameFieldController::instance;
  const float ground = field ? field->object->Position().y : place_.y - halfHeight_;
  object->SetPosition(needed > halfHeight_ ? Vec3(place_.x, ground + needed, place_.z) : place_);
}

void ToggleSound::OnCreate() {
  if (Ref<Toggle> toggle = Get<Toggle>())
    toggle->onChanged.Add(this, [](bool isOn) { SoundController::instance->SetSoundAllowed(isOn); });
}

// A list that is pulled by its button moves, and nothing is clicked.
Routine PointerDownHandler::HandleClick() {
  constexpr float kRests = 0.1f, kMoves = 0.3f;  // seconds, world units
  const Vec3 place = object->Position();
  co_await RealSeconds(kRests);
  const bool isHeld = Touches().IsDown() && Touches().Pointer().pressed == object;
  if (!isHeld || Touches().IsDrag() || (object->Position() - place).Length() >= kMoves) co_return;
  Touches().Cancel();
  Get<Button>()->Click();
}

void TabToggle::SetTabContentColor(bool isOn) {
  const Color color = isOn ? activeColor : inactiveColor;
  if (image) image->color = color;
  if (text) text->color = color;
  if (isOn) previousActiveTabToggle = this;
}

void SlotTextResult::LoopColors() {
  StopRoutines();
  Run(Loop());
}

Routine SlotTextResult::Loop() {
  for (;;) {
    Colored()->color = GetRandomColorFromList();
    co_await Seconds(intervalBetweenColors);
  }
}

void SlotTextResult::StopLoopingColors() {
  StopRoutines();
  Colored()->color = kWhite;
}

Color SlotTextResult::GetRandomColorFromList() const {
  const Color now = Colored()->color;
  std::vector<Color> others = colors;
  std::erase(others, now);
  return others.empty() ? now : Dice().Pick(others);
}

void SlotsPanel::SetSlotsUI(bool isOpen) {
  StopRoutines();  // opened while it closes, it stays
  slotsAnimator->SetBool("isOpen", isOpen);
  if (isOpen) panelSlots->SetActive(true);
  else After(slotsCloseAnimationDelay, [this] { panelSlots->SetActive(false); });
}

REGISTER(Rotation, speed);
REGISTER(WallGenerator, wallBottomLeft, wallTopRight);
REGISTER(CameraController, bottomLeftWallPoint);
REGISTER(ToggleSound);
REGISTER(PointerHandler, onPointerDown, onPointerUp);
REGISTER(PointerDownHandler);
REGISTER(TabToggle, image, text, activeColor, inactiveColor, SetTabContentColor);
REGISTER(SlotTextResult, text, colors, intervalBetweenColors, LoopColors, StopLoopingColors);
REGISTER(SlotsPanel, panelSlots, slotsAnimator, slotsCloseAnimationDelay, SetSlotsUI, ShakeSlots);

}  // namespace duzovovav
