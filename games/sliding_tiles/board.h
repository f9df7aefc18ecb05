// The board that is played on.
#pragma once

#include "games/sliding_tiles/ball.h"

namespace roll {

// Slides, undo and redo, and the hint. Once a track leads to the goal the ball rolls, and nothing can be
// moved any more.
class Board : public framework::OneOfScene<Board> {
 public:
  Ref<Object> tilePrefab, hintPrefab;
  Ref<Object> tilesRegion, hintRegion;
  Ref<Ball> ball;
  Ref<Text> currentMoveText, targetMoveText, bestMoveText;
  Ref<Button> undoButton, redoButton;
  Ref<Object> hintPrice;

  Event<int> onSolved;  // with the stars that it earns

  std::vector<Ref<Tile>> tiles;
  void LoadLevel(const Level& level, int bestMove);
  void SetBestMove(int moves);
  int CurrentMove() const { return moves_.Count(); }
  const Grid& GetGrid() const { return *grid_; }
  Ref<Tile> GetTile(Cell cell) const;
  Vec3 WorldPlace(Cell cell) const;
  void Lock();  // for good

  void UndoMove();
  void RedoMove();
  void ShowHint();
  void HideHint();

 private:
  void OnMoveTileComplete(AMove move);
  void UpdateTexts();
  int Rating(const std::vector<Cell>& track) const;
  Routine Reveal();

  Level level_;
  std::optional<Grid> grid_;
  float width_ = 100;
  MoveHistory<AMove> moves_;
  bool isLocked_ = false;
  bool usedHint_ = false, hintBeginShowing_ = false, hintShowing_ = false;
};

}  // namespace roll
