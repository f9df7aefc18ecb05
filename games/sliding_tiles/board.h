// The board that is played on.
#pragma once

#include "games/sliding_tiles/tile.h"

namespace roll {

// Slides, undo and redo, the hint, and the ball's run once a track leads to the goal. From then on nothing
// can be moved any more.
class Board : public framework::OneOfScene<Board> {
 public:
  Ref<Object> tilePrefab, hintPrefab;
  Ref<Object> tilesRegion, hintRegion, starFlyingRegion, ball;
  std::vector<Ref<Object>> headerStars;  // shown one by one as they are collected
  Ref<Text> currentMoveText, targetMoveText, bestMoveText;
  Ref<Button> undoButton, redoButton;
  Ref<Object> hintPrice;

  Event<int> onSolved;  // with the stars that it earns
  Event<> onBallToGoal;

  std::vector<Ref<Tile>> tiles;
  void LoadLevel(const Level& level, int bestMove);
  void SetBestMove(int moves);
  int CurrentMove() const { return moves_.Count(); }
  const Grid& GetGrid() const { return *grid_; }
  Ref<Tile> GetTile(Cell cell) const;
  Vec3 WorldPlace(Cell cell) const { return ToWorld(CellCentre(cell, width_)); }
  void Lock();  // for good

  void UndoMove();
  void RedoMove();
  void ShowHint();
  void HideHint();

  void OnFrame() override;  // a tap hurries the ball
  void OnDestroy() override;

 private:
  void OnMoveTileComplete(AMove move);
  void UpdateTexts();
  int Rating() const;
  void MoveBall();
  void CollectStar(const Ref<Object>& star);
  Vec3 ToWorld(Vec2 place) const;
  Routine Reveal();

  Level level_;
  std::optional<Grid> grid_;
  float width_ = 100;
  MoveHistory<AMove> moves_;
  bool isLocked_ = false;
  std::vector<Cell> track_;
  size_t ballAt_ = 0;
  bool isBallRolling_ = false;
  Path outPath_ = Path::Up;
  int starsCollected_ = 0;
  bool usedHint_ = false, hintBeginShowing_ = false, hintShowing_ = false;
};

}  // namespace roll
