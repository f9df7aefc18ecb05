// What surrounds a run. None of it changes how the run goes.
#pragma once

#include "games/colour_gates/framework.h"

namespace zorvane {

// Fills the picture, wherever the camera goes, and lets faint stars pass slowly.
class Sky : public Drawable {
 public:
  Ref<Sprite> sheet, star;
  Color starColor{1, 1, 1, 0.16f};
  float slowness = 0.6f;  // how much of the camera's way the stars go along
  void Draw(Painter& painter, Color tint) override;
  Rect Bounds() const override { return {}; }
  bool IsHit(Vec2) const override { return false; }
};

// Stretches a ball that has just jumped, and lets a light trail after it.
class Wake : public Component {
 public:
  std::vector<Ref<Object>> ball;  // its pictures
  Ref<Drawable> trail;            // points away from where the ball flies
  Ref<Body> body;
  void OnLateFrame() override;

 private:
  float speed_ = 0;  // in the last frame
  double jumped_ = -1000;
};

// Stands along an edge of the picture, and passes as the camera goes.
class Rocks : public Drawable {
 public:
  Ref<Sprite> sprite;  // of the left edge; stacks without a seam
  Vec2 side{-1, 0};
  Ref<Object> carrier;  // moves them; none: they stand still
  void Draw(Painter& painter, Color tint) override;
  Rect Bounds() const override { return {}; }
  bool IsHit(Vec2) const override { return false; }
};

}  // namespace zorvane
