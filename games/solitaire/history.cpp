#include "games/solitaire/history.h"

#include <algorithm>
#include <set>

namespace SolitaireVelisk {

// What a stored move uncovered is not stored, but follows from the moves before it: a card that never moved
// lay where it was dealt, on a closed card.
CardHistory::CardHistory(const std::vector<MoveData>& moves) {
  std::set<std::pair<Suits, Ranks>> moved;
  for (const MoveData& move : moves) {
    const bool isFirst = moved.emplace(move.card.suit, move.card.rank).second;
    records_.push_back({move, move.to.isCard && isFirst});
  }
}

bool CardHistory::isInHistory(const CardData& moved, const Holder& from) const {
  return std::any_of(records_.begin(), records_.end(), [&](const Record& record) {
    return record.move.card.Is(moved) && record.move.to == from;
  });
}

std::vector<MoveData> CardHistory::Moves() const {
  std::vector<MoveData> moves;
  for (const Record& record : records_) moves.push_back(record.move);
  return moves;
}

}  // namespace SolitaireVelisk
