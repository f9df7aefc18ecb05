// What holds for every table, and short ways to write cards and tables down.
#pragma once

#include <gtest/gtest.h>

#include <bitset>
#include <random>
#include <sstream>

#include "games/solitaire/deal.h"
#include "games/solitaire/rules.h"

namespace SolitaireVelisk {

// "H0" is the ten of hearts, open; "h0" the same, closed.
inline CardData Named(const std::string& name) {
  static const std::string suits = "HSDC", ranks = "A234567890JQK";
  size_t rank = ranks.find(name[1]);
  return {Suits(suits.find(char(std::toupper(name[0]))) + 1), Ranks(rank + 1), name[0] < 'a'};
}

inline Pile Cards(const std::string& names) {
  std::istringstream words(names);
  Pile pile;
  for (std::string name; words >> name;) pile.push_back(Named(name));
  return pile;
}

inline Holder On(const std::string& card) { return Holder::Card(Named(card)); }
inline Holder Place(int id) { return Holder::Place(CardPlaceType::PLACE, id); }
inline Holder Foundation(int id) { return Holder::Place(CardPlaceType::FOUNDATION, id); }

// The cards of one suit up to a rank.
inline Pile Founded(Suits suit, int rank) {
  Pile pile;
  for (int i = 1; i <= rank; ++i) pile.push_back({suit, Ranks(i), true});
  return pile;
}

// Only red cards lie open in the columns: what is black in the waste or the stock may find a place on them.
inline SavedData AllRed(const std::string& waste, const std::string& hand) {
  SavedData table;
  table.wasteData = Cards(waste);
  table.handData = Cards(hand);
  table.placesData = {Cards("H4"), Cards("H6"), Cards("H8"), Cards("H0"),
                      Cards("HQ"), Cards("HK"), NewDeck()};
  Pile& others = table.placesData.back();
  for (const CardData& card : Cards(waste + " " + hand + " H4 H6 H8 H0 HQ HK DK"))
    std::erase_if(others, [&](const CardData& other) { return other.Is(card); });
  others.push_back(Named("DK"));
  return table;
}

inline Dice SeededDice(uint32_t seed) {
  return [random = std::mt19937(seed)](int count) mutable { return int(random() % uint32_t(count)); };
}

// 52 different cards, each in a place where the rules can have brought it.
inline ::testing::AssertionResult IsSound(const Table& table) {
  std::bitset<64> seen;
  auto see = [&](const Pile& pile) {
    for (const CardData& card : pile) seen.set(int(card.suit) * 13 + int(card.rank) - 14);
    return pile.size();
  };
  size_t count = see(table.Hand()) + see(table.Waste());
  for (const CardData& card : table.Hand()) {
    if (card.isOpen) return ::testing::AssertionFailure() << "open card in the stock";
  }
  for (const CardData& card : table.Waste()) {
    if (!card.isOpen) return ::testing::AssertionFailure() << "closed card in the waste";
  }
  for (int id = 0; id < kFoundations; ++id) {
    const Pile& pile = table.Foundation(id);
    count += see(pile);
    if (!pile.empty() && pile != Founded(pile[0].suit, int(pile.size()))) {
      return ::testing::AssertionFailure() << "foundation " << id << " is out of order";
    }
  }
  for (int id = 0; id < kPlaces; ++id) {
    const Pile& pile = table.Place(id);
    count += see(pile);
    if (!pile.empty() && !pile.back().isOpen) return ::testing::AssertionFailure() << "covered end of " << id;
    for (size_t i = 1; i < pile.size(); ++i) {
      bool isRun =
          !IsSameColor(pile[i - 1].suit, pile[i].suit) && int(pile[i - 1].rank) == int(pile[i].rank) + 1;
      if (pile[i - 1].isOpen && !(isRun && pile[i].isOpen)) {
        return ::testing::AssertionFailure() << "open card below a strange one in column " << id;
      }
    }
  }
  if (count != 52 || seen.count() != 52) {
    return ::testing::AssertionFailure() << count << " cards, " << seen.count() << " different ones";
  }
  return ::testing::AssertionSuccess();
}

}  // namespace SolitaireVelisk
