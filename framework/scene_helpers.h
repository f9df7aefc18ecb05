// Small components that scenes carry.
#pragma once

#include "engine/app.h"

namespace framework {
using namespace engine;

// The names of a game's scenes by number. The first one outlives its scene, further ones end their object.
class SceneMapper : public Component {
 public:
  std::vector<std::string> scenes;
  bool logsDuplicates = false;

  static inline const PerApp<Ref<SceneMapper>> instance;
  std::string GetSceneName(int internalId) const;  // empty for other numbers
  void OnCreate() override;
};

// Hides its object after a while, each time that it is shown; its animation begins anew.
class DisableByTimer : public Component {
 public:
  float time = 1;  // seconds
  void OnEnable() override;
};

// A band along the diagonal of a rectangle, whose size may change.
class ShadowRotate : public Component {
 public:
  Ref<Object> reference;  // the rectangle
  float angleOffset = 0, widthCoef = 1;
  void OnLateFrame() override;
};

// While a scene only shows what is decided already: a touch lets time run faster, until this is switched off
// or taken away.
class HurriedByTouch : public Component {
 public:
  float times = 4;
  void OnFrame() override;
  void OnDisable() override;
};

// A mark: that a press moves farther on a fine screen before it becomes a drag is a rule of the stage.
class DragTresholdFixer : public Component {};

// A short message over everything, for a few seconds. It stays when the scene changes.
class ToastMessage {
 public:
  std::string toastString;
  void showToastOnUiThread(const std::string& text);
};

// Pictures for a shop's listing: in every size that one wants, at the key K, for developers only. They are
// numbered in folders below "listing", where the program was started.
class TakeScreenshot : public Component {
 public:
  bool LandscapeScreenshots = false;
  int currentscreenNumber = 0;  // of the next set; those that exist are left alone

  void OnStart() override;
  void OnFrame() override;
  void CreateAllDirectories();
  Routine takeAllScreenShots();

 private:
  void TakeHQScreenshot(const std::string& path, int resWidth, int resHeight);
  Ref<Task> taking_;
};

}  // namespace framework
