// Screens on which the player chooses: a level of the mode, or a character. And how far all modes have come.
#pragma once

#include "games/colour_gates/framework.h"
#include "games/colour_gates/game_info.h"

namespace zorvane {

enum class LevelType { kCharacter, kGamePlay };

class LevelManager : public OneOfScene<LevelManager> {
 public:
  LevelType levelType = LevelType::kCharacter;         // what this screen offers
  Ref<Object> uiButton, uiLevelButton;                 // templates: of a character, of a level
  Ref<Sprite> activeSprite, unlockSprite, lockSprite;  // the next level, finished ones, the others
  Ref<Text> levelText, titleText;
  Ref<Button> skipButton;                     // for who is stuck at a level
  Ref<Clip> soundBought, soundRefused;        // a character; there are too few coins
  GameMode gameMode = GameMode::kNormalMode;  // chosen in the menus
  int currentLevel = 0;                       // the highest that is finished

  void UpdateScoreText();
  void UnlockCharacter(int charIndex);
  void GotoLevelScene(int charIndex);
  void UnlockByVideoAds();  // the level that was chosen last counts as finished
  void SkipLevel();         // for a video
  void ContinuePlay();
  void RateToUnlock();
  void BackToPreviousScene();
  void OnStart() override;
  bool OnBackKey() override;

 private:
  void Refuse(const Ref<Object>& button);
  void GenerateLevels(const LevelMode& mode);
  void GeneratePlayButtons();
  void ShowLevel(const Ref<Object>& button, const LevelItem& level);
  void ShowCharacter(const Ref<Object>& button, int charIndex);
};

// The texts of the mode menu.
class GameModeScript : public OneOfScene<GameModeScript> {
 public:
  int levelsCompletedTotal() const;
  void OnStart() override;
};

}  // namespace zorvane
