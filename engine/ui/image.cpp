#include "engine/ui/image.h"

namespace engine {

namespace {

// The part of a rectangle that a hand sweeps over, as a fan around its middle.
std::vector<Vec2> SweptPart(const Rect& rect, float start, float fill, bool clockwise) {
  Vec2 middle = rect.Center(), half = rect.Size() / 2;
  auto onEdge = [&](float degrees) {
    Vec2 way = Vec2{1, 0}.Rotated(degrees);
    float reach = std::min(std::abs(way.x) > 1e-6f ? half.x / std::abs(way.x) : 1e9f,
                           std::abs(way.y) > 1e-6f ? half.y / std::abs(way.y) : 1e9f);
    return middle + way * reach;
  };
  float sweep = 360 * std::clamp(fill, 0.0f, 1.0f), side = clockwise ? -1.0f : 1.0f;
  std::vector<std::pair<float, Vec2>> corners;  // with how far the hand goes to reach them
  for (Vec2 corner :
       {rect.Min(), Vec2{rect.x, rect.y + rect.height}, rect.Max(), Vec2{rect.x + rect.width, rect.y}}) {
    corners.push_back({Wrap(side * ((corner - middle).AngleDegrees() - start), 360), corner});
  }
  std::sort(corners.begin(), corners.end(), [](auto& a, auto& b) { return a.first < b.first; });
  std::vector<Vec2> points{middle, onEdge(start)};
  for (auto& [turn, corner] : corners) {
    if (turn > 0 && turn < sweep) points.push_back(corner);
  }
  points.push_back(onEdge(start + side * sweep));
  return points;
}

}  // namespace

void Image::SetNativeSize() {
  if (sprite) object->SetSize(sprite->size);
}

bool Image::IsHit(Vec2 local) const {
  Rect r = object->LocalRect();
  return Rect{r.x - touchMargin, r.y - touchMargin, r.width + 2 * touchMargin, r.height + 2 * touchMargin}
      .Contains(local);
}

void Image::Draw(Painter& painter, Color tint) {
  const Matrix& matrix = object->WorldMatrix();
  Rect rect = object->LocalRect();
  if (!sprite) return painter.Quad(nullptr, matrix, rect, {0, 0, 1, 1}, tint);
  if (keepsAspect && sprite->size.x > 0 && sprite->size.y > 0) {
    float scale = std::min(rect.width / sprite->size.x, rect.height / sprite->size.y);
    rect = Rect::Around(rect.Center(), sprite->size * scale);
  }
  if (kind == Kind::kTiled) {
    painter.PushClip(matrix, rect);
    Vec2 tile = sprite->size * uvScale;
    Vec2 from{Wrap(uvOffset.x, 1) * tile.x, Wrap(uvOffset.y, 1) * tile.y};
    for (float y = rect.y - from.y; y < rect.y + rect.height; y += tile.y) {
      for (float x = rect.x - from.x; x < rect.x + rect.width; x += tile.x) {
        DrawSprite(painter, *sprite, matrix, {x, y, tile.x, tile.y}, tint, flipX, flipY);
      }
    }
    return painter.Pop();
  }
  if (kind != Kind::kFilled || fill >= 1)
    return DrawSprite(painter, *sprite, matrix, rect, tint, flipX, flipY);
  if (fill <= 0) return;
  if (fillFrom != FillFrom::kRadial) {
    // A nine-part bar keeps its round ends; below their width, and for other pictures, a window moves over
    // it.
    bool isAcross = fillFrom == FillFrom::kLeft || fillFrom == FillFrom::kRight;
    const Sprite::Slices& slices = sprite->slices;
    Rect part = rect, drawn = rect;
    float ends = isAcross ? slices.left + slices.right : slices.top + slices.bottom;
    float& length = isAcross ? part.width : part.height;
    float full = length;
    length *= fill;
    if (ends > 0) (isAcross ? drawn.width : drawn.height) = std::max(length, ends);
    if (fillFrom == FillFrom::kRight) part.x += full - length, drawn.x = rect.x + rect.width - drawn.width;
    if (fillFrom == FillFrom::kTop) part.y += full - length, drawn.y = rect.y + rect.height - drawn.height;
    painter.PushClip(matrix, part);
    DrawSprite(painter, *sprite, matrix, drawn, tint, flipX, flipY);
    return painter.Pop();
  }
  std::vector<Vertex> vertices;
  std::vector<int> indices;
  for (Vec2 point : SweptPart(rect, fillStart, fill, fillClockwise)) {
    Vec2 inSprite = (point - rect.Min()) / rect.Size() * sprite->size;
    Vec2 low = sprite->trimmed.Min(), high = sprite->trimmed.Max();
    inSprite = {std::clamp(inSprite.x, low.x, high.x), std::clamp(inSprite.y, low.y, high.y)};
    Vec2 place = rect.Min() + inSprite / sprite->size * rect.Size();
    vertices.push_back({matrix * Vec3(place), tint, sprite->UvAt(inSprite)});
  }
  for (int i = 2; i < int(vertices.size()); ++i) indices.insert(indices.end(), {0, i - 1, i});
  painter.Triangles(sprite->texture.Get(), vertices, indices);
}

REGISTER_ENUM(Image::Kind, kPlain, kSliced, kTiled, kFilled);
REGISTER_ENUM(Image::FillFrom, kLeft, kRight, kBottom, kTop, kRadial);
REGISTER(Image, sprite, color, kind, keepsAspect, flipX, flipY, fill, fillFrom, fillStart, fillClockwise,
         uvOffset, uvScale, touchMargin, takesTouches, sortingLayer, sortingOrder, SetNativeSize);

}  // namespace engine
