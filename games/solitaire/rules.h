// A game of solitaire without a screen: the cards, the moves that can be taken back, and the score.
//
// The scene shows it and decides nothing. Each change is made here at once and whole; the cards on the screen
// then fly, fan and turn over until they lie as Cards() says. So it may be saved, or the program killed, in
// the middle of any animation. CardController holds the Game, the CardsSaver and the counters that show its
// score; a CardPlaceable names itself to it with a Holder, and a Card with its suit and rank.
#pragma once

#include <optional>
#include <vector>

#include "games/solitaire/history.h"
#include "games/solitaire/table.h"

namespace SolitaireVelisk {

class Game {
 public:
  int pointsForWin = 3000;
  int pointsOnFoundation = 10;
  int pointsOnFoundationRemove = -10;
  int pointsOnMove = 5;  // onto a card of a column that the moved card has not left before

  int moves = 0, movesBest = 0;  // no best yet: 0
  int points = 0, pointsBest = 0;

  // Begins anew; the best values stay.
  void Deal(const std::vector<CardData>& deal);
  // Goes on with a stored table; moves and points stay. False, and nothing changes, when too much of it is
  // missing.
  bool Restore(const SavedData& saved);
  SavedData Saved() const;

  const Table& Cards() const { return table_; }
  // The card that last went up to a foundation: what FindMoves leaves alone.
  const std::optional<CardData>& LastDroppedCard() const { return lastDroppedCard_; }

  // The player, or the automatic finish, moves a card and those that lie on it. False: the rules refuse it.
  bool DropCardTo(const CardData& card, const Holder& to);

  enum class StockTap { kNothing, kDrawn, kRecycled };
  // Draws so many cards, or what is left of them; turns the waste over when the stock is empty.
  StockTap TapStock(int cards);

  // Takes back the newest move by DropCardTo and returns it; none when there is none. Points for moves
  // between columns stay.
  std::optional<MoveData> Undo();
  bool isUndoPossible() const { return !history_.isEmpty(); }

  bool IsGameCompleted() const;
  bool CountWin();  // whether it has the best score so far

  // How many of the newest waste cards the player may pick up.
  void SetPlayableInWaste(int cards) { table_.playableInWaste = cards; }

 private:
  void Score(const CardData& card, CardPlaceType from, const Holder& to);

  Table table_;
  CardHistory history_;
  std::optional<CardData> lastDroppedCard_;
};

}  // namespace SolitaireVelisk
