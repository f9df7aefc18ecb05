// Cameras decide what part of the world is seen, and where on the screen.
#pragma once

#include "engine/draw/picture.h"
#include "engine/scene/component.h"

namespace engine {

class Camera : public Component {
 public:
  float halfHeight = 9.6f;  // world units from the middle to the upper edge
  int depth = 0;            // cameras draw in ascending order, each over the last
  Color background = Color::Hex(0xEEF1F8);
  bool clears = true;            // false: draws over what is there
  uint32_t layers = 0xFFFFFFFF;  // of objects, a bit each
  Rect viewport{0, 0, 1, 1};     // its part of the screen
  // The narrowest view, in world units: on a tall screen the camera shows more above and below instead of
  // cutting the sides. 0: only the height counts.
  float minHalfWidth = 0;
  bool isPerspective = false;  // then it looks along +z from its place
  float fieldOfView = 60, nearDistance = 0.3f;
  float farDistance = 0;  // of a perspective: solid things fade into the background up to here; 0: never

  // The first active camera tagged "MainCamera", else the first active one, else none.
  static Ref<Camera> Main();

  float Aspect() const;      // width / height
  float HalfHeight() const;  // what is really seen
  Rect VisibleWorld() const;
  Vec2 ToScreen(Vec3 world) const;               // pixels from the lower left corner
  Vec3 ToWorld(Vec2 screen, float z = 0) const;  // on the plane at that depth
  Vec2 ToViewport(Vec3 world) const;             // 0..1
  Vec3 FromViewport(Vec2 part, float z = 0) const;

  // What it sees now, as a picture.
  Picture Capture(int width, int height) const;
};

}  // namespace engine
