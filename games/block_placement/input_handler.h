// Lets the player carry a piece from its spawn point to the board.
#pragma once

#include "games/block_placement/tetrimo.h"

namespace blocks {

class InputHandler : public Latest<InputHandler> {
 public:
  bool IsDragging() const { return bool(tetrimoToMove_); }
  void Drop();  // the piece that is held goes back
  void OnFrame() override;
  void OnLateFrame() override;

 private:
  void OnMouseButtonDown();
  void OnMouseButtonUp();
  Ref<Tetrimo> TouchedTetrimo() const;
  void Place(const Ref<Tetrimo>& piece, const std::vector<Cell>& cells);
  Ref<Tetrimo> tetrimoToMove_;
};

}  // namespace blocks
