#include "games/shoot_merge/rules.h"

#include <algorithm>
#include <bit>
#include <cstdlib>
#include <tuple>

#include "engine/scene/types.h"

namespace merge2048 {

namespace {

struct Cell {
  int column = 0, row = 0;
};

template <class Columns>
auto& At(Columns& columns, Cell cell) {
  return columns[size_t(cell.column)][size_t(cell.row)];
}

// In the order in which a brick looks for its best partner: of two equally good ones the later counts.
constexpr std::array<Direction, 4> kOrder{kLeft, kRight, kBelow, kAbove};

Cell Beside(Cell cell, Direction direction) {
  switch (direction) {
    case kLeft:
      return {cell.column - 1, cell.row};
    case kRight:
      return {cell.column + 1, cell.row};
    case kAbove:
      return {cell.column, cell.row - 1};
    case kBelow:
      return {cell.column, cell.row + 1};
    default:
      return cell;
  }
}

// One look at the board: how many equal neighbours each brick has, and the groups that they form.
class Search {
 public:
  Search(const Board& board, int lastShot) : board_(board), lastShot_(lastShot) {
    for (int column = 0; column < kColumns; ++column) {
      const int rows = int(board[size_t(column)].size());
      neighbours_[size_t(column)].resize(size_t(rows));
      isSeen_[size_t(column)].resize(size_t(rows));
      for (int row = 0; row < rows; ++row) {
        for (Direction direction : kOrder) At(neighbours_, {column, row}) += Equals({column, row}, direction);
      }
    }
  }

  std::optional<Fates> Run() {
    Fates fates;
    bool isAny = false;
    for (int column = 0; column < kColumns; ++column)
      fates[size_t(column)].resize(board_[size_t(column)].size());
    for (int column = 0; column < kColumns; ++column) {
      for (int row = 0; row < int(board_[size_t(column)].size()); ++row) {
        const std::vector<Cell> group = GroupFrom({column, row});
        if (group.size() < 2) continue;
        isAny = true;
        for (Cell cell : group) At(fates, cell).slides = BestPartner(cell);
        At(fates, Survivor(group)) = {int(group.size()) - 1, kNowhere};
      }
    }
    return isAny ? std::optional(fates) : std::nullopt;
  }

 private:
  bool Equals(Cell cell, Direction direction) const {
    const Cell other = Beside(cell, direction);
    return other.column >= 0 && other.column < kColumns && other.row >= 0 &&
           other.row < int(board_[size_t(other.column)].size()) && At(board_, cell) >= 1 &&
           At(board_, cell) == At(board_, other);
  }

  // Empty when the brick belongs to a group that has been found before.
  std::vector<Cell> GroupFrom(Cell start) {
    std::vector<Cell> group;
    if (At(isSeen_, start)) return group;
    At(isSeen_, start) = true;
    group.push_back(start);
    for (size_t i = 0; i < group.size(); ++i) {
      const Cell cell = group[i];
      for (Direction direction : kOrder) {
        const Cell next = Beside(cell, direction);
        if (!Equals(cell, direction) || At(isSeen_, next)) continue;
        At(isSeen_, next) = true;
        group.push_back(next);
      }
    }
    return group;
  }

  Direction BestPartner(Cell cell) const {
    Direction best = kNowhere;
    int most = 0;
    for (Direction direction : kOrder) {
      if (!Equals(cell, direction)) continue;
      const int count = At(neighbours_, Beside(cell, direction));
      if (count < most) continue;
      most = count;
      best = direction;
    }
    return best;
  }

  // Whether nothing in its neighbourhood is a better place to meet.
  bool CanStay(Cell cell) const {
    const Direction partner = BestPartner(cell);
    const int own = At(neighbours_, cell), best = At(neighbours_, Beside(cell, partner));
    if (own != best) return own > best;
    return partner == kBelow || (partner == kRight && cell.column >= lastShot_) ||
           (partner == kLeft && cell.column <= lastShot_);
  }

  Cell Survivor(const std::vector<Cell>& group) const {
    const auto rank = [&](Cell cell) {
      return std::tuple(!CanStay(cell), -At(neighbours_, cell), std::abs(cell.column - lastShot_), cell.row,
                        cell.column);
    };
    return *std::min_element(group.begin(), group.end(), [&](Cell a, Cell b) { return rank(a) < rank(b); });
  }

  const Board& board_;
  int lastShot_;
  std::array<std::vector<int>, kColumns> neighbours_;
  std::array<std::vector<char>, kColumns> isSeen_;
};

}  // namespace

std::optional<Fates> FindMerges(const Board& board, int lastShot) { return Search(board, lastShot).Run(); }

Board AfterMerges(const Board& board, const Fates& fates) {
  Board after;
  for (size_t column = 0; column < after.size(); ++column) {
    for (size_t row = 0; row < board[column].size(); ++row) {
      const Fate& fate = fates[column][row];
      if (fate.slides == kNowhere) after[column].push_back(board[column][row] << fate.doublings);
    }
  }
  return after;
}

int Log2(int value) { return std::bit_width(unsigned(value)) - 1; }

ValueTable ClassicValues() {
  ValueTable values;
  for (int value = 2; value <= 64; value *= 2) values.push_back({value, 100});
  return values;
}

int DrawValue(const ValueTable& values, engine::Random& random) {
  const auto isDrawn = [](const ValuePer& entry) { return entry.Value <= GameConstant::BrickMaxValue; };
  int total = 0;
  for (const ValuePer& entry : values) total += isDrawn(entry) ? entry.Per : 0;
  int rest = random.Int(0, total);
  for (const ValuePer& entry : values) {
    if (!isDrawn(entry)) continue;
    if (rest < entry.Per) return entry.Value;
    rest -= entry.Per;
  }
  return 0;
}

REGISTER_RECORD(ValuePer, Value, Per);

}  // namespace merge2048
