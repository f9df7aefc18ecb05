// Lines, trails, discs and rings: shapes that need no picture. Their edges are smooth at any size.
#pragma once

#include <vector>

#include "engine/core/curve.h"
#include "engine/draw/drawable.h"

namespace engine {

// A line through any number of points, with round joints and ends.
class Line : public Drawable {
 public:
  std::vector<Vec2> points;
  float width = 0.1f;                 // in its own units, as all lengths here
  Gradient colors;                    // from its first to its last point, times `color`; empty: just that
  Curve widths = Curve::Constant(1);  // likewise, times `width`
  bool isClosed = false;
  bool hasRoundEnds = true;
  bool inWorld = false;  // its points are places in the world, wherever the object stands

  float Length() const;
  void Draw(Painter& painter, Color tint) override;
  bool IsHit(Vec2 local) const override;
  Rect Bounds() const override;
};

// What a moving thing leaves behind it.
class Trail : public Drawable {
 public:
  float seconds = 0.5f;                                    // how long each piece of it is seen
  float width = 0.3f;                                      // world units
  Curve widths = Curve({{0, 1, -1, -1}, {1, 0, -1, -1}});  // from the thing to the trail's end, times `width`
  Gradient colors;                                         // likewise, times `color`; empty: fades away
  float step = 0.05f;                                      // the shortest piece
  bool isEmitting = true;

  void Clear();
  void Draw(Painter& painter, Color tint) override;
  bool IsHit(Vec2) const override { return false; }
  void OnEnable() override { Clear(); }
  void OnLateFrame() override;

 private:
  struct Point {
    Vec3 at;
    double time;
  };
  std::vector<Point> points_;  // the oldest first
};

// A disc, a ring or a part of one.
class Disc : public Drawable {
 public:
  float radius = 0.5f;
  float hole = 0;                // its radius
  float from = 90, sweep = 360;  // degrees, counter-clockwise

  void Draw(Painter& painter, Color tint) override;
  bool IsHit(Vec2 local) const override;
  Rect Bounds() const override;
};

}  // namespace engine
