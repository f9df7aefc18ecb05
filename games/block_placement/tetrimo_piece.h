// One block, as the board, the waiting pieces and the shop show it.
#pragma once

#include "templates/arcade/arcade.h"

namespace blocks {
using namespace arcade;

// The two colours of a piece: of its blocks' faces, and of the edges below them.
struct PieceColors {
  Color face, lip;
};

// A coloured face on a darker lip, with the mark of the player's skin. As a shadow it is flat and faint.
class TetrimoPiece : public Drawable {
 public:
  Color lip;
  Ref<Sprite> lipPicture, facePicture;
  Ref<Sprite> mark;  // none: that of the skin in use
  bool isShadow = false;

  void SetColors(const PieceColors& colors) { color = colors.face, lip = colors.lip; }
  static void UseMarkOf(const Ref<ShopItem>& skin);

  void Draw(Painter& painter, Color tint) override;
  Rect Bounds() const override;
};

}  // namespace blocks
