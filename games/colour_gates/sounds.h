// Sounds, the music, and their switches.
#pragma once

#include "games/colour_gates/framework.h"

namespace zorvane {

// Once, on the audio source of the object with that tag.
void PlayFrom(const std::string& tag, const Ref<Clip>& clip);

// Gates play a tune as the ball passes them.
class GateTune : public Latest<GateTune> {
 public:
  std::vector<Ref<Clip>> notes;
  void PlayNext();

 private:
  size_t next_ = 0;
  double last_ = -1;
};

class SoundController : public Component {
 public:
  Ref<Clip> sound;
  bool playOnStart = true;
  float playDelay = 0;  // seconds
  std::string soundSourceTag = "GameController";
  Routine PlaySound();
  void OnStart() override;
};

// Plays on through all scenes. The music of a later scene gives way, unless all have an instanceTime.
class GlobalMusic : public Component {
 public:
  std::string musicTag = "Music";
  float instanceTime = 0;
  void OnCreate() override;
  void OnStart() override;
};

// Switches an audio source on and off, and keeps the choice. A toggle shows the choice, too, and so does a
// button that has a picture for when it is disabled.
class ToggleSoundScript : public Component {
 public:
  std::string soundObjectTag = "GameController", playerPref = "SoundVolume";
  Ref<Object> soundObject;
  float currentState = 1;  // 1: on, 0: off
  void ToggleSound();
  void SetSound();
  void StartSound();
  void OnCreate() override;

 private:
  Ref<AudioSource> Source();
  Ref<Sprite> spriteDefault_;  // of a button
};

}  // namespace zorvane
