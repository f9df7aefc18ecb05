#include "games/shoot_merge/aim.h"

#include "games/shoot_merge/run.h"
#include "games/shoot_merge/skins.h"

namespace merge2048 {

namespace {

constexpr float kHeight = -470;  // in the frame that the preview stands in

float ColumnX(int column) { return float(GameConstant::BrickSize * (column - kColumns / 2)); }

}  // namespace

void Next::OnCreate() {
  object->SetLocalPosition({0, kHeight});
  m_Image->takesTouches = false;
}

void Next::Init(int index, int value) {
  m_Index = index;
  m_Value = value;
  NextRefresh();
  object->SetLocalPosition({ColumnX(index), kHeight});
  object->SetActive(true);
}

void Next::NextRefresh() {
  if (Ref<Sprite> picture = ConfigeManager::instance->GetValueIcon(m_Value)) m_Image->sprite = picture;
  m_Image->object->SetSize({kPictureSize, kPictureSize});
}

void Aim::Show(int column, int row, int value) {
  const Vec3 place = light->LocalPosition();
  light->SetLocalPosition({ColumnX(column), place.y});
  light->SetActive(true);
  const float board = ghost->object->Parent()->LocalPosition().y;
  lane->SetSize({lane->Size().x, (board - lane->LocalPosition().y) / lane->LocalScale().y});
  ghost->object->SetLocalPosition(GamePlayManager::GetBrickMapPos(column, row));
  if (Ref<Sprite> picture = ConfigeManager::instance->GetValueIcon(value)) ghost->sprite = picture;
  ghost->color = ghost->color.WithAlpha(paleness);
  ghost->object->SetActive(true);
}

void Aim::Hide() {
  light->SetActive(false);
  ghost->object->SetActive(false);
}

void BottomLine::OnFrame() {
  constexpr double kBlinks = 2;  // a second
  const Ref<GamePlayManager> game = GamePlayManager::instance;
  const float room = game->RoomBelow();
  const bool isNear = game->IsPlaying() && room < GameConstant::BrickSize;
  const bool isLit = room <= 0 || (isNear && std::fmod(Time().now * kBlinks, 1.0) < 0.5);
  Get<Image>()->color = isLit ? danger : calm_;
}

REGISTER(Next, m_Image);
REGISTER(Aim, light, lane, ghost, paleness);
REGISTER(BottomLine, danger);

}  // namespace merge2048
