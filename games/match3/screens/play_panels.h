// What stands around the board while it is played: the bar above it and the goals.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "engine/ui/widgets.h"
#include "games/match3/framework.h"

namespace duvovorarevuvuvi {

// Level, score, moves left, and a cake that grows with the stars.
class UITop : public Component {
 public:
  Ref<Text> levelText, movesText;
  Ref<CountUp> score;
  Ref<Image> progess, cake;
  std::vector<Ref<Image>> progressStars;
  Ref<Sprite> starGold;
  Ref<Image> ring;  // around the moves when they change by themselves
  int moves = 0;    // left
  Color lastMovesColor;
  std::array<float, 3> marks{0.33f, 0.66f, 1};  // where the stars stand, as parts of the bar
  float duration = 0.5f;                        // seconds of every change

  void UpdateScoreAmount(int value) { score->CountTo(value); }
  void UpdateProgressBar(int value);
  void DecreaseMoves(bool effect);
  void Set5Moves();
  void OnStart() override;

 private:
  void ShowMoves(int left);
  Color movesColor_;
  void ShowRing();
  int greeted_ = 0;  // stars that have been celebrated
};

// One goal: its picture, and how much of it is left.
class GoalPlace : public Component {
 public:
  Ref<Image> icon, tick;
  Ref<Text> amount;
  int left = 0;
};

// A text that says what the level asks for.
class GoalText : public Component {
 public:
  void OnStart() override;
};

// Up to four of them.
class UITarget : public Component {
 public:
  std::vector<Ref<GoalPlace>> targets;
  const Ref<Image>& Icon(int target) const { return targets.at(size_t(target) - 1)->icon; }  // 1 to 4
  void UpdateTargetAmount(int target);                                                       // one less
  void OnStart() override;
};

}  // namespace duvovorarevuvuvi
