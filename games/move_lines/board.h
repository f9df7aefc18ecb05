// The board: the figure to copy, the player's lines, and the moves made with them.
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
  Ref<SpriteView> darkLayer;  // behind a solved figure
  Ref<Button> undoButton;
  std::vector<Color> listLineColors;

  static constexpr float kCardComes = 1, kCardLeaves = 0.5f, kHurries = 0.15f;  // seconds

  // A level begins with its goal. Then its lines come: with both cards, or on a new one, after that of the
  // solved figure has left.
  void StartLevel(const LevelModule& level, GameMode mode, int number);
  void ComeIn();
  void ChangeCard();
  bool IsComing() const { return coming_ != Coming::kThere; }
  bool Hurry();  // the cards; false when they do already, or are there
  void RestartLevel();
  void MakeMove(const Pull& pull);  // an allowed one
  void Undo();
  void Hint();
  void SetMainLineType(LineType type);  // the set that is played
  void SwitchLines();                   // to the other one

  bool IsWon() const { return isWon_; }
  LineType MainLineType() const { return mainLineType_; }
  const std::vector<Ref<Line>>& Lines() const { return lines_; }
  Figure Drawn(std::optional<LineType> type = {}) const;
  const Ref<PointCell>& Cell(int id) const { return cells_[size_t(id)]; }
  Vec3 PlaceInWorld(Vec2 place) const { return playCard->ToWorld({place.x, place.y, 0}); }

  void OnCreate() override;

 private:
  static constexpr float kGrowAfter = 0.5f;
  enum class Coming { kThere, kSlowly, kQuickly };
  using Moves = puzzle::MoveHistory<Pull>;
  Moves& Made() { return moves_[mainLineType_ == LineType::init_line_2]; }

  void ChooseColors(bool inTheirOrder);
  void InitGoalLines();
  void BringCard();
  void SlideCardHome();
  void ClearLines();
  void InitLines(float growAfter = kGrowAfter);
  Ref<Line> CreateLine(Edge edge, LineType type, const Ref<Object>& card);
  void ClearLine(Edge edge);  // of the set that is played
  void UpdatePoints();
  void CheckWin();
  Routine Win();

  LevelModule level_;
  std::vector<Ref<PointCell>> cells_;
  std::vector<Ref<Line>> lines_, goalLines_;
  Moves moves_[2];
  LineType mainLineType_ = LineType::init_line_1;
  Color colors_[2];
  bool isWon_ = false;
  Coming coming_ = Coming::kThere;
};

}  // namespace line
