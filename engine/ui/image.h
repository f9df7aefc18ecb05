// Pictures on a canvas.
#pragma once

#include "engine/draw/sprite.h"

namespace engine {

// A picture that fills its rectangle; without a sprite a plain coloured one.
class Image : public Drawable {
 public:
  Ref<Sprite> sprite;
  enum class Kind {
    kPlain,
    kSliced,
    kTiled,
    kFilled
  } kind = Kind::kPlain;  // a sprite with slices is sliced anyway
  bool keepsAspect = false;
  bool flipX = false, flipY = false;

  float fill = 1;  // of kFilled: how much of it shows, 0..1
  enum class FillFrom { kLeft, kRight, kBottom, kTop, kRadial } fillFrom = FillFrom::kLeft;
  float fillStart = 90;  // of kRadial: the angle at which it begins
  bool fillClockwise = true;
  Vec2 uvOffset, uvScale{1, 1};  // of kTiled: a moving pattern

  void SetNativeSize();  // the rectangle becomes as large as the picture
  void Draw(Painter& painter, Color tint) override;
  bool IsHit(Vec2 local) const override;  // the rectangle, or the circle for round ones
  float touchMargin = 0;                  // hit so far outside the rectangle too
};

}  // namespace engine
