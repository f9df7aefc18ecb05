// The windows around a run.
#pragma once

#include "games/tunnel_runner/run.h"

namespace vortex {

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
