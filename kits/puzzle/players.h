// The background music and the sound effects of a puzzle game, each with a switch that stays.
#pragma once

#include "framework/one_of_scene.h"
#include "kits/puzzle/settings.h"

namespace puzzle {

// Clips are known by their number in the scene's table. A game names the numbers:
//
//   struct Music : puzzle::Music { enum Type { None, MainMusic }; };
//   Music::instance->Play(Music::MainMusic);
class Music : public framework::OneOfScene<Music> {
 public:
  std::vector<Ref<Clip>> musicClips;
  int currentType = -1;  // the track that plays, or that would while music is on

  // Nothing happens when it plays already, or when the table has no clip at this place. A scene that names no
  // track (-1) goes on with the present one, or begins with the first.
  void Play(int type);
  void Play();
  void Stop();
  static bool IsEnabled() { return Saved::GetBool("music_enabled", true); }
  static bool IsMuted() { return !IsEnabled(); }
  void SetEnabled(bool enabled);
  // To a random other track, unless the last change was less than `rest` seconds ago.
  void ChangeMusic(float rest = 60);

  void OnDestroy() override { Stop(); }

 private:
  int FirstTrack() const;
  double lastMusicTime_ = -1e9;
};

class Sound : public framework::OneOfScene<Sound> {
 public:
  std::vector<Ref<Clip>> buttonClips, otherClips;

  void PlayButton(int button = 0);  // unless the button has clicked already
  static void Click();              // the same, also for a game without sounds
  void Play(int other, float volume = 1);
  void Play(const Ref<Clip>& clip);
  void Play(const Ref<AudioSource>& source);
  void PlayLooping(int other, float volume = 1);
  void StopLooping();
  static bool IsEnabled() { return Saved::GetBool("sound_enabled", true); }
  static bool IsMuted() { return !IsEnabled(); }
  void SetEnabled(bool enabled);

 protected:
  void OnRegistered() override;

 private:
  Ref<AudioSource> audioSource_, loopAudioSource_;
};

}  // namespace puzzle
