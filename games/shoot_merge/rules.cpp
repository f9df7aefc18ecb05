#include "games/shoot_merge/rules.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstdlib>
#include <tuple>
#include <utility>

#include "engine/scene/types.h"

namespace merge2048 {

namespace {

template <class T>
T& Of(std::array<std::vector<T>, kColumns>& columns, Cell cell) {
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
        for (Direction direction : kOrder) Of(neighbours_, {column, row}) += Equals({column, row}, direction);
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
        for (Cell cell : group) Of(fates, cell).slides = BestPartner(cell);
        Of(fates, Survivor(group)) = {int(group.size()) - 1, kNowhere};
      }
    }
    return isAny ? std::optional(fates) : std::nullopt;
  }

 private:
  bool Equals(Cell cell, Direction direction) const {
    const int value = At(board_, cell);
    return value >= 1 && value == At(board_, Beside(cell, direction));
  }

  // Empty when the brick belongs to a group that has been found before.
  std::vector<Cell> GroupFrom(Cell start) {
    std::vector<Cell> group;
    if (Of(isSeen_, start)) return group;
    Of(isSeen_, start) = true;
    group.push_back(start);
    for (size_t i = 0; i < group.size(); ++i) {
      const Cell cell = group[i];
      for (Direction direction : kOrder) {
        const Cell next = Beside(cell, direction);
        if (!Equals(cell, direction) || Of(isSeen_, next)) continue;
        Of(isSeen_, next) = true;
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

// --- The board ---

int At(const Board& board, Cell cell) {
  if (cell.column < 0 || cell.column >= kColumns || cell.row < 0) return 0;
  const std::vector<int>& column = board[size_t(cell.column)];
  return cell.row < int(column.size()) ? column[size_t(cell.row)] : 0;
}

int Count(const Board& board, int value) {
  int count = 0;
  for (const std::vector<int>& column : board) count += int(std::count(column.begin(), column.end(), value));
  return count;
}

int Highest(const Board& board) {
  int highest = 0;
  for (const std::vector<int>& column : board) {
    for (int value : column) highest = std::max(highest, value);
  }
  return highest;
}

int Tallest(const Board& board) {
  size_t most = 0;
  for (const std::vector<int>& column : board) most = std::max(most, column.size());
  return int(most);
}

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

// --- A round ---

std::map<int, int> Round::NoneMerged() {
  std::map<int, int> merged;
  for (int value = 2; value <= GameConstant::BrickMaxValue; value *= 2) merged[value] = 0;
  return merged;
}

void Round::Shoot(int column, int value) {
  board[size_t(column)].push_back(value);
  if (merging_) (*merging_)[size_t(column)].emplace_back();  // it waits for those
  m_LasetSelect = column;
  isFlying_ = true;
  isAtRest_ = false;
}

Happening Round::Next() {
  Happening next;
  if (std::exchange(isFlying_, false)) {
    next.landing = m_LasetSelect;
    depth = std::max(depth - HitValue, 0.f);
  }
  if (merging_) {
    Grow(*std::exchange(merging_, {}));
    next.kind = Happening::kGrowth;
  } else if (const std::optional<Fates> dropped = Clear()) {
    next.kind = Happening::kClearing;
    next.fates = *dropped;
  } else if ((merging_ = FindMerges(board, m_LasetSelect))) {
    next.kind = Happening::kMerge;
    next.fates = *merging_;
  }
  isAtRest_ = next.kind == Happening::kRest;
  return next;
}

void Round::Settle() {
  while (Next().kind != Happening::kRest) {
  }
}

void Round::Grow(const Fates& fates) {
  for (size_t column = 0; column < board.size(); ++column) {
    for (size_t row = 0; row < board[column].size(); ++row) {
      const int doublings = fates[column][row].doublings, made = board[column][row] << doublings;
      if (doublings == 0) continue;
      score += ScoreOf(made);
      depth = std::max(depth - float(Log2(made)) * CombineValue, 0.f);
      AddBrickNumDic(made);
    }
  }
  board = AfterMerges(board, fates);
}

// What has no entry isn't counted: all that is beyond the highest value.
void Round::AddBrickNumDic(int value) {
  if (const auto count = merged.find(value); count != merged.end()) ++count->second;
}

// What is beyond the highest value stays as an empty brick that never merges.
std::optional<Fates> Round::Clear() {
  if (Highest(board) <= GameConstant::BrickMaxValue) return {};
  Fates fates;
  for (size_t number = 0; number < board.size(); ++number) {
    std::vector<int>& column = board[number];
    const auto over = std::find_if(column.begin(), column.end(),
                                   [](int value) { return value > GameConstant::BrickMaxValue; });
    if (over != column.end()) *over = -1;
    for (int value : column) fates[number].push_back({0, value < 1 ? kNowhere : kBelow});
    std::erase_if(column, [](int value) { return value >= 1; });
  }
  depth = 0;
  return fates;
}

void Round::Sink(float speed, float seconds) {
  constexpr float kUnitsForSpeed = 6, kPart = 0.3f;
  depth += speed * seconds * kUnitsForSpeed;
  height += (-std::floor(depth) - height) * kPart;
}

void Round::Continue() {
  constexpr size_t kRowsLeft = 3;
  for (std::vector<int>& column : board) column.resize(std::min(column.size(), kRowsLeft));
  depth = 0;
}

bool Round::MayStillMerge() const {
  return Highest(board) > GameConstant::BrickMaxValue || FindMerges(board, m_LasetSelect);
}

float Round::Room() const {
  return height - float(GameConstant::BrickSize * Tallest(board) + GameConstant::GameOverHeight);
}

// --- What is shot ---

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
