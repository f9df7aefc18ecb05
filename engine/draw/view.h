// How a camera maps the world to the pixels of a picture. Only engine/draw includes this.
#pragma once

#include <optional>

#include "engine/core/matrix.h"

namespace engine {

class Camera;

struct View {
  Rect pixels;  // its part of the picture, from the upper left corner, y down
  bool isPerspective = false;
  Matrix place;     // of the camera, without scale
  Matrix toCamera;  // from the world
  Vec2 center;      // in pixels
  float scale = 1;  // pixels per unit; of a perspective: at distance 1
  float nearDistance = 0, farDistance = 0;
  Color background;
  Vec2 x, y, z, origin;  // of a flat view: where the world's axes lead on the screen

  Vec2 Project(Vec3 world) const {
    if (!isPerspective) return origin + x * world.x + y * world.y + z * world.z;
    Vec3 seen = toCamera * world;
    float factor = scale / std::max(seen.z, nearDistance);
    return {center.x + seen.x * factor, center.y - seen.y * factor};
  }
  struct Ray {
    Vec3 from, direction;
  };
  Ray RayAt(Vec2 pixel) const;
  // Where the ray through a pixel meets the plane of a thing, in its own units; none when it is seen from its
  // edge or has no size.
  std::optional<Vec2> LocalAt(Vec2 pixel, const Matrix& matrix) const;
};

// The view of a camera on a picture of that size; its viewport is a part of it, unless it fills it.
View ViewOf(const Camera& camera, Vec2 pixels, bool fills = false);

}  // namespace engine
