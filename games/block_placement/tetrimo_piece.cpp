#include "games/block_placement/tetrimo_piece.h"

#include "games/block_placement/rules.h"

namespace blocks {

namespace {
const PerApp<Ref<Sprite>> markInUse;
}

void TetrimoPiece::UseMarkOf(const Ref<ShopItem>& skin) {
  Ref<TetrimoPiece> shown = skin ? skin->picture.As<TetrimoPiece>() : nullptr;
  markInUse = shown ? shown->mark : nullptr;
}

void TetrimoPiece::Draw(Painter& painter, Color tint) {
  constexpr float kShadow = 0.38f;
  const Matrix& place = object->WorldMatrix();
  const Rect rect = Bounds();
  if (isShadow) {
    DrawSprite(painter, *lipPicture, place, rect, tint.WithAlpha(tint.a * kShadow));
    return;
  }
  DrawSprite(painter, *lipPicture, place, rect, lip.WithAlpha(tint.a));
  DrawSprite(painter, *facePicture, place, rect, tint);
  const Ref<Sprite>& shownMark = mark ? mark : *markInUse;
  if (shownMark) DrawSprite(painter, *shownMark, place, rect, kWhite.WithAlpha(tint.a));
}

Rect TetrimoPiece::Bounds() const {
  return object->HasRect() ? object->LocalRect() : Rect::Around({}, {kCellSize, kCellSize});
}

REGISTER(TetrimoPiece, lip, lipPicture, facePicture, mark, isShadow);

}  // namespace blocks
