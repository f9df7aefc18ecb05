// Makes the levels of the sliding tiles:
//
//   sliding_tiles_levels games/sliding_tiles/content
//
// A track is laid at random and its tiles are pushed about. A level is kept when the solver needs just as
// many slides as the plan wants there; with stars, when a shorter way leads past some of them. The same
// program always makes the same levels.
#include <atomic>
#include <iostream>
#include <thread>

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/store/files.h"
#include "engine/store/texts.h"
#include "games/sliding_tiles/rules.h"
#include "games/sliding_tiles/saved.h"

namespace roll {
namespace {

constexpr int kSize = 4;
constexpr Path kSides[] = {Path::Up, Path::Down, Path::Left, Path::Right};

class Maker {
 public:
  explicit Maker(uint64_t seed) : dice_(seed) {}

  Level Make(Level::LevelMode mode, int slides, bool hasShortcut) {
    while (true) {
      Level level;
      level.mode = mode;
      level.size = kSize;
      if (!Lay(level, slides, hasShortcut)) continue;
      Push(level, slides * 3 + 4);
      if (!Grid(level).Track().empty()) continue;
      if (hasShortcut) {
        // One that is very short would end the level before the player has seen the stars.
        const auto shortcut = Solve(level, 0, 100'000);
        if (!shortcut || int(shortcut->size()) >= slides || int(shortcut->size()) < slides / 2) continue;
      }
      const int stars = mode == Level::Star ? 3 : 0;
      const auto way = Solve(level, stars, 400'000);
      if (!way || int(way->size()) != slides) continue;
      Grid grid(level);
      for (AMove move : *way) grid.Move(move);
      level.hintPath = grid.Track();
      if (mode == Level::Classic) level.targetMove = slides;
      return level;
    }
  }

 private:
  int Below(int count) { return dice_.Below(count); }

  bool Lay(Level& level, int slides, bool hasShortcut) {
    const int wanted = std::min(5 + slides / 2 + Below(3), hasShortcut ? 9 : 11);
    std::vector<Cell> track{{Below(kSize), Below(kSize)}};
    while (int(track.size()) < wanted) {
      std::vector<Cell> open;
      for (Path side : kSides) {
        const Cell next = track.back() + GetPathVector(side);
        if (next.x >= 0 && next.y >= 0 && next.x < kSize && next.y < kSize &&
            std::find(track.begin(), track.end(), next) == track.end())
          open.push_back(next);
      }
      if (open.empty()) return false;
      track.push_back(open[size_t(Below(int(open.size())))]);
    }
    level.maps.assign(kSize * kSize, {});
    int toFix = Below(3);
    for (size_t i = 0; i < track.size(); ++i) {
      TileP& tile = level.maps[size_t(track[i].y * kSize + track[i].x)];
      const bool isEnd = i + 1 == track.size();
      tile.type = i == 0 ? TileP::Start : isEnd ? TileP::Goal : TileP::Normal;
      if (tile.type == TileP::Normal && toFix > 0 && Below(4) == 0) {
        tile.type = TileP::Fixed;
        --toFix;
      }
      for (Path side : kSides) {
        const Cell next = track[i] + GetPathVector(side);
        if ((i > 0 && next == track[i - 1]) || (!isEnd && next == track[i + 1])) tile.paths.push_back(side);
      }
    }
    if (level.mode == Level::Star) {
      for (int stars = 0; stars < 3;) {
        const Cell cell = track[size_t(1 + Below(int(track.size()) - 2))];
        TileP& tile = level.maps[size_t(cell.y * kSize + cell.x)];
        if (!std::exchange(tile.hasStar, true)) ++stars;
      }
    }
    // The rest: a few holes, bare tiles, and pieces of track that lead astray.
    const int tracks = hasShortcut ? 2 : 1;  // of three
    std::vector<size_t> rest;
    for (size_t i = 0; i < level.maps.size(); ++i) {
      if (level.maps[i].type == TileP::None) rest.push_back(i);
    }
    const size_t holes = size_t(slides < 4 ? 3 + Below(3) : 2 + Below(2));
    while (rest.size() > holes) {
      const size_t pick = size_t(Below(int(rest.size())));
      TileP& tile = level.maps[rest[pick]];
      tile.type = TileP::Normal;
      if (Below(3) < tracks) {
        const int first = Below(4), second = (first + 1 + Below(3)) % 4;
        tile.paths = {Path(std::min(first, second)), Path(std::max(first, second))};
      }
      rest.erase(rest.begin() + long(pick));
    }
    return true;
  }

  void Push(Level& level, int times) {
    AMove last;
    for (int i = 0; i < times; ++i) {
      const Grid grid(level);
      std::vector<AMove> moves;
      for (int cell = 0; cell < kSize * kSize; ++cell) {
        for (Path side : kSides) {
          const Cell from{cell % kSize, cell / kSize}, step = GetPathVector(side);
          if (grid.CanMove(from, step) && AMove{from + step, from} != last)
            moves.push_back({from, from + step});
        }
      }
      if (moves.empty()) return;
      last = moves[size_t(Below(int(moves.size())))];
      std::swap(level.maps[size_t(last.fromPosition.y * kSize + last.fromPosition.x)],
                level.maps[size_t(last.toPosition.y * kSize + last.toPosition.x)]);
    }
  }

  engine::Random dice_;
};

// The slides that a level needs: they rise through a world, in the first one quickly at its beginning, and
// each world begins a little easier than the one before it has ended.
int SlidesOf(int world, int level) {
  constexpr int kFirst[] = {3, 5, 7, 9}, kLevelsOfAStep = 12;
  const int slides = kFirst[world] + level / kLevelsOfAStep;
  return world == 0 ? std::min(slides, 1 + level / 3) : slides;
}

// The first levels are simple. From here on the stars ask for a longer way than the goal does.
bool HasShortcut(Level::LevelMode mode, int world, int level) {
  constexpr int kFirst = 9;
  return mode == Level::Star && (world > 0 || level >= kFirst);
}

}  // namespace
}  // namespace roll

int main(int count, char** words) {
  using namespace roll;
  if (count != 2) {
    std::cerr << "sliding_tiles_levels FOLDER\n";
    return 2;
  }
  std::atomic<int> next = 0;
  constexpr int kAll = 2 * Const::NUMWORLD * Const::NUMLEVEL;
  std::vector<engine::NamedText> levels(kAll);
  std::vector<std::thread> threads;
  for (unsigned i = 0; i < 6; ++i) {
    threads.emplace_back([&] {
      for (int at = kAll - 1 - next++; at >= 0; at = kAll - 1 - next++) {
        const int level = at % Const::NUMLEVEL, world = at / Const::NUMLEVEL % Const::NUMWORLD;
        const auto mode = Level::LevelMode(at / Const::NUMLEVEL / Const::NUMWORLD);
        levels[size_t(at)] = {
            engine::Join("Level_", level),
            WriteLevel(
                Maker(uint64_t(at) + 1).Make(mode, SlidesOf(world, level), HasShortcut(mode, world, level)))};
      }
    });
  }
  for (std::thread& thread : threads) thread.join();
  for (int at = 0; at < kAll; at += Const::NUMLEVEL) {
    const auto mode = Level::LevelMode(at / Const::NUMLEVEL / Const::NUMWORLD);
    const auto first = levels.begin() + at;
    engine::WriteFile(engine::Join(words[1], "/", NameOf(mode), "/World_",
                                   at / Const::NUMLEVEL % Const::NUMWORLD, ".texts"),
                      engine::WriteTexts({first, first + Const::NUMLEVEL}));
  }
}
