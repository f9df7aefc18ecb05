// One block, as the board, the waiting pieces and the shop show it.
#pragma once

#include "kits/arcade/skin_shop.h"

namespace arcade {

// Its face, the edge below it, and what stands on the face: a number, a shape, or nothing. Or a picture of
// all that, which the face's colour tints.
struct BlockLook {
  Color face{}, lip{};
  Ref<Sprite> symbol{};
  Color symbolColor{};
  Ref<Sprite> picture{};
};

// A coloured face on a darker lip, with the mark of the player's skin. As a shadow it is flat and faint.
class TetrimoPiece : public Drawable {
 public:
  Color lip;
  Ref<Sprite> lipPicture, facePicture;
  Ref<Sprite> mark;  // none: that of the skin in use
  Ref<Sprite> symbol;
  Color symbolColor;
  Ref<Sprite> picture;
  bool isShadow = false;

  void SetLook(const BlockLook& look);
  static void UseMarkOf(const Ref<ShopItem>& skin);

  void Draw(Painter& painter, Color tint) override;
  Rect Bounds() const override;
};

}  // namespace arcade
