// What stands around the board while it is played: the bar above it and the goals.
#pragma once

#include "engine/ui/image.h"
#include "games/match3/framework.h"

namespace duvovorarevuvuvi {

// Level, score, moves left, and a cake that grows with the stars.
class UITop : public Component {
 public:
  Ref<Text> levelText, scoreText, movesText;

  void UpdateScoreAmount(int score);
  void UpdateProgressBar(int score);
  void DecreaseMoves(bool effect);
  void Set5Moves();
};

// Up to four goals with the amounts that are left.
class UITarget : public Component {
 public:
  Ref<Image> target1, target2, target3, target4;
  Ref<Image> Icon(int target) const;    // 1 to 4: collected pieces fly to it
  void UpdateTargetAmount(int target);  // one less
};

}  // namespace duvovorarevuvuvi
