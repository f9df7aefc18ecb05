// Pieces go, and take others with them.
#include "games/match3/board/rules.h"

namespace duvovorarevuvuvi {

void Item::Destroy(bool forced) {
  if (IsCollectible() && !forced) return;
  if (std::exchange(destroying, true)) return;
  if (node->cage != CAGE_TYPE::NONE) {
    node->CageExplode();
    board->KeepFreed(*this);
  } else {
    board->Shrink(*this);
  }
}

void Item::OnStartDestroy() {
  node->WaffleExplode();
  board->CollectItem(*this);
  board->DestroyNeighborItems(*this);
  switch (effect) {
    case BREAKER_EFFECT::NORMAL:
      return Explode(ExplosionOfKind());
    case BREAKER_EFFECT::BIG_ROW_BREAKER:
      return Explode(Explosion::kBigRow);
    case BREAKER_EFFECT::BIG_COLUMN_BREAKER:
      return Explode(Explosion::kBigColumn);
    case BREAKER_EFFECT::CROSS:
      return Explode(Explosion::kCross);
    case BREAKER_EFFECT::CROSS_X_BREAKER:
      Explode(Explosion::kCross);
      return Explode(Explosion::kX);
    case BREAKER_EFFECT::BOMB_X_BREAKER:
      Explode(Explosion::kBomb);
      return Explode(Explosion::kX);
    case BREAKER_EFFECT::NONE:
      return;
  }
}

Explosion Item::ExplosionOfKind() const {
  if (IsCookie()) return Explosion::kCookie;
  if (IsGingerbread()) return Explosion::kGingerbread;
  if (IsMarshmallow()) return Explosion::kMarshmallow;
  if (IsChocolate()) return Explosion::kChocolate;
  if (IsRockCandy()) return Explosion::kRockCandy;
  if (IsCollectible()) return Explosion::kCollectible;
  if (IsBombBreaker(type)) return Explosion::kBomb;
  if (IsXBreaker(type)) return Explosion::kX;
  if (IsRainbow()) return Explosion::kRainbow;
  return IsRowBreaker(type) ? Explosion::kRow : Explosion::kColumn;
}

void Item::Explode(Explosion explosion) {
  Field& field = *board;
  const int i = node->i, j = node->j;
  field.OnExplode(*this, explosion);
  switch (explosion) {
    case Explosion::kBomb:
      return field.Blast(field.ItemAround(*node));
    case Explosion::kX:
      return field.Blast(field.XCrossItems(*node));
    case Explosion::kColumn:
      return field.Blast(field.ColumnItems(j));
    case Explosion::kRow:
      return field.Blast(field.RowItems(i));
    case Explosion::kCross:
      field.Blast(field.ColumnItems(j));
      return field.Blast(field.RowItems(i));
    case Explosion::kBigColumn:
      for (int aside : {-1, 0, 1}) field.Blast(field.ColumnItems(j + aside));
      return;
    case Explosion::kBigRow:
      for (int aside : {-1, 0, 1}) field.Blast(field.RowItems(i + aside));
      return;
    default:
      return;  // it takes nobody with it
  }
}

void Item::OnCompleteDestroy() {
  const bool isLast = board->state == GAME_STATE::PRE_WIN_AUTO_PLAYING;
  board->score += board->dropTime * (isLast ? board->finishedScoreItem : board->scoreItem);
  board->OnScored();
  node->item = nullptr;
  if (next != ITEM_TYPE::NONE) {
    board->OnEarned(*this);
    node->GenerateItem(next);
  } else if (IsChocolate() && type != ITEM_TYPE::CHOCOLATE_1_LAYER) {
    node->GenerateItem(ITEM_TYPE(int(type) - 1));
  }
  MarkDestroyed();
}

void Field::Blast(const Pieces& area) {
  for (Item* item : area) Hit(*item);
}

void Field::Hit(Item& item) {
  const bool isFree = !item.destroying && item.node->cage == CAGE_TYPE::NONE;
  if (item.IsRainbow() && isFree) DestroyItemsSameColor(level->RandomColor(*dice));
  item.Destroy(false);
}

void Field::DestroyItemsSameColor(int color) {
  Items items;
  for (Item* item : GetListItems()) {
    if (item->color == color) items.push_back(item);
  }
  DestroySameColorList(std::move(items));
}

void Field::ChangeItemsType(int color, ITEM_TYPE changeToType) {
  Items items;
  for (Item* item : GetListItems()) {
    if (item->color != color || !item->IsCookie()) continue;
    if (IsBombBreaker(changeToType)) item->ChangeToBombBreaker();
    else if (IsXBreaker(changeToType)) item->ChangeToXBreaker();
    else item->ChangeToColRowBreaker();
    items.push_back(item);
  }
  DestroyChangingList(std::move(items));
}

}  // namespace duvovorarevuvuvi
