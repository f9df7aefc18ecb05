// Pieces go, and take others with them.
#include "games/match3/board/rules.h"

namespace duvovorarevuvuvi {

void Item::Destroy(bool forced) {
  if (IsCollectible() && !forced) return;
  if (std::exchange(destroying, true)) return;
  if (node->cage != CAGE_TYPE::NONE) {
    node->CageExplode();
    board->ResetDestroying(*this);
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
      return Explode(BigRowBreakerExplosion);
    case BREAKER_EFFECT::BIG_COLUMN_BREAKER:
      return Explode(BigColumnBreakerExplosion);
    case BREAKER_EFFECT::CROSS:
      return Explode(CrossBreakerExplosion);
    case BREAKER_EFFECT::CROSS_X_BREAKER:
      Explode(CrossBreakerExplosion);
      return Explode(XBreakerExplosion);
    case BREAKER_EFFECT::BOMB_X_BREAKER:
      Explode(BombBreakerExplosion);
      return Explode(XBreakerExplosion);
    case BREAKER_EFFECT::NONE:
      return;
  }
}

Explosion Item::ExplosionOfKind() const {
  if (IsCookie()) return CookieExplosion;
  if (IsGingerbread()) return GingerbreadExplosion;
  if (IsMarshmallow()) return MarshmallowExplosion;
  if (IsChocolate()) return ChocolateExplosion;
  if (IsRockCandy()) return RockCandyExplosion;
  if (IsCollectible()) return CollectibleExplosion;
  if (IsBombBreaker(type)) return BombBreakerExplosion;
  if (IsXBreaker(type)) return XBreakerExplosion;
  if (IsRainbow()) return RainbowExplosion;
  return IsRowBreaker(type) ? RowBreakerExplosion : ColumnBreakerExplosion;
}

void Item::Explode(Explosion explosion) {
  Field& field = *board;
  const int i = node->i, j = node->j;
  field.OnExplode(*this, explosion);
  switch (explosion) {
    case BombBreakerExplosion:
      return field.Blast(field.ItemAround(*node));
    case XBreakerExplosion:
      return field.Blast(field.XCrossItems(*node));
    case ColumnBreakerExplosion:
      return field.Blast(field.ColumnItems(j));
    case RowBreakerExplosion:
      return field.Blast(field.RowItems(i));
    case CrossBreakerExplosion:
      field.Blast(field.ColumnItems(j));
      return field.Blast(field.RowItems(i));
    case BigColumnBreakerExplosion:
      for (int aside : {-1, 0, 1}) field.Blast(field.ColumnItems(j + aside));
      return;
    case BigRowBreakerExplosion:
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
