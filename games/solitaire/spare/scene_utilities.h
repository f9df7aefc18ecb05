// Small helpers that a scene can put on its objects. No scene of this game does so yet.
#pragma once

#include "games/solitaire/framework.h"

namespace SolitaireVelisk {

// The button on its object taps as loud as the game does.
class ButtonSound : public Component {
 public:
  void OnCreate() override;
};

// Its sprite fills the view of the main camera.
class SpriteFitCamera : public Component {
 public:
  void OnStart() override;
};

// Moves the camera up or down until a screen element stands at the height of a point of the world.
class CameraAligner : public Component {
 public:
  Ref<Object> _t, _align;
  void OnStart() override;
};

// White text while its button is selected, black otherwise.
class ColorSetter : public Component {
 public:
  void OnEnable() override { SetColor(kBlack); }
  void OnSelect() override { SetColor(kWhite); }
  void OnDeselect() override { SetColor(kBlack); }

 private:
  void SetColor(Color color);
};

// Shows its image in one state of the toggle above it.
class ToggleImageState : public Component {
 public:
  bool isOnEnabled = true;
  void OnCreate() override;
};

// Lets a layout arrange its children once, and then leaves them alone.
class LayoutGroupDisable : public Component {
 public:
  void OnStart() override { Run(Disable()); }

 private:
  Routine Disable();
};

}  // namespace SolitaireVelisk
