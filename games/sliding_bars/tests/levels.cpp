// The levels as players get them.
#include <gtest/gtest.h>

#include <set>

#include "engine/play.h"
#include "games/sliding_bars/saved.h"
#include "games/sliding_bars/solver.h"

namespace unblockbar {
namespace {

struct NamedLevel {
  std::string name;
  Level level;
};

// Through the game's own loader.
const std::vector<NamedLevel>& AllLevels() {
  static const std::vector<NamedLevel> levels = [] {
    Play play("sliding_bars");
    std::vector<NamedLevel> all;
    for (int world = 1; world <= Const::NUM_WORLDS; ++world) {
      for (int number = 1; number <= Const::WORLD_LEVELS[size_t(world - 1)]; ++number)
        all.push_back({Join("world ", world, ", level ", number), Utils::LoadLevelJson(world, number)});
    }
    return all;
  }();
  return levels;
}

// The drags to the exit, found by trying all that the board allows.
int FewestDrags(const Level& level) {
  auto places = [](const Board& board) {
    std::vector<int> all;
    for (const BarInfo& bar : board.Bars()) all.push_back(bar.IsHorizontal() ? bar.pos.x : bar.pos.y);
    return all;
  };
  std::set<std::vector<int>> seen{places(Board(level))};
  std::vector<Level> reached{level};
  for (int drags = 1; !reached.empty(); ++drags) {
    std::vector<Level> next;
    for (const Level& from : reached) {
      for (int bar = 0; bar < int(from.bars.size()); ++bar) {
        for (int cells = -level.matrix; cells <= level.matrix; ++cells) {
          Board board(from);
          if (!board.Move({bar, cells})) continue;
          if (board.IsSolved()) return drags;
          if (seen.insert(places(board)).second) next.push_back({0, level.matrix, board.Bars()});
        }
      }
    }
    reached = std::move(next);
  }
  return 0;
}

TEST(Levels, AreSolvedWithTheDragsTheyPromise) {
  EXPECT_EQ(AllLevels().size(), 256u);
  for (const auto& [name, level] : AllLevels()) {
    std::vector<Drag> way = Solve(level);
    EXPECT_EQ(int(way.size()), level.move) << name;
    Board board(level);
    for (Drag drag : way) {
      EXPECT_FALSE(board.IsSolved()) << name;
      EXPECT_TRUE(board.Move(drag)) << name;
    }
    EXPECT_TRUE(board.IsSolved()) << name;
  }
}

TEST(Levels, HaveNoShorterWayThatTheSolverMisses) {
  for (size_t i = 0; i < AllLevels().size(); i += 17) {
    const auto& [name, level] = AllLevels()[i];
    EXPECT_EQ(FewestDrags(level), level.move) << name;
  }
}

TEST(Levels, RiseFromEasyToHardWithoutRepeating) {
  int longest = 3;
  std::set<std::multiset<std::tuple<bool, int, int>>> known;  // the bars of each row and column
  for (const auto& [name, level] : AllLevels()) {
    EXPECT_GE(level.move, longest) << name;
    EXPECT_LE(level.move, longest + 2) << name;
    longest = level.move;
    std::multiset<std::tuple<bool, int, int>> bars;
    for (const BarInfo& bar : level.bars) {
      EXPECT_EQ(std::min(bar.size.x, bar.size.y), 1) << name;
      EXPECT_TRUE(!bar.IsTarget() || bar.pos.y == level.matrix / 2) << name << ": the exit is in another row";
      bars.emplace(bar.IsHorizontal(), bar.IsHorizontal() ? bar.pos.y : bar.pos.x,
                   std::max(bar.size.x, bar.size.y));
    }
    EXPECT_TRUE(known.insert(bars).second) << name << " has the bars of an earlier level";
  }
}

}  // namespace
}  // namespace unblockbar
