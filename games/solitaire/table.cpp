#include "games/solitaire/table.h"

#include <algorithm>

namespace SolitaireVelisk {
namespace {

using enum CardPlaceType;

bool FitsOnFoundation(const CardData& card, const CardData* top) {
  if (!top) return card.rank == Ranks::A;
  return card.suit == top->suit && int(card.rank) == int(top->rank) + 1;
}

bool FitsOnPlace(const CardData& card, const CardData* top) {
  if (!top) return card.rank == Ranks::K;
  return top->isOpen && !IsSameColor(card.suit, top->suit) && int(card.rank) + 1 == int(top->rank);
}

bool Fits(const CardData& card, CardPlaceType type, const CardData* top) {
  return type == FOUNDATION ? FitsOnFoundation(card, top) : type == PLACE && FitsOnPlace(card, top);
}

}  // namespace

int SavedData::TotalCards() const {
  size_t total = wasteData.size() + handData.size();
  for (const Pile& pile : foundationsData) total += pile.size();
  for (const Pile& pile : placesData) total += pile.size();
  return int(total);
}

int Table::Index(CardPlaceType type, int id) {
  switch (type) {
    case HAND:
      return 0;
    case WASTE:
      return 1;
    case PLACE:
      return 2 + id;
    default:
      return 2 + kPlaces + id;
  }
}

void Table::Deal(const std::vector<CardData>& deal) {
  for (Pile& pile : piles_) pile.clear();
  auto next = deal.begin();
  for (int row = 0; row < kPlaces; ++row) {
    for (int place = row; place < kPlaces; ++place) At(PLACE, place).push_back(*next++);
  }
  At(HAND).assign(next, deal.end());
}

void Table::Restore(const SavedData& saved) {
  for (Pile& pile : piles_) pile.clear();
  std::vector<CardData> left = NewDeck();
  auto lay = [&](CardPlaceType type, int id, const CardData& card, bool isOpen) {
    auto found =
        std::find_if(left.begin(), left.end(), [&](const CardData& other) { return other.Is(card); });
    if (found == left.end()) return;  // laid already, or no card at all
    if (type == FOUNDATION && !isFitting(card, type, id)) return;
    left.erase(found);
    At(type, id).push_back({card.suit, card.rank, isOpen});
  };

  for (int id = 0; id < kFoundations; ++id) {
    for (const CardData& card : saved.foundationsData[id]) lay(FOUNDATION, id, card, true);
  }
  for (int id = 0; id < kPlaces; ++id) {
    for (const CardData& card : saved.placesData[id]) lay(PLACE, id, card, card.isOpen);
    Pile& pile = At(PLACE, id);
    if (!pile.empty()) pile.back().isOpen = true;
    for (size_t i = pile.size(); i > 1; --i) {
      if (!FitsOnPlace(pile[i - 1], &pile[i - 2]) || !pile[i - 1].isOpen) pile[i - 2].isOpen = false;
    }
  }
  for (const CardData& card : saved.wasteData) lay(WASTE, 0, card, true);
  for (const CardData& card : saved.handData) lay(HAND, 0, card, false);

  At(HAND).insert(At(HAND).begin(), left.begin(), left.end());
}

SavedData Table::Saved() const {
  SavedData saved;
  for (int id = 0; id < kFoundations; ++id) saved.foundationsData[id] = Foundation(id);
  for (int id = 0; id < kPlaces; ++id) saved.placesData[id] = Place(id);
  saved.wasteData = Waste();
  saved.handData = Hand();
  return saved;
}

Table::Spot Table::Find(const CardData& card) const {
  auto findIn = [&](CardPlaceType type, int id) {
    const Pile& pile = piles_[Index(type, id)];
    for (int i = int(pile.size()) - 1; i >= 0; --i) {
      if (pile[i].Is(card)) return Spot{type, id, i};
    }
    return Spot{};
  };
  for (int id = 0; id < kPlaces; ++id) {
    if (Spot spot = findIn(PLACE, id); spot.type != FREE) return spot;
  }
  for (int id = 0; id < kFoundations; ++id) {
    if (Spot spot = findIn(FOUNDATION, id); spot.type != FREE) return spot;
  }
  if (Spot spot = findIn(WASTE, 0); spot.type != FREE) return spot;
  return findIn(HAND, 0);
}

Table::Spot Table::Find(const Holder& holder) const {
  if (holder.isCard) return Find(CardData{holder.suit, holder.rank});
  const int count = holder.placePype == PLACE ? kPlaces : holder.placePype == FOUNDATION ? kFoundations : 1;
  if (holder.placePype < HAND || holder.placePype > FOUNDATION || holder.id < 0 || holder.id >= count)
    return {};
  return {holder.placePype, holder.id};
}

Holder Table::HolderOf(const CardData& card) const {
  Spot spot = Find(card);
  bool liesOnCard = (spot.type == PLACE || spot.type == FOUNDATION) && spot.index > 0;
  return liesOnCard ? Holder::Card(PileAt(spot)[spot.index - 1]) : Holder::Place(spot.type, spot.id);
}

int Table::FirstFree(int place) const {
  const Pile& pile = Place(place);
  int first = std::max(0, int(pile.size()) - 1);
  while (first > 0 && FitsOnPlace(pile[first], &pile[first - 1])) --first;
  return first;
}

bool Table::isCanGrab(const CardData& card) const {
  Spot spot = Find(card);
  switch (spot.type) {
    case PLACE:
      return spot.index >= FirstFree(spot.id);
    case FOUNDATION:
      return spot.index == int(PileAt(spot).size()) - 1;
    case WASTE:
      return spot.index >= int(Waste().size()) - playableInWaste;
    default:
      return false;
  }
}

bool Table::isFitting(const CardData& card, CardPlaceType type, int id) const {
  const Pile& pile = piles_[Index(type, id)];
  return Fits(card, type, pile.empty() ? nullptr : &pile.back());
}

bool Table::isCanDrop(const CardData& card, const Holder& to) const {
  Spot from = Find(card), target = Find(to);
  if (from.type == FREE || (target.type != PLACE && target.type != FOUNDATION)) return false;

  const Pile& pile = PileAt(target);
  if (!to.isCard && target.type == FOUNDATION) target.index = int(pile.size()) - 1;
  // A card may be put back where it lies; anything else on the target is in the way.
  const int above = target.index + 1;
  bool isOwnPlace = from.type == target.type && from.id == target.id && from.index == above;
  if (above != int(pile.size()) && !isOwnPlace) return false;

  bool isLast = from.index == int(PileAt(from).size()) - 1;
  if (from.type == PLACE && from.index < FirstFree(from.id)) return false;
  if (from.type == FOUNDATION && !isLast) return false;
  if (from.type == PLACE && target.type == FOUNDATION && !isLast) return false;
  return Fits(card, target.type, above > 0 ? &pile[target.index] : nullptr);
}

bool Table::Drop(const CardData& card, const Holder& to) {
  const Spot from = Find(card), target = Find(to);
  Pile& source = At(from.type, from.id);
  const auto first = source.begin() + from.index, last = from.type == PLACE ? source.end() : first + 1;
  Pile moved(first, last);
  source.erase(first, last);
  for (CardData& each : moved) each.isOpen = target.type != HAND;
  Pile& pile = At(target.type, target.id);
  pile.insert(pile.end(), moved.begin(), moved.end());

  if (from.type != PLACE || source.empty() || source.back().isOpen) return false;
  return source.back().isOpen = true;
}

bool Table::TakeBack(const CardData& card, const Holder& from, bool uncovered) {
  const Spot now = Find(card), before = Find(from);
  if (now.type == FREE || before.type == FREE) return false;
  bool isAlone = now.type != PLACE || now.index == int(PileAt(now).size()) - 1;

  if (before.type == HAND || before.type == WASTE) {
    if (from.isCard || !isAlone) return false;
  } else if (!uncovered) {
    // Cards go back to where they lay by the rules, save for a run that began on an empty place.
    bool isBottom = before.type == PLACE && before.index < 0 && PileAt(before).empty();
    if (!isBottom && !isCanDrop(card, from)) return false;
  } else {
    bool isLast = before.type == PLACE && before.index >= 0 && before.index == int(PileAt(before).size()) - 1;
    if (!isLast || (now.type == before.type && now.id == before.id)) return false;
    At(before.type, before.id).back().isOpen = false;
  }
  Drop(card, from);
  return true;
}

void Table::Draw() { Drop(Hand().back(), Holder::Place(WASTE)); }

void Table::Recycle() {
  while (!Waste().empty()) Drop(Waste().back(), Holder::Place(HAND));
}

}  // namespace SolitaireVelisk
