// The screens around the board, and what the player has reached.
#pragma once

#include <map>

#include "games/move_lines/board.h"
#include "games/move_lines/saved.h"

namespace line {

enum class GameState { Menu, SelectLevel, Playing, Win, Pause, Shopping };

// A mode to choose in the menu, with how far the player has come.
class ModeButton : public Component {
 public:
  Ref<Text> count;
  Ref<Image> progress;
  void Show(int reached, int levels);
};

class GameManager : public Component {
 public:
  Ref<GameControl> game;
  Ref<TutorialControl> tutorial;
  Ref<Object> board, menu, levels, play;
  Ref<Popup> win, pause, shop;
  std::vector<Ref<ModeButton>> modes;
  Ref<Object> levelButton, levelGrid;  // the template, and where its copies stand
  Ref<Button> previousPage, nextPage, coinButton;
  Ref<Text> modeTitle, pageText, levelText, switchText, wonLevel, hintText;
  std::vector<Ref<Text>> coinTexts;
  Ref<Object> reward;
  Ref<Toggle> soundToggle, musicToggle;
  Ref<Clip> changeLineSound, correctSound, finishSound, coinSound, menuMusic, gameMusic1, gameMusic2;
  int hintPrice = 100;

  GameState State() const { return state_; }
  void SetState(GameState state);
  void CompleteLevel();
  bool TakeHint();  // false: there is none, and the shop opens
  const DataSaveModule& Data() const { return data_; }
  int CurrentLevel() const { return currentLevel_; }
  void StartLevel(GameMode mode, int number);
  const std::map<int, LevelModule>& Levels(GameMode mode) const { return levels_[size_t(mode)]; }

  // Buttons
  void ChooseMode(int mode);
  void TurnPage(int by);
  void ShowMenu() { SetState(GameState::Menu); }
  void ShowLevels();
  void OnPauseClick();
  void OnContinueClick() { SetState(GameState::Playing); }
  void OnNextClick();
  void BuyHint();
  void WatchForHint();
  void SetSound(bool isOn);
  void SetMusic(bool isOn);

  void OnStart() override;
  void OnFrame() override;
  bool OnBackKey() override;

 private:
  int& Newest() { return data_.levelMax[size_t(mode_)]; }
  void ShowPage();
  void PlayMusic(const Ref<Clip>& clip);

  DataSaveModule data_;
  std::array<std::map<int, LevelModule>, 3> levels_;
  std::vector<Ref<Button>> buttons_;
  Ref<Clip> music_;
  GameState state_ = GameState::Menu;
  GameMode mode_ = GameMode::Normal;
  int currentLevel_ = 1, page_ = 0;
  bool wasNew_ = false;
};

}  // namespace line
