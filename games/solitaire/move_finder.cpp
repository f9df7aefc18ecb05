#include "games/solitaire/move_finder.h"

#include <algorithm>
#include <set>

namespace SolitaireVelisk {
namespace {

using enum CardPlaceType;
using Spot = Table::Spot;

bool isFittingAnyFoundation(const Table& table, const CardData& card) {
  for (int id = 0; id < kFoundations; ++id) {
    if (table.isFitting(card, FOUNDATION, id)) return true;
  }
  return false;
}

std::optional<Holder> FindTarget(const Table& table, const Spot& from) {
  const Pile& pile = table.PileAt(from);
  const CardData& card = pile[from.index];
  bool isAlone = from.type == HAND || from.type == WASTE || from.index == int(pile.size()) - 1;
  for (int id = 0; isAlone && from.type != FOUNDATION && id < kFoundations; ++id) {
    if (table.isFitting(card, FOUNDATION, id)) return Holder::Place(FOUNDATION, id);
  }

  const CardData* below = from.type == PLACE && from.index > 0 ? &pile[from.index - 1] : nullptr;
  for (int id = 0; id < kPlaces; ++id) {
    if (!table.isFitting(card, PLACE, id)) continue;
    if (table.Place(id).empty()) {
      bool isBottom = from.type == PLACE && !below;
      return isBottom ? std::nullopt : std::optional(Holder::Place(PLACE, id));
    }
    const CardData& target = table.Place(id).back();
    // Moving to an equal card only helps when it frees the card below for a foundation.
    bool isEqual =
        below && below->isOpen && below->rank == target.rank && IsSameColor(below->suit, target.suit);
    if (!isEqual || isFittingAnyFoundation(table, *below)) return Holder::Card(target);
  }
  return {};
}

// What the player gets to pick up of the stock and the waste, in this pass or the next.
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

// On the columns and the foundations.
Pile FreeCards(const Table& table) {
  Pile cards;
  for (int id = 0; id < kPlaces; ++id)
    cards.insert(cards.end(), table.Place(id).begin() + table.FirstFree(id), table.Place(id).end());
  for (int id = 0; id < kFoundations; ++id) {
    if (!table.Foundation(id).empty()) cards.push_back(table.Foundation(id).back());
  }
  return cards;
}

int GetMovePriority(CardPlaceType from, bool isPlayable, CardPlaceType to) {
  bool up = to == FOUNDATION;
  if (from == PLACE) return up ? 0 : 2;
  if (from == WASTE && isPlayable) return up ? 1 : 3;
  if (from == HAND) return up ? 5 : 6;
  if (from == WASTE) return up ? 7 : 8;
  return 9;
}

class Finder {
 public:
  Finder(const Table& table, const std::optional<CardData>& except) : table_(table), except_(except) {
    AddFromPlaces();
    AddFromPile(HAND, table.Hand());
    AddFromPile(WASTE, table.Waste());
    AddFromFoundations();
    std::stable_sort(moves_.begin(), moves_.end(),
                     [](const Move& a, const Move& b) { return a.priority < b.priority; });
  }
  std::vector<Move> Take() { return std::move(moves_); }

 private:
  template <class Visit>
  void ForEachFreeCard(Visit visit) {
    for (int id = 0; id < kPlaces; ++id) {
      const Pile& pile = table_.Place(id);
      for (int i = table_.FirstFree(id); i < int(pile.size()); ++i) visit(Spot{PLACE, id, i}, pile[i]);
    }
  }

  void AddFromPlaces() {
    ForEachFreeCard([this](const Spot& spot, const CardData& card) {
      if (except_ && except_->Is(card)) return;
      if (auto to = FindTarget(table_, spot)) moves_.push_back(MoveOf(card, PLACE, true, *to));
    });
  }

  void AddFromPile(CardPlaceType type, const Pile& pile) {
    for (int i = 0; i < int(pile.size()); ++i) {
      auto to = FindTarget(table_, {type, 0, i});
      if (!to) continue;
      bool isPlayable = i >= int(pile.size()) - table_.playableInWaste;
      moves_.insert(to->isCard || to->placePype == PLACE ? moves_.end() : moves_.begin(),
                    MoveOf(pile[i], type, isPlayable, *to));
    }
  }

  // A foundation's card may come back when a card of the columns could then lie on it.
  void AddFromFoundations() {
    for (int foundation = 0; foundation < kFoundations; ++foundation) {
      if (table_.Foundation(foundation).empty()) continue;
      const CardData& top = table_.Foundation(foundation).back();
      for (int id = 0; id < kPlaces; ++id) {
        if (!table_.isFitting(top, PLACE, id)) continue;
        const Pile& pile = table_.Place(id);
        Holder to = pile.empty() ? Holder::Place(PLACE, id) : Holder::Card(pile.back());
        ForEachFreeCard([&](const Spot&, const CardData& card) {
          bool wouldFit = !IsSameColor(card.suit, top.suit) && int(card.rank) + 1 == int(top.rank);
          if (wouldFit) moves_.push_back(MoveOf(top, FOUNDATION, true, to));
        });
      }
    }
  }

  static Move MoveOf(const CardData& card, CardPlaceType from, bool isPlayable, const Holder& to) {
    return {card, to, GetMovePriority(from, isPlayable, to.isCard ? PLACE : to.placePype)};
  }

  const Table& table_;
  const std::optional<CardData>& except_;
  std::vector<Move> moves_;
};

}  // namespace

std::optional<Holder> FindMoveForCard(const Table& table, const CardData& card) {
  Spot spot = table.Find(card);
  bool isCovered = (spot.type == PLACE || spot.type == FOUNDATION) && !table.isCanGrab(card);
  if (spot.type == FREE || isCovered) return {};
  return FindTarget(table, spot);
}

std::vector<Move> FindMoves(const Table& table, const std::optional<CardData>& lastDroppedCard) {
  std::vector<Move> moves = Finder(table, lastDroppedCard).Take();
  return moves.empty() && lastDroppedCard ? Finder(table, {}).Take() : moves;
}

Hint FindHint(const Table& table, const std::optional<CardData>& lastDroppedCard) {
  std::vector<Move> moves = FindMoves(table, lastDroppedCard);
  if (moves.empty()) return {};
  const Move& best = moves.front();
  CardPlaceType from = table.Find(best.card).type;
  if (from == HAND) return {Hint::kDraw, best};
  if (from == WASTE && !table.isCanGrab(best.card)) return {Hint::kResetWaste, best};
  return {Hint::kMove, best};
}

bool isAutoCompletePossible(const Table& table) {
  bool isAnyCard = false;
  for (int id = 0; id < kPlaces; ++id) {
    for (const CardData& card : table.Place(id)) {
      if (!card.isOpen) return false;
      isAnyCard = true;
    }
  }
  return isAnyCard;
}

// Follows the moves that can be taken back, until one of them leads to a move that can't.
std::optional<Move> FindWayOn(const Table& table, int cardsInDraw) {
  constexpr size_t kMost = 1000;  // tables; whoever has so many is not stuck
  const std::vector<Move> moves = FindMoves(table);
  if (!moves.empty() && isAutoCompletePossible(table)) return moves.front();
  const Pile drawn = CardsThatComeUp(table, cardsInDraw);
  std::set<Table> seen{table};
  std::vector<std::pair<const Table*, std::optional<Move>>> open{{&*seen.begin(), {}}};  // and how it began
  for (size_t i = 0; i < open.size(); ++i) {
    const Table& now = *open[i].first;
    const std::optional<Move> first = open[i].second;
    for (CardPlaceType type : {PLACE, FOUNDATION}) {
      bool isEmptySeen = false;
      for (int id = 0; id < (type == PLACE ? kPlaces : kFoundations); ++id) {
        const Pile& pile = now.PileAt({type, id});
        if (pile.empty() && std::exchange(isEmptySeen, true)) continue;  // as good as the other one
        const Holder to = pile.empty() ? Holder::Place(type, id) : Holder::Card(pile.back());
        for (const CardData& card : drawn) {
          if (now.isFitting(card, type, id)) return first.value_or(Move{card, to});
        }
        for (const CardData& card : FreeCards(now)) {
          const Spot from = now.Find(card);
          if ((pile.empty() && from.type == type && from.index == 0) || !now.isCanDrop(card, to)) continue;
          Table next = now;
          const Move begun = first.value_or(Move{card, to});
          if (next.Drop(card, to) || seen.size() == kMost) return begun;
          if (const auto [place, isNew] = seen.insert(next); isNew) open.push_back({&*place, begun});
        }
      }
    }
  }
  return {};
}

}  // namespace SolitaireVelisk
