#include "games/sliding_bars/solver.h"

#include <algorithm>
#include <bit>
#include <bitset>
#include <stdexcept>

namespace unblockbar {
namespace {

using CellSet = std::bitset<Utils::kLargestMatrix * Utils::kLargestMatrix>;

// The row or column that a bar slides in.
struct Track {
  int firstCell, step, length, places;
  std::vector<CellSet> covered;  // by the bar, at each of its places

  Track(const BarInfo& bar, int matrix)
      : firstCell(bar.IsHorizontal() ? bar.pos.y * matrix : bar.pos.x),
        step(bar.IsHorizontal() ? 1 : matrix),
        length(std::max(bar.size.x, bar.size.y)),
        places(matrix - length + 1),
        covered(places) {
    for (int place = 0; place < places; ++place) {
      for (int i = 0; i < length; ++i) covered[place].set(Cell(place + i));
    }
  }
  int Cell(int along) const { return firstCell + along * step; }
};

// Numbers the states in the order in which they are met. An open table: the generator looks up states a
// billion times, several times faster than with the standard one.
class Numbering {
 public:
  // The number of a state; the next one when it is new.
  uint32_t Of(uint64_t state) {
    if (2 * count_ >= slots_.size()) Grow();
    Slot& slot = Find(state);
    if (slot.number == kNone) slot = {state, count_++};
    return slot.number;
  }

 private:
  static constexpr uint32_t kNone = ~0u;
  struct Slot {
    uint64_t state = 0;
    uint32_t number = kNone;
  };
  Slot& Find(uint64_t state) {
    size_t at = (state * 0x9E3779B97F4A7C15u) >> shift_;
    while (slots_[at].number != kNone && slots_[at].state != state) at = (at + 1) & (slots_.size() - 1);
    return slots_[at];
  }
  void Grow() {
    std::vector<Slot> old(slots_.size() * 2);
    old.swap(slots_);
    --shift_;
    for (const Slot& slot : old) {
      if (slot.number != kNone) Find(slot.state) = slot;
    }
  }
  int shift_ = 64 - 10;
  std::vector<Slot> slots_ = std::vector<Slot>(1 << 10);
  uint32_t count_ = 0;
};

}  // namespace

Positions::Positions(const Level& level, size_t atMost) : level_(level) {
  int used = 0;
  for (const BarInfo& bar : level.bars) {
    int width = std::bit_width(unsigned(level.matrix - std::max(bar.size.x, bar.size.y)));
    bits_.push_back({used, (State(1) << width) - 1});
    used += width;
  }
  if (used > 64) throw std::length_error("the board has too many bars to be solved");
  Explore(atMost);
  MeasureFromExit();
}

void Positions::Explore(size_t atMost) {
  std::vector<Track> tracks;
  State start = 0;
  size_t target = 0;
  for (size_t i = 0; i < bits_.size(); ++i) {
    const BarInfo& bar = level_.bars[i];
    tracks.emplace_back(bar, level_.matrix);
    start |= State(bar.IsHorizontal() ? bar.pos.x : bar.pos.y) << bits_[i].shift;
    if (bar.IsTarget()) target = i;
  }

  Numbering numbers;
  auto meet = [&](State state) {
    uint32_t number = numbers.Of(state);
    if (number == states_.size()) states_.push_back(state);
    return number;
  };
  meet(start);
  for (size_t position = 0; position < states_.size(); ++position) {
    if (states_.size() > atMost) {
      states_.clear();
      drags_.clear();
      return;
    }
    State state = states_[position];
    CellSet covered;
    for (size_t i = 0; i < tracks.size(); ++i) covered |= tracks[i].covered[bits_[i].Read(state)];
    firstNeighbour_.push_back(uint32_t(neighbours_.size()));
    bool isWayOutFree = false;
    for (size_t i = 0; i < tracks.size(); ++i) {
      const Track& track = tracks[i];
      const State oneCell = State(1) << bits_[i].shift;
      const int place = bits_[i].Read(state);
      State moved = state;
      for (int to = place - 1; to >= 0 && !covered[track.Cell(to)]; --to) {
        neighbours_.push_back(meet(moved -= oneCell));
      }
      moved = state;
      int to = place + 1;
      for (; to < track.places && !covered[track.Cell(to + track.length - 1)]; ++to) {
        neighbours_.push_back(meet(moved += oneCell));
      }
      if (i == target) isWayOutFree = to == track.places;
    }
    drags_.push_back(isWayOutFree ? 1 : 0);
  }
  firstNeighbour_.push_back(uint32_t(neighbours_.size()));
}

// Drags can be taken back, so the ways from the exit are the ways to it.
void Positions::MeasureFromExit() {
  std::vector<uint32_t> reached;
  for (uint32_t position = 0; position < states_.size(); ++position) {
    if (drags_[position] == 1) reached.push_back(position);
  }
  for (size_t next = 0; next < reached.size(); ++next) {
    uint32_t position = reached[next];
    for (uint32_t i = firstNeighbour_[position]; i < firstNeighbour_[position + 1]; ++i) {
      uint32_t neighbour = neighbours_[i];
      if (drags_[neighbour] != 0) continue;
      drags_[neighbour] = drags_[position] + 1;
      reached.push_back(neighbour);
    }
  }
}

Level Positions::At(size_t position) const {
  Level level = level_;
  level.move = drags_[position];
  for (size_t i = 0; i < bits_.size(); ++i) {
    BarInfo& bar = level.bars[i];
    (bar.IsHorizontal() ? bar.pos.x : bar.pos.y) = bits_[i].Read(states_[position]);
  }
  return level;
}

Level Positions::Farthest() const {
  return At(size_t(std::max_element(drags_.begin(), drags_.end()) - drags_.begin()));
}

std::vector<Drag> Positions::ShortestWay() const {
  std::vector<Drag> way;
  if (drags_.empty() || drags_[0] == 0) return way;
  uint32_t position = 0;
  while (drags_[position] > 1) {
    uint32_t next =
        *std::find_if(&neighbours_[firstNeighbour_[position]], &neighbours_[firstNeighbour_[position + 1]],
                      [&](uint32_t n) { return drags_[n] == drags_[position] - 1; });
    for (size_t i = 0; i < bits_.size(); ++i) {
      int cells = bits_[i].Read(states_[next]) - bits_[i].Read(states_[position]);
      if (cells != 0) way.push_back({int(i), cells});
    }
    position = next;
  }
  auto target =
      std::find_if(level_.bars.begin(), level_.bars.end(), [](auto& bar) { return bar.IsTarget(); });
  way.push_back({int(target - level_.bars.begin()), 1});
  return way;
}

}  // namespace unblockbar
