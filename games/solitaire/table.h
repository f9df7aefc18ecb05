// Where the 52 cards lie, and which may go where.
#pragma once

#include <array>
#include <vector>

#include "games/solitaire/cards.h"

namespace SolitaireVelisk {

using Pile = std::vector<CardData>;  // the bottom card first

inline constexpr int kPlaces = 7, kFoundations = 4;

// The table as it is stored, with the moves that can be taken back.
struct SavedData {
  std::array<Pile, kFoundations> foundationsData;
  std::array<Pile, kPlaces> placesData;
  Pile wasteData;  // the newest last
  Pile handData;   // the next to be drawn last
  std::vector<MoveData> history;

  int TotalCards() const;
};

// Holds 52 different cards, before the first deal all in the stock. A column's last card is always open.
class Table {
 public:
  Table() { At(CardPlaceType::HAND) = NewDeck(); }
  // Lays out a whole deal (see deal.h) row by row.
  void Deal(const std::vector<CardData>& deal);
  // Lays out a stored table. Cards that are missing, or can't lie where they were stored, go below the stock.
  void Restore(const SavedData& saved);
  SavedData Saved() const;  // without the history

  const Pile& Foundation(int id) const { return piles_[Index(CardPlaceType::FOUNDATION, id)]; }
  const Pile& Place(int id) const { return piles_[Index(CardPlaceType::PLACE, id)]; }
  const Pile& Waste() const { return piles_[Index(CardPlaceType::WASTE, 0)]; }
  const Pile& Hand() const { return piles_[Index(CardPlaceType::HAND, 0)]; }

  struct Spot {
    CardPlaceType type = CardPlaceType::FREE;  // FREE: nowhere on the table
    int id = 0;
    int index = -1;  // in its pile; -1 is the place below the pile
  };
  Spot Find(const CardData& card) const;
  Spot Find(const Holder& holder) const;
  const Pile& PileAt(const Spot& spot) const { return piles_[Index(spot.type, spot.id)]; }
  // What the card lies on. Cards of the stock and the waste lie on the pile itself.
  Holder HolderOf(const CardData& card) const;

  // Where the cards begin at the end of a column that may be picked up.
  int FirstFree(int place) const;
  // Whether the player may pick the card up, with the cards that lie on it.
  bool isCanGrab(const CardData& card) const;
  // Whether the rules let the card, with the cards that lie on it, go there.
  bool isCanDrop(const CardData& card, const Holder& to) const;
  // Whether the card could lie on the last card of the pile, or on its empty place, if it came alone.
  bool isFitting(const CardData& card, CardPlaceType type, int id) const;

  // Moves the card, with the cards that lie on it, whatever the rules say; returns whether that turned a
  // covered card up. Nothing else may lie on the target.
  bool Drop(const CardData& card, const Holder& to);
  // Undoes a drop; `uncovered` is what it returned. False, and nothing moves, when the cards can't have lain
  // like that.
  bool TakeBack(const CardData& card, const Holder& from, bool uncovered);

  void Draw();
  // The waste becomes the stock, to be drawn in the same order.
  void Recycle();

  auto operator<=>(const Table&) const = default;

  int playableInWaste = 1;  // how many of the newest waste cards may be picked up

 private:
  static int Index(CardPlaceType type, int id);
  Pile& At(CardPlaceType type, int id = 0) { return piles_[Index(type, id)]; }

  std::array<Pile, 2 + kPlaces + kFoundations> piles_;
};

}  // namespace SolitaireVelisk
