#include "games/solitaire/way_on.h"

#include <algorithm>
#include <bitset>
#include <set>

namespace SolitaireVelisk {
namespace {

using enum CardPlaceType;

// Follows the moves that can be taken back, until one of them leads to a move that can't. It sees thousands
// of tables in a frame: cards are numbers here, suit by suit from the ace up, and a table is what each lies
// on.
class Search {
 public:
  Search(const Table& table, const Pile& drawn) : table_(table) {
    start_.fill(kCovered);
    for (const CardData& card : drawn) start_[NumberOf(card)] = kDrawn;
    for (int id = 0; id < kFoundations; ++id) {
      for (const CardData& card : table.Foundation(id)) start_[NumberOf(card)] = kUp;
    }
    for (int id = 0; id < kPlaces; ++id) {
      const Pile& pile = table.Place(id);
      const size_t first = size_t(table.FirstFree(id));
      isOnCovered_[size_t(id)] = first > 0;
      for (size_t i = first; i < pile.size(); ++i)
        start_[NumberOf(pile[i])] = i == first ? uint8_t(kPlace + id) : uint8_t(NumberOf(pile[i - 1]));
    }
  }

  std::optional<WayOn> Find() {
    constexpr size_t kMost = 5000;  // tables; whoever has so many is not stuck
    std::set<Lying> seen{start_};
    std::vector<Reached> open{{&*seen.begin()}};
    for (size_t i = 0; i < open.size(); ++i) {
      const Reached from = open[i];
      Look(*from.lying);
      for (size_t card = 0; card < kCards; ++card) {
        if (!isFree(card)) continue;
        for (const uint8_t to : TargetsOf(card)) {
          Reached next = from.length > 0 ? from : Reached{nullptr, card, to};
          ++next.length;
          if (isForGood(card) || seen.size() == kMost) return WayOf(next);
          Lying lying = now_;
          lying[card] = to;
          const auto [place, isNew] = seen.insert(lying);
          next.lying = &*place;
          if (isNew) open.push_back(next);
        }
      }
    }
    return {};
  }

 private:
  static constexpr size_t kRanks = 13, kSuits = 4, kCards = kSuits * kRanks;
  // What a card lies on: the number of another one, or one of these.
  static constexpr uint8_t kPlace = kCards, kUp = kPlace + kPlaces, kDrawn = kUp + 1, kCovered = kDrawn + 1;
  using Lying = std::array<uint8_t, kCards>;
  struct Reached {
    const Lying* lying = nullptr;
    size_t card = 0;  // the first move
    uint8_t to = 0;
    int length = 0;
  };

  static size_t NumberOf(const CardData& card) {
    return (size_t(card.suit) - 1) * kRanks + size_t(card.rank) - 1;
  }
  static CardData CardOf(size_t number) {
    return {Suits(number / kRanks + 1), Ranks(number % kRanks + 1), true};
  }

  void Look(const Lying& lying) {
    now_ = lying;
    isTaken_.reset();
    up_.fill(0);
    for (size_t card = 0; card < kCards; ++card) {
      if (now_[card] < kUp) isTaken_.set(now_[card]);
      up_[card / kRanks] += now_[card] == kUp;
    }
  }

  // A foundation's card stays once all that could come to lie on it, or on those, are up as well.
  bool isFree(size_t card) const {
    if (now_[card] != kUp) return now_[card] != kCovered;
    const size_t height = card % kRanks + 1;
    return height == up_[card / kRanks] && height > *std::ranges::min_element(up_) + 1;
  }

  bool isForGood(size_t card) const {
    const uint8_t on = now_[card];
    return on == kDrawn || (on >= kPlace && on < kUp && isOnCovered_[on - kPlace]);
  }

  std::vector<uint8_t> TargetsOf(size_t card) const {
    std::vector<uint8_t> targets;
    const size_t suit = card / kRanks, rank = card % kRanks;
    if (!isTaken_[card] && up_[suit] == rank) targets.push_back(kUp);
    if (rank + 1 < kRanks) {
      for (const size_t other : {(suit + 1) % kSuits, (suit + 3) % kSuits}) {  // red and black take turns
        const size_t below = other * kRanks + rank + 1;
        if (now_[below] < kUp && !isTaken_[below]) targets.push_back(uint8_t(below));
      }
    } else if (now_[card] == kUp || isForGood(card)) {
      for (uint8_t place = kPlace; place < kUp; ++place) {
        if (isTaken_[place]) continue;
        targets.push_back(place);
        break;  // as good as the others
      }
    }
    return targets;
  }

  WayOn WayOf(const Reached& reached) const {
    const CardData card = CardOf(reached.card);
    if (reached.to < kPlace) return {{card, Holder::Card(CardOf(reached.to))}, reached.length};
    if (reached.to < kUp) return {{card, Holder::Place(PLACE, reached.to - kPlace)}, reached.length};
    int id = 0;
    while (!table_.isFitting(card, FOUNDATION, id)) ++id;
    return {{card, Holder::Place(FOUNDATION, id)}, reached.length};
  }

  const Table& table_;
  Lying start_, now_;
  std::array<bool, kPlaces> isOnCovered_{};
  std::bitset<kUp> isTaken_;  // something lies on it
  std::array<size_t, kSuits> up_{};
};

}  // namespace

Pile CardsThatComeUp(Table table, int cardsInDraw) {
  Pile cards;
  auto look = [&] {
    const Pile& waste = table.Waste();
    const int playable = std::min(table.playableInWaste, int(waste.size()));
    cards.insert(cards.end(), waste.end() - playable, waste.end());
  };
  for (int pass = 0; pass < 2; ++pass) {
    look();
    while (!table.Hand().empty()) {
      for (int i = 0; i < cardsInDraw && !table.Hand().empty(); ++i) table.Draw();
      look();
    }
    table.Recycle();
  }
  return cards;
}

std::optional<WayOn> FindWayOn(const Table& table, int cardsInDraw) {
  if (isAutoCompletePossible(table)) {
    const std::vector<Move> moves = FindMoves(table);
    if (!moves.empty()) return WayOn{moves.front()};
  }
  return Search(table, CardsThatComeUp(table, cardsInDraw)).Find();
}

}  // namespace SolitaireVelisk
