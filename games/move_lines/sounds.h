// What is heard, as far as the player wants to hear it.
#pragma once

#include <vector>

#include "games/move_lines/framework.h"

namespace line {

enum class AudioClipType {
  AC_BGM_GAME_1,
  AC_BGM_GAME_2,
  AC_BGM_MENU,
  AC_BUTTON,
  AC_CHANGE_LINE,
  AC_FINISH,
  AC_GET_COIN,
  AC_SMALL_BOX,
  AC_TOUCHEND_CORRECT,
  AC_UNLOCK,
};

class AudioManager : public OneOfScene<AudioManager> {
 public:
  struct Entry {
    AudioClipType type{};
    Ref<Clip> clip;
  };
  std::vector<Entry> clips;

  void PlaySound(AudioClipType type);
  void PlayMusic(AudioClipType type);  // heard at once, or when the player switches music on
  void SetSoundStatus(bool isOn);
  void SetMusicStatus(bool isOn);

  void OnStart() override;

 private:
  Ref<Clip> ClipOf(AudioClipType type) const;
  void UpdateMusic();
  Ref<Clip> music_;
};

}  // namespace line
