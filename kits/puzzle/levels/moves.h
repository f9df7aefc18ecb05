// The moves of one attempt.
#pragma once

#include <optional>
#include <vector>

namespace puzzle {

// Gives moves back one by one, the last one first, to be played backwards, and again, to be played anew.
template <class Move>
class MoveHistory {
 public:
  // What was undone before is forgotten.
  void Add(Move move) {
    moves_.resize(size_t(count_));
    moves_.push_back(std::move(move));
    ++count_;
  }
  std::optional<Move> Undo() {
    if (count_ == 0) return std::nullopt;
    return moves_[size_t(--count_)];
  }
  std::optional<Move> Redo() {
    if (count_ == int(moves_.size())) return std::nullopt;
    return moves_[size_t(count_++)];
  }
  int Count() const { return count_; }
  bool CanRedo() const { return count_ < int(moves_.size()); }
  const Move* Last() const { return count_ > 0 ? &moves_[size_t(count_ - 1)] : nullptr; }

 private:
  std::vector<Move> moves_;
  int count_ = 0;  // of those that stand
};

}  // namespace puzzle
