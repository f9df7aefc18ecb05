#include "games/colour_gates/shapes.h"

#include "games/colour_gates/parts.h"

namespace zorvane {

namespace {

// Half a circle, from its lowest point counter-clockwise when unturned.
void AppendEnd(std::vector<Vec2>& points, Vec2 middle, float radius, float degrees) {
  constexpr int kCorners = 4;
  const float outside = radius / std::cos(kPi / 2 / kCorners);  // so that the sides touch the circle
  for (int i = 0; i < kCorners; ++i) {
    const float turn = degrees - 90 + 180 * (float(i) + 0.5f) / kCorners;
    points.push_back(middle + Vec2{outside, 0}.Rotated(turn));
  }
}

}  // namespace

void QuarterRing::OnValuesChanged() {
  constexpr float kGap = 0.05f;  // between the ends of two neighbours
  constexpr int kSides = 6;
  const float half = thickness / 2, inset = Degrees((half + kGap / 2) / radius), sweep = 90 - 2 * inset;
  points.clear();
  for (int i = 0; i <= kSides; ++i)
    points.push_back(Vec2{radius + half, 0}.Rotated(inset + sweep * float(i) / kSides));
  AppendEnd(points, Vec2{radius, 0}.Rotated(90 - inset), half, 180 - inset);
  for (int i = kSides; i >= 0; --i)
    points.push_back(Vec2{radius - half, 0}.Rotated(inset + sweep * float(i) / kSides));
  AppendEnd(points, Vec2{radius, 0}.Rotated(inset), half, inset - 90);
}

void RoundBar::OnValuesChanged() {
  const float half = thickness / 2, end = length / 2 - half;
  points.clear();
  AppendEnd(points, {end, 0}, half, 0);
  AppendEnd(points, {-end, 0}, half, 180);
}

void ColorOrder::OnCreate() {
  size_t next = 0;
  for (const Ref<Block>& block : object->GetAllBelow<Block>())
    block->colorIndex = colors[next++ % colors.size()];
}

REGISTER(QuarterRing, radius, thickness);
REGISTER(RoundBar, length, thickness);
REGISTER(ColorOrder, colors);

}  // namespace zorvane
