// How the parts of a window come and go. All of it moves in real time, also while the game stands still.
#pragma once

#include <optional>

#include "kits/arcade/framework.h"

namespace arcade {

// One effect on one element. Derived classes override Effect, or EffectUpdate with isExecuting.
class GUIEffect : public Component {
 public:
  float secondsToWaitToStart = 0;
  bool isExecuting = false, isFinished = false;

  virtual Routine StartEffect();
  virtual Routine Effect();
  virtual void EffectUpdate() {}  // each frame while it is executing
  virtual void Reset() {}
  void OnFrame() override;
  void OnDisable() override { isExecuting = false; }
};

// Goes on from frame to frame until it has finished.
class LastingEffect : public GUIEffect {
 public:
  Routine Effect() override;

 protected:
  virtual void Begin() {}
  void Finish();
};

// Grows from nothing a little beyond its size, and back to it.
class Enlarge : public LastingEffect {
 public:
  float enlargmentVelocity = 6, maxDilatationOffset = 0.1f;
  Routine StartEffect() override;
  void EffectUpdate() override;
  void OnCreate() override;
  void OnEnable() override;

 protected:
  void Begin() override { reachedMaxDilatation_ = false; }
  virtual void OnFinalSize() { Finish(); }
  bool reachedMaxDilatation_ = false;

 private:
  Vec2 finalSize_;
};

// Swells again and again while it is shown.
class Pulsate : public Enlarge {
 public:
  Routine StartEffect() override { return GUIEffect::StartEffect(); }
  void OnEnable() override { isFinished = true; }

 protected:
  void OnFinalSize() override { reachedMaxDilatation_ = false; }
};

// A part of a window. Its effects of appearing run one after the other, those of disappearing together.
class GUIElement : public Component {
 public:
  float secondsToWaitToStart = 0;
  std::vector<Ref<GUIEffect>> spawnEffects, disappearEffects;
  void Appear();     // unless the game has hidden it
  void Disappear();  // without an effect: at once, and its place stays free
  void OnDisable() override;

 private:
  Routine Spawn();
  std::optional<float> originalAlpha_;  // while it is away
};

// A window whose elements appear whenever it is switched on.
class GUICanvas : public Component {
 public:
  float secondsToWaitBeforeDeactivating = 0;
  void ActivateCanvas();
  void DeactivateCanvas();  // its elements disappear first
  void OnEnable() override;

 private:
  Routine Leave();
  void SetInteractable(bool interactable);
};

// Switches menus by their names. Several can be open.
class MenuManager : public Latest<MenuManager> {
 public:
  std::map<std::string, Ref<Object>> menus;
  std::string startMenu;

  void Open(const std::string& name);
  void CloseByName(const std::string& name);
  void CloseFirst();
  void CloseLast();
  const std::vector<std::string>& CurrentMenus() const { return current_; }  // the first opened first
  void OnCreate() override;

 private:
  std::vector<std::string> current_;
};

}  // namespace arcade
