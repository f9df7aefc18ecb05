#include "games/hexagon_tower/hexagon_player.h"

#include "games/hexagon_tower/tower.h"

namespace hexagon {

void HexagonPlayer::Begin(Vec3 position) {
  const size_t colors = size_t(Dice().Below(int(std::min(imageColors.size(), borderColors.size()))));
  image->color = imageColors.at(colors);
  border->color = borderColors.at(colors);
  Hold();
  object->SetPosition(position);
  object->SetAngle(0);
  object->SetLocalScale(1);
  object->SetActive(true);
  Drop();
}

void HexagonPlayer::Appear(Vec3 position) {
  Hold();
  object->SetPosition(position);
  object->SetAngle(0);
  object->SetLocalScale(0);
  object->SetActive(true);
}

void HexagonPlayer::Hold() {
  Ref<Body> body = Get<Body>();
  body->kind = Body::Kind::kKinematic;
  body->SetVelocity({});
  body->SetAngularVelocity(0);
}

void HexagonPlayer::Drop() { Get<Body>()->kind = Body::Kind::kDynamic; }

void HexagonPlayer::Hide() {
  Hold();
  object->SetActive(false);
}

void HexagonPlayer::Burst() {
  constexpr int kBits = 24;
  Ref<Particles> bits = burst->CopyAt(object->Position())->Get<Particles>();
  bits->color = image->color;
  bits->Emit(kBits);
  Hide();
}

void HexagonPlayer::OnContactBegin(const Contact& contact) {
  if (IsHeard(contact)) Tower::instance->PlayCollisSound();
}

// --- The camera ---

void TowerCamera::ReturnToTop() { object->SetPosition({0, 0, -10}); }

bool TowerCamera::HasLost(const Ref<Object>& thing) const {
  constexpr float kSize = 1;
  return thing->Position().y + kSize < object->Position().y - Get<Camera>()->HalfHeight();
}

void TowerCamera::OnLateFrame() {
  if (!player->object->IsActive()) return;
  const Vec3 place = player->object->Position();
  const float way = place.y - below - object->Position().y;
  if (way < 0 && std::abs(place.x) < towerReach) object->Move({0, way * std::min(1.0f, pace * Time().step)});
}

REGISTER(HexagonPlayer, image, border, imageColors, borderColors, burst);
REGISTER(TowerCamera, player, below, towerReach, pace);

}  // namespace hexagon
