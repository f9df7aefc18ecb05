// Pictures: the assets, and the component that shows one in the world.
#pragma once

#include <memory>
#include <string>

#include "engine/draw/drawable.h"
#include "engine/scene/package.h"

namespace engine {

// Pixels on the graphics card.
class Texture : public Shared {
 public:
  struct Native;
  ~Texture() override;
  Vec2 pixels;  // its size
  std::unique_ptr<Native> native;
};

// A picture, as a rule a part of an atlas. Its size is in canvas units; 100 of them are one world unit.
class Sprite : public Asset {
 public:
  Ref<Texture> texture;
  Rect uv;       // where it lies in the texture, 0..1 from the upper left corner
  Vec2 size;     // as it was drawn, transparent rims included
  Rect trimmed;  // the part of `size` that the texture holds, from the lower left corner
  struct Slices {
    float left = 0, top = 0, right = 0, bottom = 0;
  } slices;  // of a nine-part picture
  Vec2 pivot{0.5f, 0.5f};
  Vec2 WorldSize() const { return size / 100; }
};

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
