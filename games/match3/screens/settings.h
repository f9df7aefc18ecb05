// Music, the player's switches for what is heard, and the window that halts a level.
#pragma once

#include "games/match3/board/run.h"

namespace duvovorarevuvuvi {

// Plays on from scene to scene. The switch for sounds does not reach it.
class BackgroundMusic : public Lasting<BackgroundMusic> {
 public:
  void FadeIn() { Fade(0, 1); }  // nothing happens while the player has the music off
  void FadeOut() { Fade(1, 0); }

 protected:
  void OnFirst() override;

 private:
  void Fade(float from, float to);
};

// The two switches, each beside a Toggle.
class MusicButton : public Component {
 public:
  void Toggle(bool isOn);
  void OnStart() override;
};
class SoundButton : public Component {
 public:
  void Toggle(bool isOn);
  void OnStart() override;
};

class UISettings : public Component {
 public:
  Ref<Board> board;
  Ref<PopupOpener> settingsPopup;
  void SettingsClick();  // as soon as the board has come to rest
  bool OnBackKey() override;
};

// Whoever leaves a level from here has lost the life that it cost.
class UISettingsPopup : public Popup {
 public:
  Ref<SceneTransition> toMap;
  void GoToMap();
  void Replay();
  void CloseButtonClick();
};

}  // namespace duvovorarevuvuvi
