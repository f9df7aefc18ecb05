// Leads the player from the choice of a mode through its levels.
#pragma once

#include "games/move_lines/board.h"
#include "kits/puzzle/levels/commit.h"

namespace line {

class PlayPanel;

enum class GameState { Menu, SelectLevel, Playing, Win, Pause, Shopping };

class GameManager : public OneOfScene<GameManager> {
 public:
  Ref<GameControl> game;
  Ref<TutorialControl> tutorial;
  Ref<PlayPanel> panel;

  GameState State() const { return state_; }
  GameMode Mode() const { return mode_; }
  int CurrentLevel() const { return currentLevel_; }
  bool WasNewLevel() const { return wasNew_; }  // that was solved last

  void SetState(GameState state);  // and shows what belongs to it
  void StartLevel(GameMode mode, int number);
  void Hurry();  // a level that is still coming
  void CompleteLevel();

  // Buttons
  void ChooseMode(int mode);
  void ShowMenu() { SetState(GameState::Menu); }
  void ShowLevels();
  void OnPauseClick();
  void OnContinueClick() { SetState(GameState::Playing); }
  void OnNextClick();

  void OnStart() override;
  bool OnBackKey() override;

 private:
  void ShowLevel(int number);
  GameState state_ = GameState::Menu;
  GameMode mode_ = GameMode::Normal;
  int currentLevel_ = 1;
  bool wasNew_ = false;
  Ref<puzzle::Commit> gameOver_;
};

}  // namespace line
