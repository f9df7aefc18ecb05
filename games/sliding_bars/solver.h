// The shortest ways out of a board.
#pragma once

#include <cstdint>
#include <vector>

#include "games/sliding_bars/rules.h"

namespace unblockbar {

// Every position that a level can come to, with the fewest drags that each still needs. Position 0 is the
// level's beginning. Bars must be one cell thick.
class Positions {
 public:
  // Gives up beyond `atMost` positions: Count() is 0 then.
  explicit Positions(const Level& level, size_t atMost = 10'000'000);

  size_t Count() const { return states_.size(); }
  // Its `move` is the fewest drags from there, the last pull of the target bar included; 0: no way out.
  Level At(size_t position) const;
  Level Farthest() const;                 // the position that needs the most drags
  std::vector<Drag> ShortestWay() const;  // from position 0; none when there is no way out

 private:
  using State = uint64_t;  // the places of all bars along their axes, each in its own bits
  struct Bits {
    int shift = 0;
    State mask = 0;
    int Read(State state) const { return int(state >> shift & mask); }
  };

  void Explore(size_t atMost);
  void MeasureFromExit();

  Level level_;
  std::vector<Bits> bits_;  // of each bar
  std::vector<State> states_;
  std::vector<int> drags_;
  // The neighbours of position p stand from neighbours_[firstNeighbour_[p]] up to those of the next one.
  std::vector<uint32_t> neighbours_, firstNeighbour_;
};

// The fewest drags that solve a level, in their order.
inline std::vector<Drag> Solve(const Level& level) { return Positions(level).ShortestWay(); }

}  // namespace unblockbar
