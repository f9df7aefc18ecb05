// Which pieces come, where they fit, and how many points a level needs. Nothing here needs a scene.
#pragma once

#include <array>
#include <deque>
#include <functional>

#include "games/pie_slices/slice.h"

namespace slices {

constexpr int kSixths = 6;  // of a pie

// A piece to play, or one that rests on a plate.
struct Turn {
  Slice::Type type = Slice::Slice1;
  int angle = 0;  // the first place that it covers

  int Count() const { return int(type) + 1; }
  bool operator==(const Turn&) const = default;
};
using SliceData = Turn;

// Which places of a plate are taken. A piece never reaches from the last place to the first.
using Places = std::array<bool, kSixths>;
bool Fits(const Turn& turn, const Places& taken);
void Take(const Turn& turn, Places& taken);

// The points that complete a level.
int GetFullScore(int baseScore, int level);

// Draws the pieces: nearly always a single sixth, now and then a larger one that fits somewhere, and as a
// rule not the same place three times in a row.
class TurnSource {
 public:
  using HasMove = std::function<bool(const Turn&)>;

  Turn GetNewTurn(const HasMove& hasMove);
  Turn GetNewTurn(float roll, const HasMove& hasMove);  // 0..1: decides on the size
  void SubmitSlice(const Turn& turn);
  bool CheckSlice(int angle) const;  // came at most once among the last two pieces
  int GetOtherSliceAngle(int angle) const;
  void Clear() { _sliceSequence.clear(); }

 private:
  std::deque<std::vector<int>> _sliceSequence;  // the places of the last two pieces
};

}  // namespace slices
