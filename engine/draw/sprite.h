// Pictures: the assets, and the component that shows one in the world.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/draw/drawable.h"
#include "engine/draw/picture.h"
#include "engine/scene/package.h"

namespace engine {

// Pixels for the graphics card. They go there when they are first painted.
class Texture : public Shared {
 public:
  explicit Texture(Picture picture);
  // An atlas: `read` gives its PNG at the density that fits what is seen, 0.5 or 1. `pixels` is its size
  // at 1.
  Texture(Vec2 pixels, std::function<std::string(float density)> read);
  ~Texture() override;

  // New pixels for a part of a texture that was made from a picture, x and y from its upper left corner:
  // glyphs that come one by one.
  void Change(int x, int y, const Picture& part);

  static int Count();  // of all that exist in this process, for tests

  Vec2 pixels;         // its size
  float enlarged = 1;  // a game that shows its pictures larger than drawn says so here: they stay sharp
  float zoom = 1;      // and a layout that enlarges them further in some windows, here
  struct Native;
  std::unique_ptr<Native> native;
};

// A picture, as a rule a part of an atlas. Its size is in canvas units; 100 of them are one world unit.
class Sprite : public Asset {
 public:
  Ref<Texture> texture;
  Rect uv;    // where it lies in the texture, 0..1 from the upper left corner
  Vec2 size;  // as it was drawn, transparent rims included
  // The part of `size` that the texture holds, from the lower left corner. It may reach out a little: a
  // transparent rim keeps turned and scaled edges smooth.
  Rect trimmed;
  struct Slices {
    float left = 0, top = 0, right = 0, bottom = 0;
    bool Any() const { return left > 0 || top > 0 || right > 0 || bottom > 0; }
  } slices;  // of a nine-part picture
  Vec2 pivot{0.5f, 0.5f};
  Vec2 WorldSize() const { return size / 100; }
  void Destroy() override;  // its pixels go at once, even while others still hold the sprite

  // Where a point of `size` lies in the texture.
  Vec2 UvAt(Vec2 point) const {
    return {uv.x + (point.x - trimmed.x) / trimmed.width * uv.width,
            uv.y + uv.height - (point.y - trimmed.y) / trimmed.height * uv.height};
  }
};

// Paints a sprite so that it fills `rect`, in nine parts if it has slices (`rect` is in canvas units then).
void DrawSprite(Painter& painter, const Sprite& sprite, const Matrix& matrix, const Rect& rect, Color color,
                bool flipX = false, bool flipY = false);

// Shows a sprite in the world at its own size.
class SpriteView : public Drawable {
 public:
  Ref<Sprite> sprite;
  bool flipX = false, flipY = false;
  Vec2 size;  // in world units, stretched (nine-part when the sprite has slices); 0: the sprite's own
  enum class Masking {
    kNone,
    kVisibleInside,
    kVisibleOutside
  } masking = Masking::kNone;  // by the scene's SpriteMasks

  void Draw(Painter& painter, Color tint) override;
  Rect Bounds() const override;
};

// Where it stands, sprites that ask for it are visible, or hidden.
class SpriteMask : public Component {
 public:
  Ref<Sprite> sprite;
  int fromOrder = -32768, toOrder = 32767;  // sorting orders that it works on
};

}  // namespace engine
