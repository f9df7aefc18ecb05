// Menus: what their buttons do, and how one screen follows another.
#pragma once

#include "games/colour_gates/framework.h"
#include "games/colour_gates/game_info.h"

namespace zorvane {

// Every scene with buttons has one.
class GUIManager : public Component {
 public:
  float loadDelay = 1;  // seconds from a button to the next scene
  std::string levelName = "Qelt_Game", gameModeName = "Qelt_SelectGameLevel",
              shopSceneName = "Qelt_SelectCharacter", homeSceneName = "HomeScene",
              selectGameLevelScene = "Qelt_SelectGameLevel", wheelSceneName = "Qelt_WheelPrize";
  std::string urlMoreGames;
  Ref<Object> moreGames;         // the button that opens it, if there is such an address
  Ref<Object> transitionEffect;  // a template
  Ref<Clip> soundLoad;
  std::string soundSourceTag = "GameController";
  Ref<Object> canvasMenu, canvasAbout;  // none: found by their tags
  Ref<Object> circlePanel, limitedPanel;
  Ref<Button> buttonShare;

  void OnStart() override;
  void LoadLevel();
  void LoadGameModeScene();
  void LoadChallengeModeScene() { ChooseMode(GameMode::kChallengeMode); }
  void LoadReservedModeScene() { ChooseMode(GameMode::kReservedMode); }
  void LoadCaveModeScene() { ChooseMode(GameMode::kCaveMode); }
  void LoadFlyModeScene() { ChooseMode(GameMode::kFlyMode); }
  void LoadSplitModeScene() { ChooseMode(GameMode::kSplitMode); }
  void LoadWheelPrizeScene();
  void LoadURLMoreGames();
  void RestartLevel();
  void GoToHomeScene();
  void GoToShopScene();

  void OpenCanvasAbout() { ShowAbout(true); }
  void CloseCanvasAbout() { ShowAbout(false); }
  void OpenShareUIForLives();
  void CloseLimitedPanel() { limitedPanel->SetActive(false); }
  void RateToUnlock();
  void PlayButtonSound();
  static bool CheckIsLimitedLives(GameMode gameMode);  // no life is left for it

 private:
  void ChooseMode(GameMode mode);
  void ShowAbout(bool isOpen);
  bool LacksLives(GameMode mode);
  void Change(std::function<void()> arrive, bool withEffect = true);
  void ChangeTo(const std::string& scene, const std::string& backTo, bool withEffect = true);
  Routine ShareScreenshot();
  bool isProcessing_ = false;
};

// The buttons of the end panel.
class ButtonUiMenu : public Component {
 public:
  void Home() { Gui()->GoToHomeScene(); }
  void Reload() { Gui()->RestartLevel(); }
  void Shop() { Gui()->GoToShopScene(); }
  void Ads();  // once
  void OnEnable() override { Get<Button>()->interactable = true; }

 private:
  static Ref<GUIManager> Gui() { return Find<GUIManager>(); }
};

// The best score and the stars, on the first screen.
class Balance : public Component {
 public:
  Ref<Text> best, coins;
  void OnStart() override;
};

// Halts game time, as often as it is told, until it resumes once.
class PauseScript : public Component {
 public:
  bool pauseOnStart = true;
  void Pause() { SwitchHalt(true); }
  void Resume() { SwitchHalt(false); }
  void OnStart() override {
    if (pauseOnStart) Pause();
  }

 private:
  void SwitchHalt(bool isOn);
};

// Says how this device is tapped.
class TextByPlatform : public Component {
 public:
  std::string computerText = "CLICK TO START", mobileText = "TAP TO START",
              consoleText = "PRESS 'A' TO START";
  void OnStart() override { Get<Text>()->text = computerText; }
};

// Gives a button the focus whenever it is shown.
class SelectButton : public Component {
 public:
  Ref<Object> selectedButton;
  void OnEnable() override {
    if (selectedButton) Touches().Select(selectedButton);
  }
};

class PrefabsStorageController : public framework::SingletonMono<PrefabsStorageController> {
 public:
  Ref<Object> prefabTextTapToJump;  // a template
};

}  // namespace zorvane
