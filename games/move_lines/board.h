// The board: the figure to copy, the player's lines, and all that can be done with them.
#pragma once

#include "games/move_lines/line.h"
#include "kits/puzzle/levels/moves.h"

namespace line {

class GameManager;
class TutorialControl;

class PointCell : public Component {
 public:
  Ref<Disc> point, ring;

  int id = 0;
  void SetColor(Color color);
  void SetEnabledPoint(bool isShown);  // a line ends here
  void RingIn();
  void RingOut();

 private:
  bool isShown_ = false;
};

class GameControl : public Component {
 public:
  Ref<GameManager> manager;
  Ref<TutorialControl> tutorial;
  Ref<Object> playCard, goalCard;
  Ref<Object> linePrefap, pointCellPrefap;
  Ref<Disc> midPoint, crossSprite;  // under the finger; where the line would cross another
  Ref<engine::Line> hintLine;
  Ref<Object> hintArrow;
  std::vector<Color> listLineColors;
  float reach = 0.6f, snap = 1;  // of a finger to a line; of a pulled line to a point

  void StartLevel(const LevelModule& level, GameMode mode, int number);
  void RestartLevel();
  void Undo();
  void Hint();
  void SwitchLines();  // to the other set
  void StopHint();

  bool IsWon() const { return isWon_; }
  bool IsHinting() const { return !hints_.empty(); }
  LineType MainLineType() const { return mainLineType_; }
  Figure Drawn(std::optional<LineType> type = {}) const;
  Ref<PointCell> Cell(int id) const { return cells_[size_t(id)]; }
  Vec3 PlaceInWorld(Vec2 place) const { return playCard->ToWorld({place.x, place.y, 0}); }

  void OnCreate() override;
  void OnFrame() override;

 private:
  using Moves = puzzle::MoveHistory<Pull>;
  Moves& Made() { return moves_[mainLineType_ == LineType::init_line_2]; }
  Ref<Line> Create(Edge edge, LineType type, const Ref<Object>& card);
  void SetMainLineType(LineType type);
  void InitLines(float delay);
  void Remove(Edge edge);
  void UpdateDots();
  void Pick(Vec2 place);
  void DragTo(Vec2 place);
  void Drop();
  void CheckWin();
  void ShowHint();
  Routine Win();

  LevelModule level_;
  std::vector<Ref<PointCell>> cells_;
  std::vector<Ref<Line>> lines_, goalLines_;
  Ref<Line> selected_;
  Moves moves_[2];
  std::optional<int> target_;  // the point that the selected line is held over
  Vec2 held_;
  LineType mainLineType_ = LineType::init_line_1;
  Color colors_[2];
  std::vector<std::pair<LineType, Pull>> hints_;  // still to be done, the next one first
  bool isWon_ = false;
};

}  // namespace line
