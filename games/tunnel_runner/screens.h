// Skins, and the windows around a run.
#pragma once

#include "games/tunnel_runner/run.h"

namespace vortex {

struct Item {
  Ref<Object> player;  // the model
  bool isOpen = false;
  int cost = 0;  // stars
  Ref<Sprite> preview;
};

struct SkinData {
  std::string name;    // of the model
  bool value = false;  // open
};

class SkinsController : public Latest<SkinsController> {
 public:
  std::vector<Item> skins;
  Event<> onSkinChanged, onSkinUnlocked;

  void UseSkin(int id);  // buys it when it is locked and there are stars enough
  bool UnlockSkin(int id);
  int CurrentSkin() const;
  const Ref<Object>& CurrentSkinPrefab() const { return skins[size_t(CurrentSkin())].player; }
  void OnCreate() override;

 private:
  bool Exists(int id) const;
};

class SkinsPanel : public Component {
 public:
  Ref<Text> stars;
  Ref<Object> button, parent;  // a template, and where its copies stand
  void OnStart() override;
  void OnEnable() override { Refresh(); }

 private:
  void Refresh();
};

class UIController : public Latest<UIController> {
 public:
  Ref<Object> panelMenu, panelGame, panelEnd, panelSkins, panelOneMoreTry, panelTryWait, panelRevived;
  Ref<Text> textScore, textStars, textEndScore, textEndStars, textBestScore;
  Ref<Toggle> toggleNight;

  static inline const PerApp<bool> playsAtOnce{false};  // after the scene has been loaded anew

  void OnClickPlay();
  void OnClickMenu();
  void OnClickTry(bool isTry);
  void OnClickRevivepPlay();
  void OnClickNight(bool isNight) { GameplayController::instance->SetNightMode(isNight); }
  void ShowSkinMenu(bool isShown) { panelSkins->SetActive(isShown); }
  void ShowPanelMenu(bool isShown) { panelMenu->SetActive(isShown); }
  void SetPanelRevived(bool isShown) { panelRevived->SetActive(isShown); }
  void OnStart() override;

 private:
  void OnState(states state);
  void ShowBest();
};

// The strip below belongs to the banner while a run is on.
class GamePanel : public Component {
 public:
  void OnEnable() override;
};
class MenuPanel : public Component {
 public:
  void OnEnable() override;
};

}  // namespace vortex
