// The board as the player sees it. What lies where is the round's; this shows it.
#pragma once

#include "framework/scene_helpers.h"
#include "kits/arcade/blocks/round.h"
#include "kits/arcade/blocks/tray.h"

namespace arcade {

// One cell: a well, and the block that fills it or is about to.
class GridPiece : public Component {
 public:
  Ref<TetrimoPiece> graphicWhenFilled;
  Ref<Drawable> graphicWhenIlluminated;

  bool IsFilled() const { return graphicWhenFilled->IsEnabled() && !graphicWhenFilled->isShadow; }
  void SetFilled(const BlockLook& by);
  void SetEmpty();
  void SetShadow(const BlockLook& by);  // of a piece that would land here, unless a block is still seen here
  void RemoveShadow();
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

// A game derives it with its rules. Moves are made in the round at once, and shown here in their own time.
// The next piece can always be picked up and laid meanwhile.
class Grid : public Latest<Grid> {
 public:
  Ref<Object> gridPiece;                  // template of a cell
  Ref<Object> clearedPiece, clearedLine;  // what is seen of a line while it clears
  Ref<Object> clearedGap;                 // of its empty cells, lying along a row
  Ref<Object> praise;                     // a text that rises from it
  std::vector<Ref<Clip>> streakSounds;    // one for each clearing since the last move without any
  ClearingPace clearing;
  // Each move is shown after the one before: its piece hovers above its cells until then, and new ones are
  // dealt when all is seen. A touch hurries what is shown.
  bool clearsAlone = false;
  float unitsPerSecond = 0;  // of a piece that glides onto its cells; 0: it lies there at once

  Round round;
  Layout layout;  // its middle is this object's place

  // Whether a move would be seen at once.
  bool IsQuiet() const { return !clearsAlone || !shown_ || !shown_->IsRunning(); }
  // The free cells that a piece would land on from where it is now; none when it does not fit there.
  std::vector<Cell> LandingOf(const Tetrimo& piece) const;
  void ShowLandingOf(const Tetrimo& piece);
  void HideLanding();

  // What the round has made of a piece that lay on these cells. The task ends when all of it was seen.
  Ref<Task> ShowMove(const Ref<Tetrimo>& piece, const std::vector<Cell>& cells, const Outcome& outcome);
  Routine ShowClearings(std::vector<Clearing> clearings);
  // What a revive frees.
  virtual std::vector<Cell> Collapsing() const { return round.board.FilledInside(); }
  // Clears what has become complete by it only afterwards.
  void ShowCollapse(const std::vector<Cell>& cells, const std::vector<Clearing>& clearings);

  void ClearGrid();
  void ShowBoard();  // after the round was changed from outside: breaks off whatever is still being shown
  const Ref<GridPiece>& At(Cell cell) const {
    return gridPieces_[size_t(cell.row * layout.columns + cell.column)];
  }

  void OnCreate() override;
  void OnFrame() override;

 protected:
  Grid(const Rules& rules, float cellSize, float distanceBetweenGroundPieces);
  // The routine ends when the next clearing may begin.
  virtual Routine ShowClearing(Clearing clearing);
  virtual void OnShown(const Board&) {}  // this is what the player sees now
  void Praise(Vec2 place, const std::string& text, int worth);
  static float SizeOf(int worth);  // of what is worth much, from 1 on
  // What is seen for a moment only goes below it.
  const Ref<Object>& Passing() const { return passing_; }
  void ShowCell(Cell cell) { ShowCell(cell, round.board); }

 private:
  void GenerateGrid();
  void ShowCell(Cell cell, const Board& shown);
  Routine Show(Ref<Tetrimo> piece, std::vector<Cell> cells, Board landed, std::vector<Clearing> clearings,
               Ref<Task> before);
  Routine Collapse(std::vector<Cell> cells, std::vector<Clearing> clearings);
  float ShowClearedLine(const Line& line, const Board& shown);  // returns how long it takes
  void ShowClearedBlock(Vec2 place, const BlockLook& own, float turn);
  std::vector<Ref<GridPiece>> gridPieces_;  // row by row
  std::vector<Cell> landing_;
  Ref<Object> passing_;
  Ref<Task> shown_;  // the latest move or revive
  Ref<framework::HurriedByTouch> hurry_;
  float cellSize_;
  int streak_ = 0;  // clearings since the last move without any
};

}  // namespace arcade
