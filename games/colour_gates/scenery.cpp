#include "games/colour_gates/scenery.h"

namespace zorvane {

namespace {

constexpr float kPicture = 1 / 160.0f;  // world units of a canvas unit

// The same number for the same cell, from 0 to 1.
float Scatter(int column, int row, int salt) {
  uint32_t value = uint32_t(column) * 73856093u ^ uint32_t(row) * 19349663u ^ uint32_t(salt) * 83492791u;
  value = (value ^ value >> 13) * 0x5BD1E995u;
  return float((value ^ value >> 15) & 0xFFFF) / 0xFFFF;
}

}  // namespace

void Sky::Draw(Painter& painter, Color tint) {
  const Rect view = Camera::Main()->VisibleWorld();
  const Matrix place = Matrix::Of(view.Center(), {}, {kPicture, kPicture, kPicture});
  DrawSprite(painter, *sheet.Memory(), place, Rect::Around({}, view.Size() / kPicture), tint);

  constexpr float kCell = 2.2f, kSmallest = 0.05f, kLargest = 0.1f;
  const Vec2 shift = view.Center() * slowness, low = (view.Min() - shift) / kCell,
             high = (view.Max() - shift) / kCell;
  for (int row = int(std::floor(low.y)); float(row) < high.y; ++row) {
    for (int column = int(std::floor(low.x)); float(column) < high.x; ++column) {
      const Vec2 inCell{Scatter(column, row, 1), Scatter(column, row, 2)};
      const Vec2 at = (Vec2{float(column), float(row)} + inCell) * kCell + shift;
      const float size = Mix(kSmallest, kLargest, Scatter(column, row, 3));
      DrawSprite(painter, *star.Memory(), Matrix::Of(at, {}, {1, 1, 1}), Rect::Around({}, {size, size}),
                 starColor);
    }
  }
}

void Wake::OnLateFrame() {
  constexpr float kPush = 1, kStretch = 0.1f, kSettle = 0.16f, kFast = 5, kOpacity = 1;
  const Vec2 velocity = body->Velocity();
  const float speed = velocity.Length();
  if (speed > speed_ + kPush) jumped_ = Time().now;
  speed_ = speed;
  const float part = std::clamp(1 - float(Time().now - jumped_) / kSettle, 0.0f, 1.0f);
  const Vec3 stretched = Vec3(1 - 0.8f * kStretch * part, 1 + kStretch * part, 1) * (kPicture * 100);
  for (const Ref<Object>& picture : ball) picture->SetLocalScale(stretched);
  const float strength = std::min(1.0f, speed / kFast);
  trail->color.a = kOpacity * strength;
  if (speed > 0) trail->object->SetLocalAngle(velocity.AngleDegrees() - 90);
  trail->object->SetLocalScale({kPicture * 100, kPicture * 100 * strength, 1});
}

void Rocks::Draw(Painter& painter, Color tint) {
  const Rect view = Camera::Main()->VisibleWorld();
  const Vec2 along{std::abs(side.y), std::abs(side.x)}, edge = view.Center() + side * view.Size() / 2;
  const Vec2 start = carrier ? carrier->Position().xy() : Vec2();
  const float length = sprite->size.y * kPicture, half = Dot(view.Size(), along) / 2;
  const float turn = (-side).AngleDegrees(), middle = Dot(edge - start, along);
  const Rect rect{0, -sprite->size.y / 2, sprite->size.x, sprite->size.y};
  const int first = int(std::floor((middle - half) / length)),
            last = int(std::ceil((middle + half) / length));
  for (int i = first; i <= last; ++i) {
    const Vec2 place = edge + along * (float(i) * length - middle);
    DrawSprite(painter, *sprite.Memory(), Matrix::Of(place, {0, 0, turn}, {kPicture, kPicture, kPicture}),
               rect, tint);
  }
}

REGISTER(Wake, ball, trail, body);
REGISTER(Rocks, sprite, side, carrier);
REGISTER(Sky, sheet, star, starColor, slowness);

}  // namespace zorvane
