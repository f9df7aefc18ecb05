#include "games/solitaire/move_finder.h"

#include <algorithm>

#include "games/solitaire/way_on.h"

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

Hint FindHint(const Table& table, int cardsInDraw, const std::optional<CardData>& lastDroppedCard) {
  const std::optional<WayOn> wayOn = FindWayOn(table, cardsInDraw);
  if (!wayOn) return {};
  const Pile drawn = CardsThatComeUp(table, cardsInDraw);
  auto leadsOn = [&](const Move& move) {
    const Spot from = table.Find(move.card);
    if (from.type == FOUNDATION) return false;
    if (from.type != PLACE)
      return std::ranges::any_of(drawn, [&](const CardData& card) { return card.Is(move.card); });
    Table next = table;
    if (next.Drop(move.card, move.to)) return true;
    // From one open card to its equal: only if that brings the way on nearer, or the next hint leads back.
    const bool isAside = from.index > 0 && table.Find(move.to).type == PLACE;
    const std::optional<WayOn> after = FindWayOn(next, cardsInDraw);
    return after && after->length <= wayOn->length - isAside;
  };
  const std::vector<Move> moves = FindMoves(table, lastDroppedCard);
  const auto best = std::ranges::find_if(moves, leadsOn);
  const Move& move = best == moves.end() ? wayOn->begin : *best;
  const CardPlaceType from = table.Find(move.card).type;
  if (from == HAND) return {Hint::kDraw, move};
  if (from == WASTE && !table.isCanGrab(move.card)) return {Hint::kResetWaste, move};
  return {Hint::kMove, move};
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

}  // namespace SolitaireVelisk
