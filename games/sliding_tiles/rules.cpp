#include "games/sliding_tiles/rules.h"

#include <array>
#include <cstdint>

namespace roll {

const TileP* Grid::At(Cell cell) const {
  if (!Contains(cell)) return nullptr;
  const TileP& tile = tiles_[Index(cell)];
  return tile.type == TileP::None ? nullptr : &tile;
}

bool Grid::CanMove(Cell cell, Cell step) const {
  const TileP* tile = At(cell);
  return tile && tile->type == TileP::Normal && Contains(cell + step) && !At(cell + step);
}

std::vector<Cell> Grid::Track() const {
  Cell cell;
  for (int i = 0; i < size_ * size_; ++i) {
    if (tiles_[size_t(i)].type == TileP::Start) cell = {i % size_, i / size_};
  }
  std::vector<Cell> track{cell};
  Path exit = At(cell)->paths[0];
  // No track crosses itself, so it ends.
  while (true) {
    const Cell step = GetPathVector(exit);
    cell = cell + step;
    const TileP* next = At(cell);
    if (!next) return {};
    bool isEntered = false;
    for (Path path : next->paths) {
      if (GetPathVector(path) + step == Cell{}) isEntered = true;
      else exit = path;
    }
    if (!isEntered) return {};
    track.push_back(cell);
    if (next->type == TileP::Goal) return track;
  }
}

int Grid::StarsOn(const std::vector<Cell>& track) const {
  return int(std::count_if(track.begin(), track.end(), [this](Cell cell) { return At(cell)->hasStar; }));
}

namespace {

// An arrangement in 64 bits, four for each cell: equal tiles are the same, whichever stands where.
using Code = uint64_t;
enum : unsigned { kEmpty, kStands, kBare, kFirstTrack };
constexpr int kTracks = 6;  // then the same ones with a star
constexpr std::array<unsigned, kTracks> kSidesOf{3, 12, 5, 9, 6, 10};

unsigned Sides(const TileP& tile) {
  unsigned sides = 0;
  for (Path path : tile.paths) sides |= 1u << unsigned(path);
  return sides;
}

// Finds a code's place among those that were seen, in a table that only grows.
class Seen {
 public:
  explicit Seen(size_t most) {
    size_t size = 1024;
    while (size < most * 2) size *= 2;
    table_.resize(size);
  }
  bool Add(Code code) {  // no code is 0: the start stands somewhere
    size_t at = size_t((code * 0x9E3779B97F4A7C15ull) >> 20) & (table_.size() - 1);
    for (; table_[at] != 0; at = (at + 1) & (table_.size() - 1)) {
      if (table_[at] == code) return false;
    }
    table_[at] = code;
    return true;
  }

 private:
  std::vector<Code> table_;
};

class Search {
 public:
  explicit Search(const Level& level) : size_(level.size) {
    for (size_t i = 0; i < level.maps.size(); ++i) {
      const TileP& tile = level.maps[i];
      const int cell = int(i);
      if (tile.type == TileP::Start) start_ = cell;
      if (tile.type == TileP::Goal) goal_ = cell;
      unsigned kind = kEmpty;
      if (tile.type == TileP::Normal) {
        const auto* found = std::find(kSidesOf.begin(), kSidesOf.end(), Sides(tile));
        kind = tile.paths.empty()
                   ? unsigned(kBare)
                   : kFirstTrack + unsigned(found - kSidesOf.begin()) + (tile.hasStar ? kTracks : 0);
      } else if (tile.type != TileP::None) {
        kind = kStands;
        standing_[i] = Sides(tile);
        standingStars_[i] = tile.hasStar;
      }
      first_ |= Code(kind) << (4 * i);
    }
  }

  std::optional<std::vector<AMove>> Run(int stars, size_t most) {
    struct Step {
      Code code;
      uint32_t before;
      uint8_t from, to;
    };
    std::vector<Step> steps{{first_, 0, 0, 0}};
    Seen seen(most + 64);
    seen.Add(first_);
    for (size_t i = 0; i < steps.size() && steps.size() < most; ++i) {
      const Code code = steps[i].code;
      for (int to = 0; to < size_ * size_; ++to) {
        if (At(code, to) != kEmpty) continue;
        for (Path side : {Path::Up, Path::Down, Path::Left, Path::Right}) {
          const int from = Next(to, side);
          if (from < 0 || At(code, from) < kBare) continue;
          const Code moved = Code(At(code, from));
          const Code next = (code & ~(Code(15) << (4 * from))) | moved << (4 * to);
          if (!seen.Add(next)) continue;
          const int collected = StarsOfTrack(next);
          if (collected >= 0 && collected < stars) continue;  // it would end the level
          steps.push_back({next, uint32_t(i), uint8_t(from), uint8_t(to)});
          if (collected < 0) continue;
          std::vector<AMove> way;
          for (size_t at = steps.size() - 1; at != 0; at = steps[at].before)
            way.push_back({CellOf(steps[at].from), CellOf(steps[at].to)});
          std::reverse(way.begin(), way.end());
          return way;
        }
      }
    }
    return std::nullopt;
  }

 private:
  static unsigned At(Code code, int cell) { return unsigned(code >> (4 * cell)) & 15; }
  Cell CellOf(int cell) const { return {cell % size_, cell / size_}; }
  int Next(int cell, Path side) const {
    const Cell next = CellOf(cell) + GetPathVector(side);
    return next.x < 0 || next.y < 0 || next.x >= size_ || next.y >= size_ ? -1 : next.y * size_ + next.x;
  }
  // -1: it does not reach the goal.
  int StarsOfTrack(Code code) const {
    int cell = start_, stars = 0;
    unsigned exit = standing_[size_t(start_)];
    while (true) {
      const int side = __builtin_ctz(exit);
      cell = Next(cell, Path(side));
      if (cell < 0) return -1;
      const unsigned kind = At(code, cell);
      unsigned sides = 0;
      if (kind == kStands) {
        sides = standing_[size_t(cell)];
        stars += standingStars_[size_t(cell)];
      } else if (kind >= kFirstTrack) {
        sides = kSidesOf[(kind - kFirstTrack) % kTracks];
        stars += kind >= kFirstTrack + kTracks;
      }
      const unsigned entry = 1u << unsigned(side ^ 1);
      if (!(sides & entry)) return -1;
      if (cell == goal_) return stars;
      exit = sides & ~entry;
    }
  }

  int size_, start_ = 0, goal_ = 0;
  Code first_ = 0;
  std::array<unsigned, 16> standing_{};
  std::array<bool, 16> standingStars_{};
};

}  // namespace

std::optional<std::vector<AMove>> Solve(const Level& level, int stars, size_t mostArrangements) {
  if (level.size * level.size > 16) return std::nullopt;
  return Search(level).Run(stars, mostArrangements);
}

}  // namespace roll
