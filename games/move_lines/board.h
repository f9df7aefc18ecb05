// The board: the figure to copy, the player's lines, and all that can be done with them.
#pragma once

#include "games/move_lines/hints.h"
#include "games/move_lines/point.h"
#include "kits/puzzle/levels/moves.h"

namespace line {

class TutorialControl;

class GameControl : public Component {
 public:
  Ref<TutorialControl> tutorial;
  Ref<HintLine> hint;
  Ref<Object> playCard, goalCard;
  Ref<Object> linePrefap, pointCellPrefap;
  Ref<Disc> midPoint, crossSprite;  // under the finger; where the line would cross another
  Ref<SpriteView> darkLayer;        // behind a solved figure
  std::vector<Color> listLineColors;
  float reach = 0.6f, snap = 1;  // of a finger to a line; of a pulled line to a point

  static constexpr float kCardComes = 1, kCardLeaves = 0.5f;  // seconds

  void StartLevel(const LevelModule& level, GameMode mode, int number);
  void SlideAway();  // with the solved figure
  void RestartLevel();
  void Undo();
  void Hint();
  void SwitchLines();  // to the other set

  bool IsWon() const { return isWon_; }
  LineType MainLineType() const { return mainLineType_; }
  Figure Drawn(std::optional<LineType> type = {}) const;
  Vec3 PlaceInWorld(Vec2 place) const { return playCard->ToWorld({place.x, place.y, 0}); }

  void OnCreate() override;
  void OnFrame() override;

 private:
  using Moves = puzzle::MoveHistory<Pull>;
  Moves& Made() { return moves_[mainLineType_ == LineType::init_line_2]; }

  void ChooseColors(bool inTheirOrder);
  void InitGoalLines();
  void InitLines(float delay);
  Ref<Line> CreateLine(Edge edge, LineType type, const Ref<Object>& card);
  void ClearLine(Edge edge);  // of the set that is played
  void SetMainLineType(LineType type);
  void UpdatePoints();

  void Pick(Vec2 place);
  void DragTo(Vec2 place);
  void Release(bool isTap);
  void PullOnto(const Pull& pull);
  void CheckWin();
  Routine Win();

  Vec3 goalPlace_;
  LevelModule level_;
  std::vector<Ref<PointCell>> cells_;
  std::vector<Ref<Line>> lines_, goalLines_;
  Moves moves_[2];
  LineType mainLineType_ = LineType::init_line_1;
  Color colors_[2];
  bool isWon_ = false;

  Ref<Line> selected_;         // held by the finger
  std::optional<int> target_;  // the point that it is held over
  bool wasTap_ = false;        // the last touch: a second tap switches the lines
};

}  // namespace line
