// Finds moves: for a tapped card, for hints, and for finishing the game by itself.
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
// The best move that doesn't lead away from the way on: so hints don't go in a circle.
Hint FindHint(const Table& table, int cardsInDraw, const std::optional<CardData>& lastDroppedCard = {});

// Every card in the columns is open, and there is one: the best moves, made one after another, win the game.
bool isAutoCompletePossible(const Table& table);

}  // namespace SolitaireVelisk
