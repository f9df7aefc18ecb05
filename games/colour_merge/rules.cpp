#include "games/colour_merge/rules.h"

#include <algorithm>

#include "kits/arcade/blocks/dealing.h"

namespace merge {

using arcade::Board;
using arcade::Cell;
using arcade::Content;
using arcade::Line;
using arcade::Piece;
using engine::Color;

namespace {

constexpr TetrimoColor kColors[] = {
    {"yellow", Color::Hex(0xFFC626), 0, 0, 4}, {"pink", Color::Hex(0xF4508F), 0, 0, 4},
    {"mint", Color::Hex(0x6BEBD2), 0, 0, 4},   {"blue", Color::Hex(0x35A6FA), 10, 6, 3},
    {"red", Color::Hex(0xA8281A), 22, 14, 2},  {"violet", Color::Hex(0x2C3FD6), 34, 24, 2},
};

constexpr TetrimoConfiguration kTetrimoConfigurations[] = {
    {"#", 3},  {"##", 3}, {"# #", 3}, {"###"},   {"# # #"},
    {"## #."}, {"## .#"}, {".# ##"},  {"#. ##"}, {"## ##", 0.5f},
};

constexpr Cell kDirections[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};  // up, down, left, right

template <bool isFirstRun>
Piece DrawPiece(engine::Random& random, int earlierDeals) {
  auto weight = [&](const TetrimoColor& color) {
    const int from = isFirstRun ? color.minPlacementToSpawnOnFirstTwoGames : color.minPlacementToSpawn;
    return earlierDeals >= from ? color.spawnProbability : 0;
  };
  Piece piece;
  for (Cell cell : arcade::CellsOf(
           arcade::PickByWeight(kTetrimoConfigurations, &TetrimoConfiguration::spawnProbability, random)
               .drawing)) {
    piece.push_back({cell, int(&arcade::PickByWeight(kColors, weight, random) - kColors) + 1});
  }
  return piece;
}

std::vector<Line> LargeGroups(const Board& board, std::span<const Cell> landed) {
  std::vector<Line> groups;
  for (Cell cell : landed) {
    const bool isTaken =
        std::ranges::any_of(groups, [&](const Line& group) { return std::ranges::count(group, cell); });
    if (board.IsFree(cell) || isTaken) continue;
    groups.push_back(GroupOf(board, cell));
  }
  std::erase_if(groups, [](const Line& group) { return group.size() < kMinInterlockedPiecesToTriggerMerge; });
  return groups;
}

arcade::Rules RulesWith(Piece (*drawPiece)(engine::Random&, int)) {
  return {
      .rows = 6, .columns = 6, .pointsPerClearedBlock = 1, .completed = LargeGroups, .drawPiece = drawPiece};
}

}  // namespace

const arcade::Rules kRules = RulesWith(DrawPiece<false>);
const arcade::Rules kFirstRunsRules = RulesWith(DrawPiece<true>);

std::span<const TetrimoColor> Colors() { return kColors; }
const TetrimoColor& ColorOf(Content number) { return kColors[number - 1]; }
std::span<const TetrimoConfiguration> TetrimoConfigurations() { return kTetrimoConfigurations; }

Line GroupOf(const Board& board, Cell seed) {
  Line group{seed};
  for (size_t i = 0; i < group.size(); ++i) {
    for (Cell direction : kDirections) {
      const Cell next = group[i] + direction;
      if (!board.Contains(next) || board.At(next) != board.At(seed) || std::ranges::count(group, next))
        continue;
      group.push_back(next);
    }
  }
  return group;
}

std::vector<std::vector<Slide>> WavesOf(const Line& group) {
  Line left = group;
  auto neighboursOf = [&](Cell cell) {
    Line found;
    for (Cell direction : kDirections) {
      if (std::ranges::count(left, cell + direction)) found.push_back(cell + direction);
    }
    return found;
  };
  std::vector<std::vector<Slide>> waves;
  while (!left.empty()) {
    std::vector<Slide> wave;
    auto add = [&](Cell cell, const Line& neighbours) {
      wave.push_back({cell, neighbours.empty() ? std::nullopt : std::optional(neighbours.front())});
    };
    for (Cell cell : left) {
      const Line neighbours = neighboursOf(cell);
      if (left.size() > 2 && neighbours.size() <= 1) add(cell, neighbours);
    }
    if (wave.empty()) add(left.front(), neighboursOf(left.front()));
    std::erase_if(left, [&](Cell cell) { return std::ranges::count(wave, cell, &Slide::from); });
    waves.push_back(std::move(wave));
  }
  return waves;
}

std::vector<Cell> TouchedBy(const Board& board, const arcade::Layout& layout, engine::Vec2 center,
                            float radius) {
  std::vector<Cell> touched;
  for (int row = 0; row < board.Rows(); ++row) {
    for (int column = 0; column < board.Columns(); ++column) {
      const Cell cell{row, column};
      const bool isNear = engine::Distance(center, layout.CenterOf(cell)) - kCellSize / 2 <= radius;
      if (!isNear || board.IsFree(cell) || std::ranges::count(touched, cell)) continue;
      std::ranges::copy(GroupOf(board, cell), std::back_inserter(touched));
    }
  }
  return touched;
}

}  // namespace merge
