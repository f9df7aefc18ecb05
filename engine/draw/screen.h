// The window, or the surface that stands for it in a test, and the drawing of a frame.
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/core/math.h"
#include "engine/draw/picture.h"
#include "engine/scene/object.h"

namespace engine {

struct AppOptions;
class Camera;
class Drawable;
class DrawingOrder;

class Screen {
 public:
  explicit Screen(const AppOptions& options);
  ~Screen();

  Vec2 Size() const { return size_; }  // pixels
  float DotsPerInch() const;
  void Resize(Vec2 pixels);
  Vec2 WindowSize() const;  // in the desktop's units, which may be larger than pixels
  void WindowChanged();     // by its user or the desktop: takes the new size, and paints anew
  void ComeForward();       // before other windows, also from the task bar

  bool Draw();        // everything, to the window; false: it needed none, since nothing moves
  Picture Capture();  // what a player sees now
  Picture Capture(const Camera& camera, int width, int height);
  // Everything that takes touches under a point, topmost first.
  struct Hit {
    Ref<Object> object;
    Ref<Drawable> drawable;  // none for a collider
    const Camera* camera;
    bool isUi;
  };
  std::vector<Hit> HitsAt(Vec2 screen) const;
  // The camera that shows an object: that of its canvas, or the main one; the screen's own for overlay
  // canvases, whose world is the screen: a unit is a pixel, 0, 0 its lower left corner.
  const Camera* CameraOf(const Object& object) const;

  const DrawingOrder& Order() const;  // of everything that is seen, as it stands now

 private:
  friend class Camera;
  struct Native;
  Native& ReadyToDraw();  // made at the first drawing: most tests need none
  Vec2 size_;
  std::unique_ptr<DrawingOrder> order_;
  std::unique_ptr<Native> native_;
  Ref<Camera> overlayCamera_;
};

}  // namespace engine
