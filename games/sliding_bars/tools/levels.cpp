// Makes the levels of the sliding bars:
//
//   sliding_bars_levels games/sliding_bars/content/Levels
//
// Many walks change one random board bar by bar so that its way out grows longer, and keep a level each time
// it has. From all that they found, the plan below picks the levels that differ most. The same program always
// makes the same levels; it takes some minutes.
#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <iostream>
#include <thread>
#include <tuple>

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/store/files.h"
#include "engine/store/texts.h"
#include "games/sliding_bars/solver.h"

namespace unblockbar {
namespace {

using engine::Random;
using Utils::Cells;

constexpr int kLevelsInWorld = 64;

// The levels in their order, over all worlds: the drags they need rise evenly through each stretch.
struct Stretch {
  int levels, matrix, firstMove, lastMove;
};
constexpr Stretch kPlan[] = {
    // World 1
    {4, 4, 3, 4},
    {18, 5, 4, 7},
    {42, 6, 6, 10},
    // World 2
    {64, 6, 10, 18},
    // World 3
    {64, 6, 18, 27},
    // World 4
    {48, 6, 27, 37},
    {16, 6, 38, 46},
};

struct Search {
  int matrix, walks, steps, bars;
};
constexpr Search kSearches[] = {{4, 400, 60, 4}, {5, 400, 150, 6}, {6, 400, 900, 9}};

// Boards with more positions than this have few bars and short ways out.
constexpr size_t kMostPositions = 30'000;

// --- Finding levels ---

bool AddBar(Level& level, Random& random) {
  for (int attempt = 0; attempt < 50; ++attempt) {
    int length = random.Chance(0.35) ? 3 : 2;
    BarInfo bar{"-", {}, random.Chance(0.5) ? Cells{length, 1} : Cells{1, length}};
    bar.pos = {random.Below(level.matrix - bar.size.x + 1), random.Below(level.matrix - bar.size.y + 1)};
    bool barsTheExit = bar.IsHorizontal() && bar.pos.y == level.matrix / 2;
    bool fits = std::none_of(level.bars.begin(), level.bars.end(), [&](auto& o) { return o.Overlaps(bar); });
    if (!fits || barsTheExit) continue;
    level.bars.push_back(bar);
    return true;
  }
  return false;
}

// The target bar is the first one and stays.
void RemoveBar(Level& level, Random& random) {
  if (level.bars.size() > 1) level.bars.erase(level.bars.begin() + random.Int(1, int(level.bars.size())));
}

Level Changed(Level level, Random& random) {
  switch (random.Below(4)) {
    case 0:
      AddBar(level, random);
      break;
    case 1:
      RemoveBar(level, random);
      break;
    case 2:
      RemoveBar(level, random);
      AddBar(level, random);
      break;
    case 3:
      RemoveBar(level, random);
      AddBar(level, random);
      AddBar(level, random);
      break;
  }
  return level;
}

// The hardest level of these bars; `move` is 0 when there is none.
Level Hardest(const Level& bars) {
  Positions positions(bars, kMostPositions);
  return positions.Count() == 0 ? Level{} : positions.Farthest();
}

// Without the bars that make no way longer.
Level Thinned(Level level) {
  for (size_t i = 1; i < level.bars.size();) {
    Level thinner = level;
    thinner.bars.erase(thinner.bars.begin() + i);
    thinner = Hardest(thinner);
    if (thinner.move >= level.move) {
      level = thinner;
      i = 1;
    } else {
      ++i;
    }
  }
  return level;
}

std::vector<Level> Walk(const Search& search, uint64_t seed) {
  Random random(seed);
  Level level{0, search.matrix, {{"0", {0, search.matrix / 2}, {2, 1}}}};
  for (int i = 0; i < search.bars; ++i) AddBar(level, random);

  std::vector<Level> found;
  int longest = 0;
  for (int step = 0; step < search.steps; ++step) {
    Level next = Hardest(Changed(level, random));
    if (next.move == 0) continue;
    int setback = 0;  // how much shorter the way may become: less and less
    while (random.Chance(0.4 * (search.steps - step) / search.steps)) ++setback;
    if (next.move + setback < level.move) continue;
    level = next;
    if (level.move <= longest) continue;
    longest = level.move;
    found.push_back(Thinned(level));
  }
  return found;
}

std::vector<Level> FindLevels(const Search& search) {
  std::vector<std::vector<Level>> found(search.walks);
  std::atomic<int> next = 0;
  std::vector<std::jthread> workers(std::max(1u, std::thread::hardware_concurrency()));
  for (auto& worker : workers) {
    worker = std::jthread([&] {
      for (int walk; (walk = next++) < search.walks;) found[walk] = Walk(search, uint64_t(walk) + 1);
    });
  }
  workers.clear();

  std::vector<Level> all;
  for (auto& levels : found) all.insert(all.end(), levels.begin(), levels.end());
  return all;
}

// --- Choosing among them ---

int SharedBars(const std::vector<BarInfo>& a, std::vector<BarInfo> b) {
  int shared = 0;
  for (const BarInfo& bar : a) {
    auto twin = std::find_if(b.begin(), b.end(), [&](const BarInfo& o) {
      return o.size == bar.size && (bar.IsHorizontal() ? o.pos.y == bar.pos.y : o.pos.x == bar.pos.x);
    });
    if (twin == b.end()) continue;
    b.erase(twin);
    ++shared;
  }
  return shared;
}

// 1 when both have the same bars in the same rows and columns, perhaps upside down.
float Likeness(const Level& a, const Level& b) {
  if (a.matrix != b.matrix) return 0;
  std::vector<BarInfo> turned = b.bars;
  for (BarInfo& bar : turned) bar.pos.y = b.matrix - bar.pos.y - bar.size.y;
  int shared = std::max(SharedBars(a.bars, b.bars), SharedBars(a.bars, turned));
  return float(shared) / float(std::max(a.bars.size(), b.bars.size()));
}

// Beyond this, another length is better than a level that players think they know.
constexpr float kMostAlike = 0.65f;

struct Candidate {
  Level level;
  int idleBars;        // stand in the way and need not be moved
  float likeness = 0;  // to the most similar level that is chosen already
};

int IdleBars(const Level& level) {
  std::vector<bool> moves(level.bars.size());
  for (Drag drag : Solve(level)) moves[drag.bar] = true;
  return int(std::count(moves.begin(), moves.end(), false));
}

// Hard levels are rare, so they choose first.
std::vector<Level> ChooseLevels(std::vector<Candidate> candidates) {
  std::vector<Level> chosen;
  for (auto stretch = std::rbegin(kPlan); stretch != std::rend(kPlan); ++stretch) {
    for (int i = stretch->levels - 1; i >= 0; --i) {
      int move = stretch->firstMove + (stretch->lastMove - stretch->firstMove + 1) * i / stretch->levels;
      auto faults = [&](const Candidate& c) {
        if (c.level.matrix != stretch->matrix) return 1e9f;
        float tooAlike = std::max(0.0f, c.likeness - kMostAlike);
        return float(std::abs(c.level.move - move)) + c.likeness + 20 * tooAlike + 0.15f * float(c.idleBars);
      };
      auto best = std::min_element(candidates.begin(), candidates.end(),
                                   [&](auto& a, auto& b) { return faults(a) < faults(b); });
      Level level = best->level;
      candidates.erase(best);
      for (Candidate& other : candidates)
        other.likeness = std::max(other.likeness, Likeness(other.level, level));
      chosen.push_back(level);
    }
  }
  std::stable_sort(chosen.begin(), chosen.end(), [](const Level& a, const Level& b) {
    return std::tuple(a.move, a.matrix, a.bars.size()) < std::tuple(b.move, b.matrix, b.bars.size());
  });
  return chosen;
}

// --- Writing them ---

// Bars get letters in the order in which they are read.
std::string Record(const Level& level) {
  std::vector<char> letters(level.bars.size());
  char next = 'a';
  std::string rows;
  for (int y = level.matrix - 1; y >= 0; --y) {
    for (int x = 0; x < level.matrix; ++x) {
      char key = '-';
      for (size_t i = 0; i < level.bars.size(); ++i) {
        if (!level.bars[i].Overlaps({"", {x, y}, {1, 1}})) continue;
        if (letters[i] == 0) letters[i] = level.bars[i].IsTarget() ? '0' : next++;
        key = letters[i];
      }
      rows += key;
      if (x + 1 < level.matrix) rows += ' ';
    }
    if (y > 0) rows += ". ";
  }
  return engine::Join("{\"move\": ", level.move, ", \"matrix\": ", level.matrix, ", \"bars\": \"", rows,
                      "\"}\n");
}

void WriteLevels(const std::vector<Level>& levels, const std::string& folder) {
  std::vector<engine::NamedText> world;
  for (size_t i = 0; i < levels.size(); ++i) {
    world.push_back({engine::Join("level_", i % kLevelsInWorld + 1), Record(levels[i])});
    if (world.size() < kLevelsInWorld) continue;
    engine::WriteFile(engine::Join(folder, "/world", i / kLevelsInWorld + 1, ".texts"),
                      engine::WriteTexts(world));
    world.clear();
  }
}

void MakeLevels(const std::string& folder) {
  std::vector<Candidate> candidates;
  for (const Search& search : kSearches) {
    for (const Level& level : FindLevels(search)) {
      if (level.move >= kPlan[0].firstMove) candidates.push_back({level, IdleBars(level)});
    }
    std::cout << candidates.size() << " levels found up to size " << search.matrix << std::endl;
  }
  WriteLevels(ChooseLevels(std::move(candidates)), folder);
}

}  // namespace
}  // namespace unblockbar

int main(int count, char** arguments) {
  if (count != 2) {
    std::cerr << "usage: sliding_bars_levels FOLDER\n";
    return 2;
  }
  try {
    unblockbar::MakeLevels(arguments[1]);
  } catch (const std::exception& e) {
    std::cerr << e.what() << "\n";
    return 1;
  }
}
