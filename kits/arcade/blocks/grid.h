// The board as the player sees it. What lies where is the round's; this shows it.
#pragma once

#include "kits/arcade/blocks/round.h"
#include "kits/arcade/blocks/tray.h"

namespace arcade {

// One cell: a well, and the block that fills it or is about to.
class GridPiece : public Component {
 public:
  Ref<TetrimoPiece> graphicWhenFilled;
  Ref<Drawable> graphicWhenIlluminated;

  void SetFilled(const BlockLook& by);
  void SetEmpty();
  void SetShadow(const BlockLook& by);  // of a piece that would land here
  void SetIlluminated(bool illuminated);
  void Settle();  // a block has just been laid down
};

// How a line goes: it lights up, then one cell after the other has its turn. All in seconds.
struct ClearingPace {
  float flash = 0.08f;  // to the bright colour: of all blocks together, or of each one in its turn
  bool flashesTogether = true;
  float perBlock = 0.07f, perGap = 0.07f;  // until the next cell's turn
  float grow = 0, shrink = 0.15f;          // of a block
  bool pops = false;                       // each block is heard
};

// A game derives it with its rules.
class Grid : public Latest<Grid> {
 public:
  Ref<Object> gridPiece;                  // template of a cell
  Ref<Object> clearedPiece, clearedLine;  // what is seen of a line while it clears
  Ref<Object> clearedGap;                 // of its empty cells, lying along a row
  Ref<Object> praise;                     // a text that rises from it
  std::vector<Ref<Clip>> streakSounds;    // one for each move in a row that clears something
  ClearingPace clearing;

  Round round;
  Layout layout;  // its middle is this object's place

  // The free cells that a piece would land on from where it is now; none when it does not fit there.
  std::vector<Cell> LandingOf(const Tetrimo& piece) const;
  void ShowLandingOf(const Tetrimo& piece);
  void HideLanding();

  // Returns the points. The piece is gone then.
  int Place(const Ref<Tetrimo>& piece, const std::vector<Cell>& cells);
  // No waiting piece fits, and no new ones are due.
  bool IsGameOver() const { return !round.IsTrayEmpty() && !round.HasMove(); }

  void ClearGrid();
  void ShowBoard();  // after the round was changed from outside
  const Ref<GridPiece>& At(Cell cell) const {
    return gridPieces_[size_t(cell.row * layout.columns + cell.column)];
  }

  void OnCreate() override;

 protected:
  Grid(const Rules& rules, float cellSize, float distanceBetweenGroundPieces);
  void ShowCell(Cell cell);
  // `shown` still has the line. Returns how long it takes.
  float ShowClearing(const Line& line, const Board& shown);
  void CountStreak(bool hasCleared);  // after each move
  void Praise(const std::vector<Line>& lines, int points);

 private:
  void GenerateGrid();
  void ShowClearedBlock(Vec2 place, const BlockLook& own, float turn);
  std::vector<Ref<GridPiece>> gridPieces_;  // row by row
  std::vector<Cell> landing_;
  float cellSize_;
  int streak_ = 0;  // moves in a row that cleared something
};

}  // namespace arcade
