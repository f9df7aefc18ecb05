#include "games/pie_slices/rules.h"

#include <optional>

namespace slices {

bool Fits(const Turn& turn, const Places& taken) {
  if (turn.Count() < 1 || turn.angle < 0 || turn.angle + turn.Count() > kSixths) return false;
  return std::none_of(&taken[size_t(turn.angle)], &taken[size_t(turn.angle)] + turn.Count(), std::identity());
}

void Take(const Turn& turn, Places& taken) {
  for (int i = 0; i < turn.Count(); ++i) taken.at(size_t(turn.angle + i)) = true;
}

Turn TurnSource::GetNewTurn(const HasMove& hasMove) {
  const float roll = Dice().Float();
  Log("random roll = ", roll);
  return GetNewTurn(roll, hasMove);
}

Turn TurnSource::GetNewTurn(float roll, const HasMove& hasMove) {
  std::optional<Slice::Type> large;
  if (roll > 0.99f) large = Slice::Slice3;
  else if (roll > 0.96f && roll <= 0.98f) large = Slice::Slice2;

  if (large) {
    std::vector<int> angles{0, 1, 2, 3, 4};
    CUtils::Shuffle(angles);
    for (int angle : angles) {
      if (const Turn turn{*large, angle}; hasMove(turn)) {
        SubmitSlice(turn);
        return turn;
      }
    }
  }
  const Turn turn{Slice::Slice1, GetOtherSliceAngle(Dice().Below(kSixths))};
  SubmitSlice(turn);
  return turn;
}

void TurnSource::SubmitSlice(const Turn& turn) {
  if (_sliceSequence.size() >= 2) _sliceSequence.pop_front();
  std::vector<int>& places = _sliceSequence.emplace_back();
  for (int i = 0; i < turn.Count(); ++i) places.push_back(turn.angle + i);
}

bool TurnSource::CheckSlice(int angle) const {
  int times = 0;
  for (const std::vector<int>& places : _sliceSequence)
    times += int(std::count(places.begin(), places.end(), angle));
  return times < 2;
}

int TurnSource::GetOtherSliceAngle(int angle) const {
  for (int draws = 0; draws < 6 && !CheckSlice(angle); ++draws) angle = Dice().Below(kSixths);
  return angle;
}

int GetFullScore(int baseScore, int level) {
  constexpr double kGrowth = 1.2f;
  const double score = baseScore * std::pow(kGrowth, level - 1);
  return int(std::min(score, double(std::numeric_limits<int>::max())));
}

}  // namespace slices
