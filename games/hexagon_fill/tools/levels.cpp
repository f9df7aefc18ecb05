// Makes the levels of the hexagon fill puzzle:
//
//   hexagon_fill_levels games/hexagon_fill/content/Levels
//
// Each board is cut into pieces, so that it can be solved; the same program always makes the same levels.
#include <algorithm>
#include <cmath>
#include <iostream>
#include <map>
#include <random>
#include <set>

#include "engine/store/files.h"
#include "engine/store/texts.h"
#include "games/hexagon_fill/level.h"

namespace hexa {
namespace {

std::mt19937 dice(20240607);
int Below(int count) { return int(dice() % unsigned(count)); }
template <class T>
void Shuffle(std::vector<T>& items) {
  for (int i = int(items.size()); i > 1; --i) std::swap(items[size_t(i - 1)], items[size_t(Below(i))]);
}

struct Plan {
  int cells, stones, pieces, side;
};

// From six cells in two pieces to 38 in ten.
Plan PlanOf(int world, int level) {
  struct Range {
    int cells[2], stones[2];
    float pieceSize;
  };
  constexpr Range kWorlds[]{
      {{6, 18}, {0, 0}, 3.4f}, {{15, 25}, {0, 1}, 3.7f}, {{21, 31}, {0, 3}, 3.9f}, {{27, 38}, {1, 4}, 4.0f}};
  const Range& range = kWorlds[world - 1];
  auto between = [&](const int(&ends)[2]) { return ends[0] + (ends[1] - ends[0]) * (level - 1) / 59; };
  const int stones = between(range.stones);
  int cells = between(range.cells),
      pieces = std::clamp(int(std::lround(float(cells) / range.pieceSize)), 2, 10);
  if (world == 1) {  // two pieces teach how it goes; soon there is something to think about
    pieces = level <= 3 ? 2 : level <= 8 ? 3 : std::max(4, pieces);
    cells = std::max(cells, pieces * 3);
  }
  return {cells, stones, pieces, int(std::ceil(std::sqrt(float(cells + stones) * 1.25f)))};
}

bool IsConnected(const std::set<Cell>& cells) {
  std::vector<Cell> reached{*cells.begin()};
  std::set<Cell> seen{reached[0]};
  for (size_t i = 0; i < reached.size(); ++i)
    for (Cell next : Neighbours(reached[i]))
      if (cells.contains(next) && seen.insert(next).second) reached.push_back(next);
  return seen.size() == cells.size();
}

// A compact patch in a square of that many columns and rows.
std::set<Cell> Grow(int count, int side) {
  std::set<Cell> patch{{side / 2, side / 2}};
  while (int(patch.size()) < count) {
    Cells edge;  // a cell with more neighbours in the patch stands here more often
    for (Cell cell : patch)
      for (Cell next : Neighbours(cell))
        if (next.x >= 0 && next.y >= 0 && next.x < side && next.y < side && !patch.contains(next))
          edge.push_back(next);
    auto weight = [&](Cell cell) { return std::count(edge.begin(), edge.end(), cell); };
    Cell best = edge[size_t(Below(int(edge.size())))];
    for (int i = 0; i < 2; ++i) {
      const Cell other = edge[size_t(Below(int(edge.size())))];
      if (weight(other) > weight(best)) best = other;
    }
    patch.insert(best);
  }
  return patch;
}

// Empty when this attempt has left over a crumb or has made too many or too few pieces.
std::vector<Cells> Cut(std::set<Cell> left, int pieces) {
  std::vector<Cells> cut;
  auto neighboursLeft = [&](Cell cell) {
    int count = 0;
    for (Cell next : Neighbours(cell)) count += int(left.contains(next));
    return count;
  };
  while (!left.empty()) {
    const int rest = pieces - int(cut.size());
    if (rest <= 0) return {};
    const int size = std::clamp(int(left.size()) / rest + Below(3) - 1, 2, 6);
    Cell first = *left.begin();
    for (Cell cell : left)
      if (neighboursLeft(cell) < neighboursLeft(first)) first = cell;
    std::set<Cell> piece{first};
    left.erase(first);
    while (int(piece.size()) < size) {
      Cells edge;
      for (Cell cell : piece)
        for (Cell next : Neighbours(cell))
          if (left.contains(next)) edge.push_back(next);
      if (edge.empty()) break;
      const Cell next = edge[size_t(Below(int(edge.size())))];
      piece.insert(next);
      left.erase(next);
    }
    if (piece.size() < 2) return {};
    cut.emplace_back(piece.begin(), piece.end());  // the leftmost cell first
  }
  return int(cut.size()) == pieces ? cut : std::vector<Cells>{};
}

// Puts the pieces side by side into the tray, with air between them, as large as they can be shown there.
void FillTray(std::vector<PieceRecord>& pieces) {
  constexpr int kMostColumns = 60;
  float best = 1e9f;
  std::vector<Cell> bestPlaces;
  std::vector<size_t> order(pieces.size());
  for (size_t i = 0; i < order.size(); ++i) order[i] = i;
  for (int attempt = 0; attempt < 160; ++attempt) {
    const int rows = 3 + attempt % 5;
    Shuffle(order);
    std::set<Cell> taken;
    std::vector<Cell> places(pieces.size());
    engine::Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    bool fits = true;
    for (size_t piece : order) {
      Cells covered;
      for (int at = 0; covered.empty() && at < kMostColumns * rows; ++at) {
        const Cell place{at / rows, at % rows};
        covered = GetMatchPositions(pieces[piece].defaultPositions, place);
        for (Cell cell : covered) {
          if (cell.y >= 0 && cell.y < rows && !taken.contains(cell)) continue;
          covered.clear();
          break;
        }
        places[piece] = place;
      }
      fits = fits && !covered.empty();
      for (Cell cell : covered) {
        taken.insert(cell);
        for (Cell next : Neighbours(cell)) taken.insert(next);
        const engine::Vec2 middle = GetLocalPosition(cell);
        low = {std::min(low.x, middle.x), std::min(low.y, middle.y)};
        high = {std::max(high.x, middle.x), std::max(high.y, middle.y)};
      }
    }
    constexpr float kWidthToHeight = 2.3f;  // of the tray
    const float size =
        std::max(high.x - low.x + Hexagon::WIDTH, (high.y - low.y + Hexagon::HEIGHT) * kWidthToHeight);
    if (!fits || size >= best) continue;
    best = size;
    bestPlaces = places;
  }
  for (size_t i = 0; i < pieces.size(); ++i) pieces[i].bottomPosition = bestPlaces[i];
}

GameLevel Make(const Plan& plan) {
  while (true) {
    std::set<Cell> board = Grow(plan.cells + plan.stones, plan.side);
    GameLevel level;
    for (int i = 0; i < plan.stones; ++i) {
      const Cell stone = *std::next(board.begin(), Below(int(board.size())));
      board.erase(stone);
      level.stones.push_back(stone);
    }
    if (!IsConnected(board)) continue;
    level.free.assign(board.begin(), board.end());
    for (int attempt = 0; attempt < 200; ++attempt) {
      std::vector<Cells> cut = Cut(board, plan.pieces);
      if (cut.empty()) continue;
      Shuffle(cut);
      for (const Cells& cells : cut) level.pieces.push_back({cells, {}, false});
      return level;
    }
  }
}

// How often someone must begin anew, on average, who always fills the tightest corner with any piece that
// fits.
float TriesOf(const GameLevel& level) {
  constexpr int kGames = 8, kMost = 4000;
  int tries = 0;
  for (int solved = 0; solved < kGames && tries < kMost; ++tries) {
    std::set<Cell> free(level.free.begin(), level.free.end());
    std::vector<bool> isUsed(level.pieces.size());
    while (!free.empty()) {
      auto neighboursLeft = [&](Cell cell) {
        const Cells all = Neighbours(cell);
        return std::ranges::count_if(all, [&](Cell next) { return free.contains(next); });
      };
      const Cell corner = *std::ranges::min_element(free, {}, neighboursLeft);
      std::vector<std::pair<size_t, Cells>> ways;
      for (size_t piece = 0; piece < level.pieces.size(); ++piece) {
        if (isUsed[piece]) continue;
        for (Cell at : free) {
          Cells covered = GetMatchPositions(level.pieces[piece].defaultPositions, at);
          const bool fits = std::ranges::all_of(covered, [&](Cell cell) { return free.contains(cell); });
          if (fits && std::ranges::count(covered, corner) > 0) ways.emplace_back(piece, std::move(covered));
        }
      }
      if (ways.empty()) break;
      const auto& [piece, covered] = ways[size_t(Below(int(ways.size())))];
      isUsed[piece] = true;
      for (Cell cell : covered) free.erase(cell);
    }
    solved += int(free.empty());
  }
  return float(tries) / kGames;
}

// Of many boards the one that asks for as much thought as its place in the game should.
GameLevel MakeLevel(int world, int number) {
  constexpr int kBoards = 16;
  constexpr float kTries[][2]{{1, 7}, {4, 15}, {9, 35}, {20, 100}};  // of a world's first and last level
  const float first = kTries[world - 1][0], last = kTries[world - 1][1];
  const float wanted = first * std::pow(last / first, float(number - 1) / 59);
  GameLevel best;
  float smallest = 1e9f;
  for (int i = 0; i < kBoards; ++i) {
    GameLevel board = Make(PlanOf(world, number));
    const float away = std::abs(std::log(TriesOf(board) / wanted));
    if (away >= smallest) continue;
    smallest = away;
    best = std::move(board);
  }
  FillTray(best.pieces);
  return best;
}

// In the later worlds some levels have one piece too many. It is cut from the same board, so it fits there in
// many places; of several, the one that costs the expected number of attempts.
void AddExtra(GameLevel& level) {
  constexpr int kPieces = 12;
  constexpr float kHarder = 2;
  const std::set<Cell> board(level.free.begin(), level.free.end());
  const float wanted = TriesOf(level) * kHarder;
  float smallest = 1e9f;
  PieceRecord best;
  for (int i = 0; i < kPieces;) {
    const std::vector<Cells> cut = Cut(board, int(level.pieces.size()));
    if (cut.empty()) continue;
    const Cells& cells = cut[size_t(Below(int(cut.size())))];
    const bool isNew = std::ranges::none_of(level.pieces, [&](const PieceRecord& piece) {
      return GetMatchPositions(piece.defaultPositions, cells.front()) == cells;
    });
    if (!isNew) continue;
    ++i;
    GameLevel more = level;
    more.pieces.push_back({cells, {}, true});
    const float away = std::abs(std::log(TriesOf(more) / wanted));
    if (away >= smallest) continue;
    smallest = away;
    best = more.pieces.back();
  }
  level.pieces.push_back(best);
  FillTray(level.pieces);
}
bool HasExtra(int world, int level) { return world == 3 ? level % 6 == 0 : world == 4 && level % 4 == 2; }

}  // namespace
}  // namespace hexa

int main(int count, char** arguments) {
  if (count != 2) {
    std::cerr << "usage: hexagon_fill_levels FOLDER\n";
    return 2;
  }
  std::map<std::pair<int, int>, hexa::GameLevel> levels;  // of a world, and a number in it
  for (int world = 1; world <= 4; ++world)
    for (int number = 1; number <= 60; ++number) levels[{world, number}] = hexa::MakeLevel(world, number);
  // After all boards, which stay as players have solved them.
  for (auto& [place, level] : levels)
    if (hexa::HasExtra(place.first, place.second)) hexa::AddExtra(level);
  std::map<int, std::vector<engine::NamedText>> worlds;
  for (const auto& [place, level] : levels)
    worlds[place.first].push_back({engine::Join("Level_", place.second), level.Write()});
  for (const auto& [world, texts] : worlds)
    engine::WriteFile(engine::Join(arguments[1], "/World_", world, ".texts"), engine::WriteTexts(texts));
}
