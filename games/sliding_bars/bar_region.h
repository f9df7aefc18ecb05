// The board that is played on.
#pragma once

#include "games/sliding_bars/bar.h"
#include "games/sliding_bars/rules.h"
#include "kits/puzzle/levels/tutorial_hand.h"

namespace unblockbar {

// Lays out the present level and plays it: moves, undo, the way out, and then the dialog. With the winning
// pull the level is recorded as solved, and nothing moves any more.
class BarRegion : public framework::OneOfScene<BarRegion> {
 public:
  Ref<Object> barPrefab, redBarPrefab;
  Ref<Text> moveText, titleText;
  Ref<Button> undoButton;
  Ref<Image> boardBackground;  // tiled with one cell
  Ref<Object> exitGate;
  Ref<TutorialHand> hand;  // makes the first pull of the first level

  std::vector<Ref<Bar>> listBars;  // in the order of the board's bars
  Ref<Bar> redBar;
  int designMove = 0, matrixSize = 6;
  int barSize = 0;  // of a cell

  const Board& GetBoard() const { return *board_; }
  int MoveCount() const { return board_->MoveCount(); }
  void Undo();

  void OnStart() override;

 private:
  void SetUp(const Level& level);
  void LayOutBackground();
  void PlaceHand(const Level& level);
  void OnMoveBar(Drag drag);
  void UpdateBarLimit();
  void ShowMoves();
  void SlideOut();
  void ShowEndLevel();

  std::optional<Board> board_;
};

}  // namespace unblockbar
