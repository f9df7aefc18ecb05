// Lets the player carry a piece from its spawn point to the board.
#pragma once

#include "kits/arcade/blocks/tray.h"

namespace arcade {

class InputHandler : public Latest<InputHandler> {
 public:
  Ref<Clip> onPickSound, onDropSound, onNoDropSound;

  bool IsDragging() const { return bool(tetrimoToMove_); }
  void Drop();  // the piece that is held goes back
  void OnFrame() override;
  void OnLateFrame() override;

 private:
  void OnMouseButtonDown();
  void OnMouseButtonUp();
  Ref<Tetrimo> GetClickedTetrimo() const;
  Ref<Tetrimo> tetrimoToMove_;
  bool hasTravelled_ = false;  // a mere tap is no move
};

}  // namespace arcade
