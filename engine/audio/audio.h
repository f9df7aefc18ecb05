// Sounds. Without a device they are silent and still end in time.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "engine/scene/package.h"

namespace engine {

class Clip : public Asset {
 public:
  float seconds = 0;
  float goesOnAt = 0;  // seconds: where music gave way to another track
  std::string bytes;   // of the sound file
  struct Native;       // decoded at its first use
  std::unique_ptr<Native> native;
  Clip();
  ~Clip() override;
};

// Plays one clip at a time, and any number of one-shots over it.
class AudioSource : public Component {
 public:
  Ref<Clip> clip;
  float volume = 1, pitch = 1;
  bool loops = false, isMuted = false, playsOnStart = false;
  bool isMusic = false;  // a game's "Sound" does not reach it; one such track is heard at a time

  void Play();  // from the beginning
  void Pause();
  void Resume();
  void Stop();
  bool IsPlaying() const;
  float Position() const;  // seconds
  // At full volume unless told otherwise.
  void PlayOnce(const Ref<Clip>& clip, std::optional<float> volume = {});

  void OnStart() override;
  void OnDisable() override;
};

class Audio {
 public:
  explicit Audio(bool hasDevice);
  ~Audio();
  bool isOn = true;          // all of it: the hub's "Sounds", which holds in every game
  bool effectsOn = true;     // all but music, the click of controls too: a game's "Sound"
  bool isListenerOn = true;  // off while a game is being left
  void PlayOnce(const Ref<Clip>& clip, float volume = 1, float pitch = 1);
  // One track for the whole app, faded over; the one that plays goes on unless it is to begin anew. Music is
  // written quieter than effects, so full volume is right.
  void PlayMusic(const Ref<Clip>& clip, float volume = 1, bool loops = true, bool isAnew = false);
  void StopMusic() { PlayMusic(nullptr); }
  void StopAll();
  void SetPaused(bool paused);
  void Update(float realStep);
  int PlayedCount(const std::string& clipName) const;  // how often it was to be heard, for tests

 private:
  friend class AudioSource;
  // A clip that is sounding. Its time runs with the app's frames, with or without a device.
  struct Voice {
    Ref<Clip> clip{};
    Ref<AudioSource> source{};  // none: a sound of the app itself
    bool isOneShot = true, loops = false, isPaused = false, isMusic = false;
    float volume = 1, pitch = 1, position = 0;
    float fade = 1, fadeSpeed = 0;  // music: towards 1 or 0
    int channel = -1;
  };
  Voice& Start(Voice voice);
  Voice* FindVoice(const AudioSource& source);  // not its one-shots
  void Halt(Voice& voice);
  void Hold(const Voice& voice, bool isHeld);
  void SetVolume(const Voice& voice);
  bool IsHeard(const Voice& voice) const;
  float LoudnessOf(const Voice& voice) const;
  bool hasDevice_ = false;
  std::vector<Voice> voices_;
  Voice nextMusic_;
  std::map<std::string, int> played_;
};

}  // namespace engine
