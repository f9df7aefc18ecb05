// The windows around a run.
#pragma once

#include "games/tunnel_runner/run.h"

namespace vortex {

class UIController : public Latest<UIController> {
 public:
  Ref<Object> panelMenu, panelGame, panelOneMoreTry, panelTryWait, panelRevived;
  Ref<Popup> panelPause, panelEnd, panelSkins;
  Ref<Object> panelResumed;  // after a pause, or any other window that halted the flight
  Ref<Toggle> toggleNight;

  static inline const PerApp<bool> playsAtOnce{false};  // after the scene has been loaded anew

  void OnClickPlay();
  void OnClickMenu();  // from the end of a run
  void OnClickEnd();   // of the run, from its pause
  void OnClickTry(bool isTry);
  void OnClickRevivepPlay();
  void OnPauseClosed();
  void OnClickNight(bool isNight) { GameplayController::instance->SetNightMode(isNight); }
  void ShowSkinMenu(bool isShown) { panelSkins->Show(isShown); }
  void ShowPanelMenu(bool isShown) { panelMenu->SetActive(isShown); }
  void SetPanelRevived(bool isShown) { ShowPage(panelRevived, isShown); }
  void OnStart() override;
  void OnFrame() override;

 private:
  void OnState(states state);
  bool isHalted_ = false;  // by a window
};

// On something that lies over the field. The finger that touches it goes on to steer.
class FirstTouch : public Component {
 public:
  Event<> onTouched;
  void OnPress(const Touch&) override { onTouched(); }
};

}  // namespace vortex
