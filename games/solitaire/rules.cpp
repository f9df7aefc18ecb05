#include "games/solitaire/rules.h"

#include <algorithm>

namespace SolitaireVelisk {

using enum CardPlaceType;

void Game::Deal(const std::vector<CardData>& deal) {
  table_.Deal(deal);
  history_ = {};
  lastDroppedCard_.reset();
  moves = points = 0;
}

bool Game::Restore(const SavedData& saved) {
  constexpr int kTooFewCards = 35;
  if (saved.TotalCards() <= kTooFewCards) return false;
  table_.Restore(saved);
  history_ = CardHistory(saved.history);
  lastDroppedCard_.reset();
  return true;
}

SavedData Game::Saved() const {
  SavedData saved = table_.Saved();
  saved.history = history_.Moves();
  return saved;
}

bool Game::DropCardTo(const CardData& card, const Holder& to) {
  if (!table_.isCanDrop(card, to)) return false;
  const Table::Spot spot = table_.Find(card);
  const MoveData move = {table_.PileAt(spot)[spot.index], table_.HolderOf(card)};
  bool uncovered = table_.Drop(card, to);
  history_.Add({move, uncovered});
  Score(card, spot.type, to);
  ++moves;
  return true;
}

// A move that is being counted stands in the history already, and one that is taken back still does.
void Game::Score(const CardData& card, CardPlaceType from, const Holder& to) {
  const CardPlaceType target = table_.Find(to).type;
  if (target == FOUNDATION && from != FOUNDATION) {
    points += pointsOnFoundation;
    lastDroppedCard_ = card;
  } else if (target != FOUNDATION && from == FOUNDATION) {
    points += pointsOnFoundationRemove;
  } else if (target == PLACE && to.isCard && !history_.isInHistory(card, to)) {
    points += pointsOnMove;
  }
  points = std::max(points, 0);
}

Game::StockTap Game::TapStock(int cards) {
  if (table_.Hand().empty() && table_.Waste().empty()) return StockTap::kNothing;
  if (table_.Hand().empty()) {
    table_.Recycle();
    ++moves;
    return StockTap::kRecycled;
  }
  for (; cards > 0 && !table_.Hand().empty(); --cards) {
    table_.Draw();
    ++moves;
  }
  return StockTap::kDrawn;
}

std::optional<MoveData> Game::Undo() {
  while (!history_.isEmpty()) {
    const auto [move, uncovered] = history_.Newest();
    const CardPlaceType from = table_.Find(move.card).type;
    bool isUndone = table_.TakeBack(move.card, move.to, uncovered);
    if (isUndone) Score(move.card, from, move.to);
    history_.RemoveNewest();
    if (!isUndone) continue;  // damaged data: the move belongs to another table
    ++moves;
    return move;
  }
  return {};
}

bool Game::IsGameCompleted() const {
  for (int id = 0; id < kFoundations; ++id) {
    const Pile& pile = table_.Foundation(id);
    if (pile.empty() || pile.back().rank != Ranks::K) return false;
  }
  return true;
}

bool Game::CountWin() {
  points += pointsForWin;
  const bool isNewBest = points > pointsBest;
  pointsBest = std::max(pointsBest, points);
  if (moves < movesBest || movesBest < 1) movesBest = moves;
  return isNewBest;
}

}  // namespace SolitaireVelisk
