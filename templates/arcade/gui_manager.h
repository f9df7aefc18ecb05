// The windows of an arcade game: which of them shows, and what stands still meanwhile.
#pragma once

#include "templates/arcade/latest.h"

namespace arcade {

// A game sets the windows that it has; the others are passed over.
class GUIManager : public Latest<GUIManager> {
 public:
  Ref<Object> mainMenuGUI, inGameGUI, pauseGUI, tutorialGUI, gameOverGUI, shopGUI, oneMoreChanceGUI;

  void ShowMainMenuGUI();  // no run is going on then
  void HideMainMenuGUI() { Switch(mainMenuGUI, false); }
  void ShowInGameGUI();
  void HideInGameGUI() { Switch(inGameGUI, false); }
  void ShowGameOverGUI();
  void HideGameOverGUI() { Switch(gameOverGUI, false); }
  void ShowOneMoreChanceGUI() { Switch(oneMoreChanceGUI, true); }
  void HideOneMoreChanceGUI() { Switch(oneMoreChanceGUI, false); }
  void ShowShopGUI() { Switch(shopGUI, true); }
  void HideShopGUI() { Switch(shopGUI, false); }

  // Game time stands still below these two, and then goes on as it was.
  void ShowPauseGUI() { Halt(pauseGUI); }
  void HidePauseGUI() { GoOn(pauseGUI); }
  void ShowTutorialGUI();  // and remembers that it was seen
  void HideTutorialGUI() { GoOn(tutorialGUI); }
  static bool TutorialShown();
  void ShowTutorialIfNeverAppeared() {
    if (!TutorialShown()) ShowTutorialGUI();
  }

  // Leaves whatever is open. The scene begins anew, and with it a saved run, or else the main menu.
  void GoHome();

  void OnDisable() override;  // a scene never leaves time standing still

 private:
  static void Switch(const Ref<Object>& window, bool on);
  void Halt(const Ref<Object>& window);
  void GoOn(const Ref<Object>& window);
  std::vector<std::pair<Ref<Object>, float>> halting_;  // windows, each with the time scale before it
};

}  // namespace arcade
