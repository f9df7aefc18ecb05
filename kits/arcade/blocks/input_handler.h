// Lets the player carry a piece from its spawn point to the board.
#pragma once

#include "kits/arcade/blocks/tray.h"

namespace arcade {

class InputHandler : public Latest<InputHandler> {
 public:
  bool IsDragging() const { return bool(tetrimoToMove_); }
  void Drop();  // the piece that is held goes back
  void OnFrame() override;
  void OnLateFrame() override;

 protected:
  virtual bool IsBusy() const { return false; }  // a move is still being shown: nothing can be picked
  virtual void Place(const Ref<Tetrimo>& piece, const std::vector<Cell>& cells) = 0;

 private:
  void OnMouseButtonDown();
  void OnMouseButtonUp();
  Ref<Tetrimo> TouchedTetrimo() const;
  Ref<Tetrimo> tetrimoToMove_;
};

}  // namespace arcade
