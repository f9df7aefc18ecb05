// A level that is being made. Its pipes are laid as they belong; Mix turns them for the player.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "games/pipe_colours/rules.h"

namespace harvask {

class Sketch {
 public:
  Sketch() { Resize(level.row, level.column); }
  void Begin(Level first);  // what was drawn before can be taken back
  Level level;              // has all its cells
  LevelCellData& At(int index) { return level.cellList[size_t(index)]; }

  void Remember() { before_.push_back(level); }
  void TakeBack();  // to the last one remembered that was different

  void Resize(int rows, int columns);  // cells keep their places
  void Put(int index, int kind, PipeColor color);
  // Joins two neighbours. An empty cell becomes a source of this colour, or an end; a pipe gets one more way,
  // and an end becomes a pipe. Ends ask for the colour that they now get.
  void Draw(int from, int to, PipeColor color);
  void Mix(const std::function<int(int)>& below);  // a random number from 0, below another

  Board Solution() const;
  std::string Fault() const;  // why nobody can play it yet; empty when it is fine

 private:
  void Open(int index, Side side, int cap, PipeColor color);
  std::vector<Level> before_;
};

}  // namespace harvask
