// Cards and what they can lie on, by name. These records are also what the saved table consists of.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace SolitaireVelisk {

enum class Suits : int32_t { HEART = 1, SPADE, DIAMOND, CLUB };
enum class Ranks : int32_t { A = 1, v2, v3, v4, v5, v6, v7, v8, v9, v10, J, Q, K };
// HAND is the stock, PLACE a column.
enum class CardPlaceType : int32_t { FREE, HAND, WASTE, PLACE, FOUNDATION };

inline bool IsRedSuit(Suits suit) { return suit == Suits::HEART || suit == Suits::DIAMOND; }
inline bool IsSameColor(Suits a, Suits b) { return IsRedSuit(a) == IsRedSuit(b); }

struct CardData {
  Suits suit = {};
  Ranks rank = {};
  bool isOpen = false;

  // The same card, whichever side it shows.
  bool Is(const CardData& other) const { return suit == other.suit && rank == other.rank; }
  auto operator<=>(const CardData&) const = default;
};

// Anything a card can lie on: another card, or a place and its number.
struct MoveToData {
  bool isCard = false;
  Suits suit = {};
  Ranks rank = {};
  CardPlaceType placePype = CardPlaceType::FREE;
  int id = 0;

  static MoveToData Card(const CardData& card) { return {true, card.suit, card.rank}; }
  static MoveToData Place(CardPlaceType type, int id = 0) { return {false, {}, {}, type, id}; }
  bool operator==(const MoveToData&) const = default;
};
using Holder = MoveToData;

// A move that was made: the card as it was, and what it lay on before.
struct MoveData {
  CardData card;
  MoveToData to;
  bool operator==(const MoveData&) const = default;
};

// "HEART", "v10": parts of the names of card objects.
std::string NameOf(Suits suit);
std::string NameOf(Ranks rank);
// "10", "K", as a player reads it.
std::string TextOf(Ranks rank);
// "H10", the name of the card's picture in every skin.
std::string PictureNameOf(Suits suit, Ranks rank);

// Closed, suit by suit from the ace up.
std::vector<CardData> NewDeck();

}  // namespace SolitaireVelisk
