// The menu, the pages of levels, what stands around the board, and the windows over it.
#pragma once

#include "games/move_lines/run.h"

namespace line {

// Shows what belongs to a state: one page that fills the screen, and at most one window over it. Pages and
// windows come from below; pages leave to the top.
class PopupManager : public OneOfScene<PopupManager> {
 public:
  Ref<Object> menu, selectLevel, gamePlay;  // the pages
  Ref<Object> board;                        // leaves with the last of them
  Ref<Popup> win, pause, shop;
  Ref<Object> balance;  // coins and hints, beside menu and levels

  void ShowPopup(GameState state);

 private:
  void ShowPage(const Ref<Object>& page);
  Ref<Object> showingPage_;
};

// Pale figures behind everything: each mode has its own, blurred where no level is played.
class BackgroundControl : public OneOfScene<BackgroundControl> {
 public:
  std::vector<Ref<Sprite>> sharp, blurred;  // by mode
  Ref<Image> shown, hidden;                 // take turns
  void ChangeBackground(GameMode mode, bool isBlur, float seconds);
};

// A mode to choose, with how far the player has come in it.
class ModeButton : public Component {
 public:
  GameMode mode{};
  Ref<Text> count;
  Ref<Image> progress;
  void OnEnable() override;

 private:
  void Show(float reached);
};

// Pages of levels. The first to be seen is the one with the newest open level.
class LevelChooser : public Component {
 public:
  Ref<Object> levelButton, grid;  // the template, and where its copies stand
  Ref<Button> previousPage, nextPage;
  Ref<Text> title, pageText;
  Ref<GameControl> game;  // has the colours

  void TurnPage(int by);
  void OnCreate() override;
  void OnEnable() override;

 private:
  int Pages() const;
  void ShowPage(int page);
  std::vector<Ref<Button>> buttons_;
  int page_ = 0, shownPage_ = 0;  // from 0 on; they differ while a page turns
};

// What stands around the board while it is played.
class PlayPanel : public Component {
 public:
  Ref<Object> topBar, bottomBar;
  Ref<Text> levelText, switchText;
  void ShowLevel(GameMode mode, int number);
  void SlideIn(float delay, float seconds);
  void SlideOut(float seconds);
};

// Names the figure and what it has earned.
class WinPanel : public Component {
 public:
  Ref<Text> levelText;
  Ref<Object> reward;
  void OnEnable() override;
};

class PausePanel : public Component {
 public:
  Ref<Toggle> soundToggle, musicToggle;
  void OnEnable() override;
};

// Hints for coins or for a video.
class ShopControl : public Component {
 public:
  int buy3HintPrice = 100;
  Ref<Button> coinButton, videoButton;
  void BuyHint();
  void WatchForHint();
  void OnCreate() override;
  void OnFrame() override;

 private:
  void AddHint();
};

// Keeps the text on its object at what the player has.
class BalanceText : public Component {
 public:
  enum class Kind { coins, hints } kind = Kind::coins;
  void OnFrame() override;
};

}  // namespace line
