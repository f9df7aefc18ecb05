// What a player's swap sets off.
#include "games/match3/board/rules.h"

namespace duvovorarevuvuvi {

void Field::ExchangeItems(Node& a, Node& b) {
  std::swap(a.item, b.item);
  for (Node* node : {&a, &b}) {
    if (!node->item) continue;
    node->item->node = node;
    OnMoved(*node->item);
  }
}

bool Field::IsCombination(const Item& a, const Item& b) {
  const auto fits = [](const Item& item) { return item.IsCookie() || item.IsBreaker() || item.IsRainbow(); };
  return (a.IsRainbow() && fits(b)) || (b.IsRainbow() && fits(a)) || (a.IsBreaker() && b.IsBreaker());
}

bool Field::IsMove(Node& a, Node& b) {
  if (!a.item || !b.item || !a.item->Movable() || !b.item->Movable()) return false;
  if (IsCombination(*a.item, *b.item)) return true;
  ExchangeItems(a, b);
  const bool makesRun = !a.FindMatches().empty() || !b.FindMatches().empty();
  ExchangeItems(a, b);
  return makesRun;
}

void Field::CompleteSwap(Item& dragged, Item& other) {
  if (IsCombination(dragged, other)) return Combine(dragged, other);
  const size_t own = dragged.node->FindMatches().size();
  const size_t others = other.node->FindMatches().size();
  const Vec3 way{float(dragged.node->j - other.node->j), float(other.node->i - dragged.node->i)};
  if (own == 4) dragged.next = GetColRowBreaker(dragged.type, way);
  else if (others == 4) other.next = GetColRowBreaker(other.type, way);
  else if (own > 4) dragged.next = ITEM_TYPE::COOKIE_RAINBOW;
  else if (others > 4) other.next = ITEM_TYPE::COOKIE_RAINBOW;
  FindMatches();
}

void Field::Combine(Item& a, Item& b) {
  if (a.IsRainbow() || b.IsRainbow()) return a.IsRainbow() ? RainbowDestroy(a, b) : RainbowDestroy(b, a);
  const bool isLineA = IsLineBreaker(a.type), isLineB = IsLineBreaker(b.type);
  const bool isBombA = IsBombBreaker(a.type), isBombB = IsBombBreaker(b.type);
  if ((isLineA && isBombB) || (isBombA && isLineB))
    return isLineA ? ColRowBreakerAndBombBreakerDestroy(a, b) : ColRowBreakerAndBombBreakerDestroy(b, a);
  if (isLineA && isLineB) {
    a.effect = BREAKER_EFFECT::CROSS;
    b.effect = BREAKER_EFFECT::NONE;
  } else if (IsXBreaker(a.type) != IsXBreaker(b.type)) {
    // The dragged piece does it all, whichever of the two it is.
    a.effect = isBombA || isBombB ? BREAKER_EFFECT::BOMB_X_BREAKER : BREAKER_EFFECT::CROSS_X_BREAKER;
    b.type = GetCookie(b.type);
  }
  a.Destroy(false);
  b.Destroy(false);
  FindMatches();
}

void Field::RainbowDestroy(Item& rainbow, Item& other) {
  if (other.IsRainbow()) {
    DoubleRainbowDestroy();
    other.Destroy(false);
  } else if (other.IsCookie()) {
    DestroyItemsSameColor(other.color);
  } else {
    ChangeItemsType(other.color, other.type);
  }
  rainbow.Destroy(false);
}

// Three rows or columns; the bomb lies within them and goes as a plain piece.
void Field::ColRowBreakerAndBombBreakerDestroy(Item& line, Item& bomb) {
  line.effect =
      IsRowBreaker(line.type) ? BREAKER_EFFECT::BIG_ROW_BREAKER : BREAKER_EFFECT::BIG_COLUMN_BREAKER;
  bomb.type = GetCookie(bomb.type);
  ChangeToBig(line);
}

}  // namespace duvovorarevuvuvi
