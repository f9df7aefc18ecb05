#include "engine/draw/sprite.h"

#include "engine/scene/data.h"

namespace engine {

// --- Drawables ---

bool Drawable::IsHit(Vec2 local) const {
  Rect covered = Bounds();
  return covered.width > 0 && covered.height > 0 && covered.Contains(local);
}
Rect Drawable::Bounds() const { return object->HasRect() ? object->LocalRect() : Rect(); }

void Sprite::Destroy() {
  texture = nullptr;
  Asset::Destroy();
}

// --- Sprites from packages ---

namespace {

Ref<Asset> LoadSprite(Package& package, const Data& entry) {
  size_t number = entry.at("atlas").get<size_t>();
  Vec2 whole, size;
  Rect place, trimmed;
  ReadValue(whole, package.Atlas(number).at("size"));
  ReadValue(size, entry.at("size"));
  ReadValue(place, entry.at("place"));
  trimmed = {0, 0, size.x, size.y};
  if (entry.contains("trimmed")) ReadValue(trimmed, entry["trimmed"]);

  auto sprite = New<Sprite>();
  Ref<Package> source(&package);
  Ref<Shared>& atlas = package.SharedPart(Join("atlas ", number));
  if (!atlas) {
    atlas = New<Texture>(whole, [source, number](float density) {
      return source->ReadFile(Join("atlas-", number, "@", density, ".png"));
    });
  }
  sprite->texture = atlas.As<Texture>();
  sprite->size = size;
  sprite->uv = {place.x / whole.x, place.y / whole.y, place.width / whole.x, place.height / whole.y};
  sprite->trimmed = trimmed;
  if (entry.contains("slices")) {
    std::array<float, 4> slices;
    ReadValue(slices, entry["slices"]);
    sprite->slices = {slices[0], slices[1], slices[2], slices[3]};
  }
  if (entry.contains("pivot")) ReadValue(sprite->pivot, entry["pivot"]);
  return sprite;
}

[[maybe_unused]] const bool isKnown = (AddAssetLoader("sprite", LoadSprite), true);

}  // namespace

// --- Painting ---

void DrawSprite(Painter& painter, const Sprite& sprite, const Matrix& matrix, const Rect& rect, Color color,
                bool flipX, bool flipY) {
  if (!sprite.texture || sprite.size.x <= 0 || sprite.size.y <= 0) return;
  const Sprite::Slices& slices = sprite.slices;
  const Rect& held = sprite.trimmed;
  // Where the picture's own lines go: its edges, and between them those of the slices, which keep their size.
  struct Line {
    float from, to;
  };
  auto lines = [](Line(&out)[4], float low, float high, float size, float near, float far, float start,
                  float length) {
    if (near + far <= 0) {
      float factor = length / size;
      out[0] = {low, start + low * factor};
      out[1] = {high, start + high * factor};
      return 2;
    }
    float factor = std::min(1.0f, length / (near + far));
    out[0] = {low, start + low * factor};
    out[1] = {near, start + near * factor};
    out[2] = {size - far, start + length - far * factor};
    out[3] = {high, start + length + (high - size) * factor};
    return 4;
  };
  Line across[4], up[4];
  int columns = lines(across, held.x, held.x + held.width, sprite.size.x, slices.left, slices.right, rect.x,
                      rect.width);
  int rows =
      lines(up, held.y, held.y + held.height, sprite.size.y, slices.bottom, slices.top, rect.y, rect.height);
  for (int row = 0; row + 1 < rows; ++row) {
    for (int column = 0; column + 1 < columns; ++column) {
      Line left = across[column], right = across[column + 1], bottom = up[row], top = up[row + 1];
      Rect part{left.to, bottom.to, right.to - left.to, top.to - bottom.to};
      if (part.width <= 0 || part.height <= 0) continue;
      Vec2 low = sprite.UvAt({left.from, bottom.from}), high = sprite.UvAt({right.from, top.from});
      if (flipX) part.x = 2 * rect.x + rect.width - part.x, part.width = -part.width;
      if (flipY) part.y = 2 * rect.y + rect.height - part.y, part.height = -part.height;
      painter.Quad(sprite.texture.Get(), matrix, part, {low.x, high.y, high.x - low.x, low.y - high.y},
                   color);
    }
  }
}

void SpriteView::Draw(Painter& painter, Color tint) {
  constexpr float kUnit = 0.01f;
  const Sprite* shown = sprite.Get();
  if (!shown) return;
  const Matrix& world = object->WorldMatrix();
  if (size == Vec2() && !flipX && !flipY && !shown->slices.Any()) {
    const Rect& held = shown->trimmed;
    Vec2 corner = (held.Min() - shown->size * shown->pivot) * kUnit, covered = held.Size() * kUnit;
    painter.Quad(shown->texture.Get(), world, {corner.x, corner.y, covered.x, covered.y}, shown->uv, tint);
    return;
  }
  Rect covered = Bounds();
  Matrix canvas{world.x * kUnit, world.y * kUnit, world.z * kUnit, world.origin};
  DrawSprite(painter, *shown, canvas,
             {covered.x / kUnit, covered.y / kUnit, covered.width / kUnit, covered.height / kUnit}, tint,
             flipX, flipY);
}

Rect SpriteView::Bounds() const {
  if (!sprite) return {};
  Vec2 covered = size == Vec2() ? sprite->WorldSize() : size;
  Vec2 corner = -(covered * sprite->pivot);
  return {corner.x, corner.y, covered.x, covered.y};
}

REGISTER(Drawable, color, sortingLayer, sortingOrder, takesTouches);
REGISTER_ENUM(SpriteView::Masking, kNone, kVisibleInside, kVisibleOutside);
REGISTER(SpriteView, sprite, flipX, flipY, size, masking);
REGISTER(SpriteMask, sprite, fromOrder, toOrder);

}  // namespace engine
