#include "games/solitaire/cards.h"

namespace SolitaireVelisk {

std::string NameOf(Suits suit) {
  static const char* const names[] = {"HEART", "SPADE", "DIAMOND", "CLUB"};
  return names[int(suit) - 1];
}

std::string NameOf(Ranks rank) {
  bool isNumber = rank >= Ranks::v2 && rank <= Ranks::v10;
  return isNumber ? "v" + TextOf(rank) : TextOf(rank);
}

std::string TextOf(Ranks rank) {
  switch (rank) {
    case Ranks::A:
      return "A";
    case Ranks::J:
      return "J";
    case Ranks::Q:
      return "Q";
    case Ranks::K:
      return "K";
    default:
      return std::to_string(int(rank));
  }
}

std::string PictureNameOf(Suits suit, Ranks rank) { return NameOf(suit)[0] + TextOf(rank); }

std::vector<CardData> NewDeck() {
  std::vector<CardData> deck;
  for (int suit = 1; suit <= 4; ++suit) {
    for (int rank = 1; rank <= 13; ++rank) deck.push_back({Suits(suit), Ranks(rank)});
  }
  return deck;
}

}  // namespace SolitaireVelisk
