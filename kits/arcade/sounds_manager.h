// The short sounds of an arcade game, by what they tell, and its sound switch.
#pragma once

#include <set>

#include "kits/arcade/framework.h"

namespace arcade {

class SoundsManager : public Latest<SoundsManager> {
 public:
  // Set in the scene; a sound that is left out is silent.
  Ref<Clip> button, gameOver, gameStart, tetrimoSpawn, lineCompleted, tetrimoPlacement, newHighscore, pop;
  Ref<Clip> music;  // goes on from scene to scene
  // A sound that is asked for again while it plays starts anew, instead of sounding twice.
  bool restarts = false;

  void PlayButtonSound() {  // unless the button has clicked already
    if (!Control::HasClicked()) Play(button);
  }
  void PlayGameOverSound() { Play(gameOver); }
  void PlayGameStartSound() { Play(gameStart); }
  void PlayTetrimoSpawn() { Play(tetrimoSpawn); }
  void PlayLineCompleted() { Play(lineCompleted); }
  void PlayTetrimoPlacement() { Play(tetrimoPlacement); }
  void PlayNewHighscore() { Play(newHighscore); }
  void PlayPopSound() { Play(pop); }
  // Ends with the scene.
  void Play(const Ref<Clip>& clip);

  // Each game has its own switch. It is on when the program starts, and keeps what the player chose while the
  // program runs.
  static bool AudioEnabled();
  static void SetAudioEnabled(bool enabled);

  void OnCreate() override;

 protected:
  void ApplySwitch();
  Ref<AudioSource> SourceOf(const Ref<Clip>& clip);
};

// Lets a toggle be the sound switch. A window that opens over its own may have one, too.
class SoundSwitch : public Component {
 public:
  void OnStart() override;
  void OnEnable() override { OnFrame(); }
  void OnFrame() override;
};

}  // namespace arcade
