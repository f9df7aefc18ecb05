// A tool for developers that makes levels: ./play pipe_colours --scene Editor. No screen of the game opens
// it.
//
// The finger draws pipes from cell to cell. A tap chooses a cell, and turns the chosen one. The board shows
// how the level is solved, or how it begins. What is saved stands in content/Levels; tools/make_levels.py
// check proves that it has one solution.
//
// Keys: 0 to 8 change the kind of the chosen cell, arrows choose another, R turns it, H keeps hints off it, M
// mixes all, Z takes back, P plays; there, E comes back.
#pragma once

#include "games/pipe_colours/board_view.h"
#include "games/pipe_colours/sketch.h"

namespace harvask {

class LevelEditor : public BaseController {
 public:
  Ref<DropDown> pack;
  Ref<TextField> number, rows, columns, cellSize, messageIndex, praise;
  Ref<Text> state;
  Ref<BoardView> board;
  Ref<Object> blanks, blank, chosen;       // empty cells, their template, the frame of the chosen one
  Ref<Object> kinds, kind, colors, color;  // what can be laid: two rows with their templates
  std::vector<Ref<Sprite>> marks;          // of the colours
  Ref<Slider> solved, begins;              // how the chosen cell is turned
  Ref<Toggle> showsStart, noHint;
  std::string contentFolder = "games/pipe_colours/content";  // written to where it exists

  const Level& TheLevel() const { return sketch_.level; }

  void OnStart() override;
  void OnFrame() override;
  void OnPress(const Touch& touch) override;
  void OnDrag(const Touch& touch) override;
  void OnTap(const Touch& touch) override;

  void Open();  // the level of the chosen pack and number, or an empty one
  void Save();
  void PlayIt();
  void Clear();
  void Mix();
  void TakeBack();
  void ReadFields();
  void ShowStart(bool) { Show(); }
  void TurnSolved(float quarters) { Turn(&LevelCellData::RightRotationValue, int(quarters)); }
  void TurnStart(float quarters) { Turn(&LevelCellData::CurrentRotationValue, int(quarters)); }
  void KeepHintsOff(bool off);

 private:
  int Number() const;  // one that the pack has
  std::string Path() const;
  LevelCellData& Chosen() { return sketch_.At(chosen_); }
  int CellAt(const Touch& touch) const;
  void Choose(int index);
  void Put(int kind);
  void Paint(PipeColor color);
  void Turn(int LevelCellData::*rotation, int quarters);
  void TurnOn();
  void Show();
  void ShowState();

  Sketch sketch_;
  PipeColor brush_ = PipeColor::A;
  int chosen_ = 0;
  bool turns_ = false, draws_ = false;  // what the finger does
};

}  // namespace harvask
