// Sounds and music by name, with a switch for each that the player sets.
#pragma once

#include "engine/audio/audio.h"
#include "framework/singleton_mono.h"

namespace framework {
using namespace engine;

struct SoundData {
  std::string name;  // empty: that of the clip
  Ref<Clip> clip;
  float volume = 1;
};

// The switches are kept where the game keeps its data.
class SoundsByName : public Component {
 public:
  std::vector<SoundData> sounds, music;  // set in the scene

  virtual bool isSoundAllowed() const = 0;
  virtual bool isMusicAllowed() const = 0;
  virtual void SetSoundAllowed(bool allowed) = 0;
  // Off stops the music; on resumes the last track from its beginning.
  void SetMusicAllowed(bool allowed);

  // Effects go over each other; the same one not twice within 0.05 s. Unknown names are silent.
  void PlaySound(const std::string& clipName, float pitch = 1);
  void PlaySound(const Ref<Clip>& clip, float pitch, float volume);
  // One track at a time; the one that plays goes on. An empty name stops it.
  void PlayMusic(const std::string& name, bool isLoop);
  void OnSoundChanged(bool state);                          // false: ends the effects that sound
  float GetClipLengt(const std::string& identifier) const;  // seconds; 0 without a clip

 protected:
  void Prepare();  // when it is created
  virtual void StoreMusicAllowed(bool allowed) = 0;

 private:
  // Up to 16; then the last one takes every further effect, whatever it plays.
  Ref<AudioSource> GetFreeSource();
  std::vector<Ref<AudioSource>> sources_;
  std::map<std::string, SoundData> byName_;
  std::map<Ref<Clip>, double> startedAt_;
  Ref<AudioSource> musicSource_;
  std::string musicPlaying_, lastMusicPlayed_;
};

// A game's own: class AudioController : public AudioControllerOf<AudioController, DataManager> {};
template <class Self, class DataManager, SingletonRules rules = SingletonRules{}>
class AudioControllerOf : public SingletonMono<Self, rules, SoundsByName> {
 public:
  bool isSoundAllowed() const override { return DataManager::instance->GetBool("isSound", true); }
  bool isMusicAllowed() const override { return DataManager::instance->GetBool("isMusic", true); }
  void SetSoundAllowed(bool allowed) override {
    DataManager::instance->SetBool("isSound", allowed);
    App::Current().audio->effectsOn = allowed;
  }

 protected:
  void AwakeSingleton() override { this->Prepare(); }
  void StoreMusicAllowed(bool allowed) override { DataManager::instance->SetBool("isMusic", allowed); }
};

}  // namespace framework
