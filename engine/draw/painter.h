// What drawable components paint with. Positions are in the world; the painter puts them on the screen
// through the camera that is drawing, and sends as few batches to the graphics library as the order allows.
#pragma once

#include <array>
#include <span>

#include "engine/core/math.h"
#include "engine/core/matrix.h"
#include "engine/core/ref.h"

namespace engine {

class Sprite;
class Texture;

struct Vertex {
  Vec3 position;
  Color color;
  Vec2 uv;  // 0..1 of the texture, from its upper left corner
};

// A triangle of a solid thing, seen from the side on which its points run counter-clockwise.
struct Face {
  int a = 0, b = 0, c = 0;
  Color color;
};

class Painter {
 public:
  virtual ~Painter() = default;
  // A rectangle in the space of `matrix`. No texture: plain colour. A negative width or height of `uv`
  // mirrors the picture.
  virtual void Quad(const Texture* texture, const Matrix& matrix, const Rect& rect, const Rect& uv,
                    Color color) = 0;
  virtual void Triangles(const Texture* texture, std::span<const Vertex> vertices,
                         std::span<const int> indices) = 0;
  // Solid things are shaded by the light, and wait for each other until something flat is painted: then their
  // faces come out, far ones first.
  virtual void Solid(const Matrix& matrix, std::span<const Vec3> points, std::span<const Face> faces,
                     Color color) = 0;

  // Masks nest. What is painted until the pop shows only inside the shape (or only outside of it).
  virtual void PushClip(const Matrix& matrix, const Rect& rect) = 0;
  virtual void PushMask(const Sprite& shape, const Matrix& matrix, const Rect& rect, bool inverted) = 0;
  virtual void Pop() = 0;

  // Screen pixels that one unit of this matrix covers: for text and lines that must be sharp.
  virtual float PixelsPerUnit(const Matrix& matrix) const = 0;
  // The nearest place at which a unit square's pixels meet the screen's: for text.
  virtual Matrix SnapToPixels(const Matrix& matrix) const = 0;
  virtual Rect VisibleWorld() const = 0;  // what the camera sees, at depth 0
};

}  // namespace engine
