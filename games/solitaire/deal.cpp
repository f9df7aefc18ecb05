#include "games/solitaire/deal.h"

#include <algorithm>
#include <utility>

#include "games/solitaire/table.h"

namespace SolitaireVelisk {
namespace {

void Shuffle(std::vector<CardData>& cards, const Dice& dice) {
  int count = int(cards.size());
  for (int i = 0; i < count - 1; ++i) std::swap(cards[i], cards[i + dice(count - i)]);
}

// The last card of each column lies open.
std::vector<CardData> WithSides(std::vector<CardData> deal) {
  for (CardData& card : deal) card.isOpen = false;
  for (int row = 0, next = 0; row < kPlaces; next += kPlaces - row++) deal[next].isOpen = true;
  return deal;
}

std::vector<CardData> FallingDeck() {
  std::vector<CardData> deck = NewDeck();
  std::reverse(deck.begin(), deck.end());
  return deck;
}

}  // namespace

std::vector<CardData> ShuffledDeal(const Dice& dice) {
  std::vector<CardData> deal = FallingDeck();
  Shuffle(deal, dice);
  return WithSides(std::move(deal));
}

std::vector<CardData> PartlyOrderedDeal(const Dice& dice) {
  constexpr size_t kDealtToPlaces = kPlaces * (kPlaces + 1) / 2;
  std::vector<CardData> deal = FallingDeck(), stock;
  while (deal.size() > kDealtToPlaces) {
    auto picked = deal.begin() + dice(int(deal.size()));
    stock.push_back(*picked);
    deal.erase(picked);
  }
  Shuffle(stock, dice);
  deal.insert(deal.end(), stock.begin(), stock.end());
  return WithSides(std::move(deal));
}

std::vector<CardData> RepeatedDeal(std::vector<CardData> deal) {
  std::vector<CardData> deck = NewDeck();
  auto isSameCard = [](const CardData& a, const CardData& b) { return a.Is(b); };
  if (!std::is_permutation(deal.begin(), deal.end(), deck.begin(), deck.end(), isSameCard)) return {};
  return WithSides(std::move(deal));
}

}  // namespace SolitaireVelisk
