// Sees whether the player is stuck, and how it goes on if not.
#pragma once

#include "games/solitaire/move_finder.h"

namespace SolitaireVelisk {

// What the player gets to pick up of the stock and the waste, in this pass or the next.
Pile CardsThatComeUp(Table table, int cardsInDraw);

// The shortest way to a move that can't be taken back: one that turns a card up, or plays one of the waste.
struct WayOn {
  Move begin;
  int length = 1;  // in moves
};
// None when the player, who draws so many cards at a time, is stuck. A game that can finish by itself goes on
// with all cards, whether they come up or not.
std::optional<WayOn> FindWayOn(const Table& table, int cardsInDraw);
inline bool isAnyMoveLeft(const Table& table, int cardsInDraw) { return bool(FindWayOn(table, cardsInDraw)); }

}  // namespace SolitaireVelisk
