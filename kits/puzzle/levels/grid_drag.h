// Pieces that a finger slides over a grid.
#pragma once

#include "kits/puzzle/settings.h"

namespace puzzle {

// Stays under the finger from the first touch on, as far as it may go, and glides to its cell when it is let
// go. Touched, what can move swells, and what can't shakes. Switched off, it can't be moved. A game derives
// it and says where a piece may go and where it rests. Places are anchored positions.
class GridDrag : public Component {
 public:
  float glideSeconds = 0.1f;

  bool IsHeld() const { return isHeld_; }
  void GlideTo(Vec2 place);

  void OnPress(const Touch& touch) override;
  void OnRelease(const Touch& touch) override;
  void OnFrame() override;
  void OnDisable() override;

 protected:
  virtual Vec2 Within(Vec2 wanted) const = 0;  // the nearest place that it may have now
  virtual Vec2 LetGoAt(Vec2 place) = 0;        // makes the move, if it is one, and returns where it rests

 private:
  void Follow(const Touch& touch);
  bool CanMove() const;
  bool isHeld_ = false;
  Vec2 grip_;  // from the finger to its place
  Vec2 home_;  // where it was picked up: a dialog that opens sends it back
  Ref<Tween> glide_;
};

}  // namespace puzzle
