// The two kinds of deal. A deal is the 52 cards in the order in which they are dealt, each with the side it
// will show.
#pragma once

#include <functional>
#include <vector>

#include "games/solitaire/cards.h"

namespace SolitaireVelisk {

// A number from 0 to below the given one, each as likely.
using Dice = std::function<int(int count)>;

// Every order is as likely.
std::vector<CardData> ShuffledDeal(const Dice& dice);
// Random cards form the stock; the columns get the others by suit and falling rank.
std::vector<CardData> PartlyOrderedDeal(const Dice& dice);
// The same cards again, as long as they are a whole deck; else none.
std::vector<CardData> RepeatedDeal(std::vector<CardData> deal);

}  // namespace SolitaireVelisk
