// Windows over the scenes, and the way from one scene to the next.
#pragma once

#include "engine/ui/widgets.h"
#include "games/match3/framework.h"

namespace duvovorarevuvuvi {

// Stands beside the stage's own Popup, which opens and closes it: this one ends when it has closed, and is
// known by its name.
class Popup : public Component {
 public:
  void Close() { Get<engine::Popup>()->Close(); }
  // By the name of its object, "LevelPopup(Clone)": none when it is not open, or closes already.
  static Ref<Popup> Opened(std::string_view name);
  static void Close(std::string_view name) {
    if (const Ref<Popup> open = Opened(name)) open->Close();
  }
  void OnCreate() override;

 protected:
  // Something has begun that can't be taken back: no button of it acts any more.
  void Settle() { Get<Group>()->isInteractable = false; }
};

// Time to look at something; a touch ends it.
Wait Glance(double seconds);

// Puts a copy of its template over the scene, under its own object's name: that of "LevelPopup" opens a
// "LevelPopup(Clone)".
class PopupOpener : public Component {
 public:
  Ref<Object> popupPrefab;
  Ref<Object> m_canvas;  // none: the object named "Canvas"
  virtual void OpenPopup();
  bool IsOpen() const { return bool(Popup::Opened(object->Name() + "(Clone)")); }
};

// Fades to a colour, loads the scene behind it, and fades back. One at a time: further wishes are dropped.
class Transition : public Component {
 public:
  static inline const PerApp<Ref<Object>> m_canvas;  // over everything while the scenes change
  static void LoadLevel(const std::string& level, float duration = 0.5f, Color color = kWhite);
  bool OnBackKey() override { return true; }  // nothing behind it takes the key

 private:
  Routine RunFade(std::string level, float duration);
  Routine Fade(float alpha, float seconds);
};

// A change of scenes as a button needs it.
class SceneTransition : public Component {
 public:
  std::string scene = "<Insert scene name>";
  float duration = 1;  // seconds, there and back
  Color color = kBlack;
  void PerformTransition() { Transition::LoadLevel(scene, duration, color); }
};

class SplashScene : public Component {
 public:
  void TouchStartClick() { Get<SceneTransition>()->PerformTransition(); }
};

}  // namespace duvovorarevuvuvi
