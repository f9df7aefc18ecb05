// The moves that can be taken back, the newest last.
#pragma once

#include <vector>

#include "games/solitaire/cards.h"

namespace SolitaireVelisk {

class CardHistory {
 public:
  struct Record {
    MoveData move;
    bool uncovered = false;  // the move turned up the card that it left
  };

  CardHistory() = default;
  // All moves since the deal, as stored.
  explicit CardHistory(const std::vector<MoveData>& moves);

  bool isEmpty() const { return records_.empty(); }
  const Record& Newest() const { return records_.back(); }
  void Add(const Record& record) { records_.push_back(record); }
  void RemoveNewest() { records_.pop_back(); }

  // Whether the card once left that holder.
  bool isInHistory(const CardData& moved, const Holder& from) const;
  std::vector<MoveData> Moves() const;

 private:
  std::vector<Record> records_;
};

}  // namespace SolitaireVelisk
