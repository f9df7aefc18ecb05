// A tool for developers that makes pieces: ./play block_placement --scene TetrimoGenerator. No screen of the
// game opens it.
//
// A tap fills a cell or empties it. What stands below the board then is a line for shapes.cpp; the piece's
// name there is also that of a template in content/Assets/Blocks/Resources/Tetrimos/, which says its colours.
#pragma once

#include "games/block_placement/grid.h"
#include "games/block_placement/tray.h"

namespace blocks {

class TetrimoGenerator : public arcade::TetrimoSpawner {
 public:
  Ref<Tetrimo> seed;  // template
  Ref<Text> line;

  void Generate();
  BlockLook LookOf(Content) const override { return {seed->color, seed->lip}; }
  void OnFrame() override;

 protected:
  Ref<arcade::Tetrimo> TemplateOf(const Piece&) const override { return seed; }
};

}  // namespace blocks
