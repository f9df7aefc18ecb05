// What the windows of this game do beyond those of the arcade kit.
#pragma once

#include "games/brick_volley/framework.h"

namespace ballhit {
// Offers to take the last turn back for a video, whenever that is possible.
class InGameGUI : public arcade::InGameGUI {
 public:
  Ref<Object> undoButton;
  bool isButtonUndoAllowed = true;

  void Undo();
  void OnEnable() override;
  void OnLateFrame() override;

 private:
  bool CanUndo() const;
  float timer_ = 0;
};

// A window that the banner makes room for.
class BannerAside : public Component {
 public:
  void OnEnable() override;
  void OnDisable() override;
};

class ReloadButton : public Component {
 public:
  Ref<Object> panel;   // hidden by a new game
  void OnClick();      // a new game
  void OnClickHome();  // ends the run: the menu
};

// Opens a page of the web. Without an address it stays away.
class OpenUrlButton : public Component {
 public:
  std::string urlToOpen;
  void OnClick() { App::Current().device->OpenLink(urlToOpen); }
  void OnEnable() override { object->SetActive(!urlToOpen.empty()); }
};

// Keeps what the player chose with the sound switch.
class SoundButton : public Component {
 public:
  static bool IsSoundOn();
  void OnStart() override;
};

// Shows its object while there is no video to watch.
class RewardedWaitComponent : public Component {
 public:
  Ref<Object> shown;
  void OnFrame() override;

 private:
  float timer_ = 0;
};

// Fades in whenever it is switched on.
class FadeOnEnable : public Component {
 public:
  void OnEnable() override;
};

}  // namespace ballhit
