// Base of everything that can be seen.
#pragma once

#include "engine/draw/painter.h"
#include "engine/scene/component.h"

namespace engine {

// World things, text, lines and canvases share one order: by sorting layer, then order, then depth (far
// first), then place in the tree. On a canvas, elements follow the tree, and the whole canvas takes one place
// in that order.
class Drawable : public Component {
 public:
  Color color = kWhite;
  int sortingLayer = 0;
  int sortingOrder = 0;
  bool takesTouches = true;  // on a canvas: whether a touch can hit it

  virtual void Draw(Painter& painter, Color tint) = 0;  // tint: this colour with the opacity of its groups
  virtual void DrawAfterChildren(Painter&) {}           // masks end here
  // Whether a point (in the object's own units) hits it; its rectangle unless told otherwise.
  virtual bool IsHit(Vec2 local) const;
  // What it covers, in its own units.
  virtual Rect Bounds() const;
};

}  // namespace engine
