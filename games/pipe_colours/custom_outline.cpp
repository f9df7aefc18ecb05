#include "games/pipe_colours/custom_outline.h"

namespace harvask {

namespace {

constexpr int kCorners = 6;  // of the two triangles of a picture

// Paints everything a little aside, in colours of its own.
class Copier : public Painter {
 public:
  Copier(Painter& painter, Vec3 aside, const std::array<Color, kCorners>& colors)
      : painter_(painter), aside_(aside), colors_(colors) {}

  void Quad(const Texture* texture, const Matrix& matrix, const Rect& rect, const Rect& uv, Color) override {
    const Vec2 low = rect.Min(), high = rect.Max(), first = uv.Min(), last = uv.Max();
    const Vertex lowerLeft{matrix * Vec3(low.x, low.y), {}, {first.x, last.y}},
        upperLeft{matrix * Vec3(low.x, high.y), {}, first},
        upperRight{matrix * Vec3(high.x, high.y), {}, {last.x, first.y}},
        lowerRight{matrix * Vec3(high.x, low.y), {}, last};
    constexpr int kInOrder[kCorners]{0, 1, 2, 3, 4, 5};
    Triangles(texture, std::array{lowerLeft, upperLeft, upperRight, upperRight, lowerRight, lowerLeft},
              kInOrder);
  }
  void Triangles(const Texture* texture, std::span<const Vertex> vertices,
                 std::span<const int> indices) override {
    std::vector<Vertex> copies(vertices.begin(), vertices.end());
    for (size_t i = 0; i < copies.size(); ++i) {
      copies[i].position += aside_;
      copies[i].color = colors_[i % kCorners];
    }
    painter_.Triangles(texture, copies, indices);
  }
  void Solid(const Matrix&, std::span<const Vec3>, std::span<const Face>, Color) override {}
  void PushClip(const Matrix& matrix, const Rect& rect) override { painter_.PushClip(matrix, rect); }
  void PushMask(const Sprite& shape, const Matrix& matrix, const Rect& rect, bool inverted) override {
    painter_.PushMask(shape, matrix, rect, inverted);
  }
  void Pop() override { painter_.Pop(); }
  float PixelsPerUnit(const Matrix& matrix) const override { return painter_.PixelsPerUnit(matrix); }
  Matrix SnapToPixels(const Matrix& matrix) const override { return painter_.SnapToPixels(matrix); }
  Rect VisibleWorld() const override { return painter_.VisibleWorld(); }

 private:
  Painter& painter_;
  Vec3 aside_;
  const std::array<Color, kCorners>& colors_;
};

}  // namespace

// The last corner lies beside the first one.
bool CustomOutline::IsLit(int vertex) const {
  const int away = std::abs(vertex - glintVertex) % kCorners;
  return glintEffect && std::min(away, kCorners - away) <= glintWidth;
}

void CustomOutline::Draw(Painter& painter, Color tint) {
  const Matrix& place = object->WorldMatrix();
  for (const Ref<Drawable>& shown : object->GetAll<Drawable>()) {
    if (shown == this || !shown->IsEnabled()) continue;
    const float seen = shown->color.a * tint.a;
    std::array<Color, kCorners> colors;
    for (int i = 0; i < kCorners; ++i) colors[size_t(i)] = (IsLit(i) ? glintColor : tint).WithAlpha(seen);
    for (Vec2 corner : {Vec2{1, 1}, {1, -1}, {-1, 1}, {-1, -1}}) {
      Copier copier(painter, place * Vec3(corner * m_size) - place.origin, colors);
      shown->Draw(copier, kWhite);
    }
  }
}

REGISTER(CustomOutline, m_size, glintEffect, glintVertex, glintWidth, glintColor, color);

}  // namespace harvask
