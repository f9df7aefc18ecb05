// Canvases and what they share: screen elements are objects with a rectangle below a canvas.
#pragma once

#include "engine/draw/camera.h"
#include "engine/draw/sprite.h"

namespace engine {

// What may lie over what on the screen, from the bottom up: engine/README.md says what belongs where. Within
// a layer the canvases' sortingOrder counts, then the order of the tree.
enum class Layer { kGame, kBanner, kDialog, kFlight, kToast, kHubWindow, kFader, kAd, kMessage };

// The sheet that screen elements stand on. Its rectangle covers what its camera sees; without a camera it
// lies over everything that cameras show, on a layer of its own. One canvas below another only has its own
// place in the drawing order.
class Canvas : public Component {
 public:
  Ref<Camera> camera;          // none: an overlay, drawn after all cameras
  Vec2 reference{1080, 1920};  // the size that the screen was designed for, in canvas units
  enum class Fit {
    kExpand,  // all of the reference is seen, more where the screen is wider or taller
    kWidth,   // its width fills the screen
    kHeight,
    kMix,        // between width and height by `match`
    kPixels,     // one unit is one pixel
    kLetterbox,  // exactly the reference, centred; the rest of the screen stays empty
  } fit = Fit::kExpand;
  float match = 0;  // 0: width, 1: height
  // World units of a canvas unit on a camera's canvas: the camera's view is set to fit. 0: the camera keeps
  // its view and the canvas is scaled to it.
  float worldUnit = 0.01f;
  float distance = 0;          // in front of the camera's depth 0
  Layer layer = Layer::kGame;  // one below another canvas lies at least as high as that one
  int sortingOrder = 100;      // on a camera's canvas: above the things of the world, unless told otherwise
  bool overridesSorting = false;  // on a canvas below another
  bool takesTouches = true;       // false: nothing on it can be hit

  bool IsRoot() const;                                    // not below another canvas
  float PixelsPerUnit() const { return pixelsPerUnit_; }  // as laid out last
  void Fill();  // fits it to the screen; the stage does so every frame

  void OnEnable() override;
  void OnDisable() override;

 private:
  float pixelsPerUnit_ = 1;
};

// Fits all active canvases to the screen, then arranges the rows, columns and grids on them.
void LayOutCanvases();

// Fades, and switches off, all screen elements below it.
class Group : public Component {
 public:
  float alpha = 1;
  bool isInteractable = true;  // false: buttons below do not react, and look as before
  bool takesTouches = true;    // false: touches pass through
  bool ignoresParents = false;
  // Of all groups above an object.
  static float AlphaOf(const Object& object);
  static bool IsInteractable(const Object& object);
};

// Shows what is below it only inside its rectangle, or inside the shape of its picture.
class Mask : public Drawable {
 public:
  Ref<Sprite> shape;      // none: the rectangle
  bool inverted = false;  // only outside of it: a spotlight in a dark sheet
  void Draw(Painter& painter, Color tint) override;
  void DrawAfterChildren(Painter& painter) override;
};

}  // namespace engine
