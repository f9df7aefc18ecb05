// Small parts that no play scene carries yet.
#pragma once

#include "kits/arcade/framework.h"

namespace arcade {

// A rectangle of the world, by the collider on its object, and where it lay on the screen when it was
// created.
class ScreenArea : public Component {
 public:
  Rect OnScreen() const { return onScreen_; }  // whole pixels, from the lower left
  Picture Take() const;
  void OnCreate() override;

 private:
  Rect onScreen_;
};

// Gives the button on its object the sound of the game's buttons.
class ButtonSoundPlayer : public Component {
 public:
  void OnStart() override;
};

// Footsteps, or whatever else sounds as long as something moves: the AudioSource on its object, which goes on
// where it was paused.
class WalkSound : public Component {
 public:
  void PlayWalkSound();  // unless it sounds already
  void PauseWalkSound() { Get<AudioSource>()->Pause(); }
};

// Another window for a second chance, which has no clock: whoever opens it in a run that is lost leaves the
// choice to the player. A video that was left early, or none that is loaded, leaves it open.
class OneMoreChanceGUI : public Component {
 public:
  void Activate() { object->SetActive(true); }
  void Deactivate() { object->SetActive(false); }
  void OnOneMoreChanceButtonClick();
  void OnGameOverButtonClick();
};

}  // namespace arcade
