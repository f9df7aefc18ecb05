#include "kits/arcade/blocks/tetrimo_piece.h"

namespace arcade {

namespace {
const PerApp<Ref<Sprite>> markInUse;
}

void TetrimoPiece::SetLook(const BlockLook& look) {
  color = look.face, lip = look.lip;
  symbol = look.symbol, symbolColor = look.symbolColor;
  picture = look.picture;
}

void TetrimoPiece::UseMarkOf(const Ref<ShopItem>& skin) {
  Ref<TetrimoPiece> shown = skin ? skin->picture.As<TetrimoPiece>() : nullptr;
  markInUse = shown ? shown->mark : nullptr;
}

void TetrimoPiece::Draw(Painter& painter, Color tint) {
  constexpr float kShadow = 0.38f, kDarker = 0.35f;  // pale blocks, too, must show on an empty cell
  const Matrix& place = object->WorldMatrix();
  const Rect rect = Bounds();
  if (picture) {
    DrawSprite(painter, *picture, place, rect, isShadow ? tint.WithAlpha(tint.a * kShadow) : tint);
    return;
  }
  if (isShadow) {
    DrawSprite(painter, *lipPicture, place, rect, Mix(tint, lip, kDarker).WithAlpha(tint.a * kShadow));
    if (symbol) DrawSprite(painter, *symbol, place, rect, symbolColor.WithAlpha(tint.a * kShadow));
    return;
  }
  DrawSprite(painter, *lipPicture, place, rect, lip.WithAlpha(tint.a));
  DrawSprite(painter, *facePicture, place, rect, tint);
  const Ref<Sprite>& shownMark = mark ? mark : *markInUse;
  if (shownMark) DrawSprite(painter, *shownMark, place, rect, kWhite.WithAlpha(tint.a));
  if (symbol) DrawSprite(painter, *symbol, place, rect, symbolColor.WithAlpha(tint.a));
}

Rect TetrimoPiece::Bounds() const {
  return object->HasRect() ? object->LocalRect() : Rect::Around({}, lipPicture->WorldSize());
}

REGISTER(TetrimoPiece, lip, lipPicture, facePicture, mark, symbol, symbolColor, picture, isShadow);

}  // namespace arcade
