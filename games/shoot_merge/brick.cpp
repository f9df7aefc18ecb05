#include "games/shoot_merge/brick.h"

#include "games/shoot_merge/run.h"
#include "games/shoot_merge/skins.h"

namespace merge2048 {

// --- Bricks ---

void Brick::Init(int array, int index, int number) {
  m_Array = array;
  m_Index = index;
  m_Image->takesTouches = false;
  RefreshNumber(number);
}

void Brick::RefreshNumber(int number) {
  m_Number = number;
  m_Image->object->SetSize({kPictureSize, kPictureSize});
  const int shown = number > GameConstant::BrickMaxValue ? -1 : number;
  if (Ref<Sprite> picture = ConfigeManager::instance->GetValueIcon(shown)) m_Image->sprite = picture;
}

void Brick::RefreshNumber() {
  const int doublings = std::exchange(m_Count, 0);
  RefreshNumber(m_Number > 0 ? m_Number << doublings : m_Number);
}

void Brick::SetMoving(const TweenRef& tween, std::function<void()> then) {
  m_Tween = true;
  tween->Then([this, then = std::move(then)] {
    m_Tween = false;
    if (then) then();
  });
}

void Brick::MoveTarget() {
  SetMoving(Tween::MoveLocalTo(object, GamePlayManager::GetBrickMapPos(m_Array, m_Index), m_Time));
}

void Brick::ShowCombine() {
  constexpr float kSwells = 1.5f;
  object->MoveToFront();
  SetMoving(Tween::ScaleTo(object, kSwells, m_Time));
}

void Brick::MoveToCombine(int direction) {
  constexpr float kSlot = GameConstant::BrickSize;
  const std::map<int, Vec3> ways{
      {kLeft, {-kSlot, 0}}, {kRight, {kSlot, 0}}, {kAbove, {0, kSlot}}, {kBelow, {0, -kSlot}}};
  const auto way = ways.find(direction);
  if (way == ways.end()) return;
  SetMoving(Tween::MoveLocalTo(object, object->LocalPosition() + way->second, m_Time),
            [this] { m_Destory = true; });
}

void Brick::MoveToDeep(float delay) {
  constexpr int kRows = 7;
  constexpr float kSeconds = 0.5f;
  m_Index += kRows;
  const Vec3 deep = GamePlayManager::GetBrickMapPos(m_Array, m_Index);
  SetMoving(Tween::MoveLocalTo(object, deep, kSeconds)->After(delay), [this] { object->Destroy(); });
}

void Brick::Stretch() {
  const Ref<Object>& face = m_Image->object;
  face->SetLocalScale({0.92f, 1.1f, 1});
  Tween::ScaleTo(face, Vec3{1.08f, 0.9f, 1}, m_Time * 0.3f)->After(m_Time * 0.7f)->Then([face] {
    Tween::ScaleTo(face, 1, 0.12f);
  });
}

void Brick::Pop() {
  const Ref<Object>& face = m_Image->object;
  Tween::StopAll(face);
  face->SetLocalScale(1.18f);
  object->SetLocalScale(1);
  Tween::ScaleTo(face, 1, 0.22f)->With(Ease::kOutBack);
  Tween::StopAll(ring->object);
  ring->color = kWhite;
  ring->object->SetActive(true);
  Tween::FadeTo(ring, 0, 0.3f)->Then([ring = ring] { ring->object->SetActive(false); });
}

Ref<Brick> BricksFactoryManager::CreateBrick(int array, int index, int value) {
  Ref<Object> made = m_brick->Copy(object);
  made->SetLocalScale(1);
  made->SetLocalPosition(
      {float(GameConstant::BrickSize * (array - kColumns / 2)), float(GameConstant::GameOverHeight)});
  Ref<Brick> brick = made->Get<Brick>();
  brick->Init(array, index, value);
  return brick;
}

REGISTER(Brick, m_Image, ring, m_Time);
REGISTER(BricksFactoryManager, m_brick);

}  // namespace merge2048
