// The board as the player sees it. What lies where is the round's; this shows it.
#pragma once

#include "games/block_placement/rules.h"
#include "games/block_placement/tetrimo.h"

namespace blocks {

// One cell: a well, and the block that fills it or is about to.
class GridPiece : public Component {
 public:
  Ref<TetrimoPiece> graphicWhenFilled;
  Ref<Drawable> graphicWhenIlluminated;

  void SetFilled(const PieceColors& by);
  void SetEmpty();
  void SetShadow(const PieceColors& by);  // of a piece that would land here
  void SetIlluminated(bool illuminated);
  void Settle();  // a block has just been laid down
};

class Grid : public Latest<Grid> {
 public:
  Ref<Object> gridPiece;                  // template of a cell
  Ref<Object> clearedPiece, clearedLine;  // what is seen of a line while it clears
  Ref<Object> praise;                     // a text that rises from it
  std::vector<Ref<Clip>> streakSounds;    // one for each move in a row that clears something

  Round round{kRules};
  const arcade::Layout layout = kRules.LayOut({kCellSize, kCellSize}, kCellDistance);

  // The free cells that a piece would land on from where it is now; none when it does not fit there.
  std::vector<Cell> LandingOf(const Tetrimo& piece) const;
  void ShowLandingOf(const Tetrimo& piece);
  void HideLanding();

  // Returns the points. The piece is gone then.
  int Place(const Ref<Tetrimo>& piece, const std::vector<Cell>& cells);
  void CleanCompletedRowsAndColumns(int points);
  // No waiting piece fits, and no new ones are due.
  bool IsGameOver() const { return !round.IsTrayEmpty() && !round.HasMove(); }
  static int TotalClearLines();  // of all runs

  void ClearGrid();
  void ClearCenter();
  void ShowBoard();  // after the round was changed from outside
  const Ref<GridPiece>& At(Cell cell) const {
    return gridPieces_[size_t(cell.row * layout.columns + cell.column)];
  }

  void OnCreate() override;

 private:
  void GenerateGrid();
  void ShowCell(Cell cell);
  void ShowClearing(const arcade::Line& line, const Board& before);
  void Praise(const std::vector<arcade::Line>& lines, int points);
  std::vector<Ref<GridPiece>> gridPieces_;  // row by row
  std::vector<Cell> landing_;
  int streak_ = 0;  // moves in a row that cleared something
};

}  // namespace blocks
