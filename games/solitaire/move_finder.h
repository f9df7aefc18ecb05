// Finds moves: for a tapped card, for hints, for finishing the game by itself, and to see that none is left.
#pragma once

#include <optional>
#include <vector>

#include "games/solitaire/table.h"

namespace SolitaireVelisk {

struct Move {
  CardData card;
  Holder to;
  int priority = 9;  // the smaller, the better
};

// Where the card should go, if anywhere. Cards of the stock and buried cards of the waste count as free.
std::optional<Holder> FindMoveForCard(const Table& table, const CardData& card);

// The best first. The card that last went up to a foundation is left alone as long as there is another move.
std::vector<Move> FindMoves(const Table& table, const std::optional<CardData>& lastDroppedCard = {});

struct Hint {
  enum Kind { kNoMoves, kMove, kDraw, kResetWaste };
  Kind kind = kNoMoves;
  Move move;
};
Hint FindHint(const Table& table, const std::optional<CardData>& lastDroppedCard = {});

// Every card in the columns is open, and there is one: the best moves, made one after another, win the game.
bool isAutoCompletePossible(const Table& table);

// The first move of a way on; none when the player is stuck. For one who draws so many cards at a time: of
// the stock and the waste only those count that come up in this pass or the next. The game can finish by
// itself with any of them.
std::optional<Move> FindWayOn(const Table& table, int cardsInDraw);
inline bool isAnyMoveLeft(const Table& table, int cardsInDraw) { return bool(FindWayOn(table, cardsInDraw)); }

}  // namespace SolitaireVelisk
