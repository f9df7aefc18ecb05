#include "games/number_merge/rules.h"

#include <algorithm>
#include <numeric>

namespace mergeblock {

using Fixed = GameStaticData;

// --- Dealing ---

void Round::DealBoard(Random& chance) {
  columns.assign(Fixed::MergeColumn, {});
  for (int column = 0; column < Fixed::MergeColumn; ++column) {
    for (int line = 0; line < Fixed::MergeLine; ++line) {
      std::vector<int> numbers(Fixed::InitNumberMax - Fixed::InitNumberMin + 1);
      std::iota(numbers.begin(), numbers.end(), Fixed::InitNumberMin);
      std::erase_if(numbers, [&](int number) { return IsDealtBeside({column, line}, number); });
      columns[size_t(column)].push_back({chance.Pick(numbers)});
    }
  }
}

// Below or to the left, where blocks stand already.
bool Round::IsDealtBeside(Cell cell, int number) const {
  return (cell.line > 0 && At({cell.column, cell.line - 1}).number == number) ||
         (cell.column > 0 && At({cell.column - 1, cell.line}).number == number);
}

void Round::DealLesson() {
  columns.assign(Fixed::MergeColumn, {});
  for (int column = 0; column < Fixed::MergeColumn; ++column) {
    for (int number : Fixed::CourseNumbers[column]) columns[size_t(column)].push_back({number});
  }
  cards.assign(Fixed::CourseCards.begin(), Fixed::CourseCards.end());
}

void Round::DealCards(Random& chance) {
  while (cards.size() < Fixed::CardCount) cards.push_back(GetCardNumber(chance));
}

int Round::GetCardNumber(Random& chance) const {
  static constexpr float kShares[] = {Fixed::Proportion01, Fixed::Proportion02, Fixed::Proportion03,
                                      Fixed::Proportion04};
  static constexpr int kNumbers[] = {Fixed::CardNumber01, Fixed::CardNumber02, Fixed::CardNumber03,
                                     Fixed::CardNumber04};
  return kNumbers[chance.Weighted(kShares)];
}

int Round::GetMergeNumber(Random& chance) const {
  return chance.Int(1, std::max(Fixed::InitNumberMax, curMaxNumber - 3) + 1);
}

void Round::DrawDiamondStep(Random& chance) {
  mergeStep = 0;
  diamondNeedStep = chance.Int(Fixed::DiamondMinStep, Fixed::DiamondMaxStep);
}

// --- Moves ---

bool Round::PlayCard(Cell cell, Random& chance) {
  if (!Diamond()) ++mergeStep;
  const bool isCollected = CollectDiamond(cell, chance);
  RaiseNumber(cell, cards.front());
  cards.erase(cards.begin());
  played_ = cell;
  return isCollected;
}

std::optional<Happening> Round::Next(Random& chance) {
  for (const auto& column : columns) {
    if (column.size() < Fixed::MergeLine) return Refill(chance);
  }
  const std::optional<Cell> played = std::exchange(played_, std::nullopt);
  if (played && At(*played).number < 1) return Remove({*played}, chance);
  const std::optional<Chain> chain = played ? GetMergeItemsBaseTarget(*played) : GetMergeItemsBaseStart();
  if (!chain) return std::nullopt;
  return Merge(*chain, chance);
}

Happening Round::Merge(const Chain& chain, Random& chance) {
  Happening merge{Happening::kMerge, chain, {}, {}};
  for (const MergeStepData& step : chain.steps) merge.cells.push_back(step.merge);
  for (Cell cell : merge.cells) {
    if (CollectDiamond(cell, chance)) merge.diamond = cell;
  }
  if (CollectDiamond(chain.target, chance)) merge.diamond = chain.target;
  curScore += chain.Score();
  RaiseNumber(chain.target, 1);
  Take(merge.cells);
  if (cards.size() < Fixed::CardCount) cards.push_back(GetCardNumber(chance));
  return merge;
}

Happening Round::Remove(const std::vector<Cell>& cells, Random& chance) {
  Happening removal{Happening::kRemoval, {}, cells, {}};
  for (Cell cell : cells) {
    if (CollectDiamond(cell, chance)) removal.diamond = cell;
  }
  Take(cells);
  return removal;
}

Happening Round::Refill(Random& chance) {
  Happening refill;
  for (int column = 0; column < Fixed::MergeColumn; ++column) {
    std::vector<Block>& blocks = columns[size_t(column)];
    while (blocks.size() < Fixed::MergeLine) {
      refill.cells.push_back({column, int(blocks.size())});
      blocks.push_back({GetMergeNumber(chance)});
    }
  }
  if (!Diamond() && mergeStep >= diamondNeedStep) Change(chance.Pick(refill.cells)).isDiamond = true;
  return refill;
}

void Round::RaiseNumber(Cell cell, int by) {
  Change(cell).number += by;
  curMaxNumber = std::max(curMaxNumber, At(cell).number);
}

bool Round::CollectDiamond(Cell cell, Random& chance) {
  if (!std::exchange(Change(cell).isDiamond, false)) return false;
  rewardDiamond += Fixed::MergeReward;
  DrawDiamondStep(chance);
  return true;
}

// From the top down, so that no cell moves before its turn.
void Round::Take(std::vector<Cell> cells) {
  std::sort(cells.begin(), cells.end(), [](Cell a, Cell b) { return a.line > b.line; });
  for (Cell cell : cells) {
    std::vector<Block>& column = columns[size_t(cell.column)];
    column.erase(column.begin() + cell.line);
  }
}

// --- Questions ---

std::vector<Cell> Round::CellsWith(int number) const {
  std::vector<Cell> found;
  for (int column = 0; column < Fixed::MergeColumn; ++column) {
    for (int line = int(columns[size_t(column)].size()) - 1; line >= 0; --line) {
      if (At({column, line}).number == number) found.push_back({column, line});
    }
  }
  return found;
}

std::optional<Chain> Round::GetMergeItemsBaseTarget(Cell start) const {
  Chain chain{start, At(start).number, {}, 0};
  Visit(start, 1, chain);
  if (chain.Count() < Fixed::MinMergeCount) return std::nullopt;
  return chain;
}

// Goes as deep as it can before it turns back: that decides how long each block waits before it slides.
void Round::Visit(Cell from, int step, Chain& chain) const {
  for (auto [right, up] : {std::pair{1, 0}, {0, -1}, {-1, 0}, {0, 1}}) {
    const Cell cell{from.column + right, from.line + up};
    if (cell.column < 0 || cell.column >= Fixed::MergeColumn) continue;
    if (cell.line < 0 || cell.line >= Fixed::MergeLine) continue;
    if (At(cell).number != chain.number || cell == chain.target) continue;
    auto isCell = [&](const MergeStepData& known) { return known.merge == cell; };
    if (std::any_of(chain.steps.begin(), chain.steps.end(), isCell)) continue;
    chain.stepCount = std::max(chain.stepCount, step);
    chain.steps.push_back({from, cell, step});
    Visit(cell, step + 1, chain);
  }
}

std::optional<Chain> Round::GetMergeItemsBaseStart() const {
  for (int line = Fixed::MergeLine - 1; line >= 0; --line) {
    for (int column = 0; column < Fixed::MergeColumn; ++column) {
      if (std::optional<Chain> chain = GetMergeItemsBaseTarget({column, line})) return chain;
    }
  }
  return std::nullopt;
}

std::optional<Cell> Round::Diamond() const {
  for (int column = 0; column < int(columns.size()); ++column) {
    const std::vector<Block>& blocks = columns[size_t(column)];
    for (int line = 0; line < int(blocks.size()); ++line) {
      if (blocks[size_t(line)].isDiamond) return Cell{column, line};
    }
  }
  return std::nullopt;
}

}  // namespace mergeblock
