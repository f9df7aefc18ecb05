// The windows that open over the catalogue.
#pragma once

#include <functional>
#include <string>

#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "hub/host/game_entry.h"

namespace kivora {

// Stands on the window's own object: switched on it is shown, switched off it is hidden. One that is a dialog
// opens and closes gently.
class MenuWindow : public Component {
 public:
  Ref<Image> icon;  // of the game that it speaks of

  bool IsShown() const { return object->IsActive(); }

 protected:
  void Open();
  void Close();
};

// Names the price of a locked game, or how long it still takes to open by itself.
class GameLockedWindow : public MenuWindow {
 public:
  Ref<Text> mainText;
  bool isForStars = false;  // otherwise the game is paid for and only waits for its day
  Event<> WindowShow, WindowHide;

  void Show(const Ref<GameEntry>& entry);
  void Hide();
  void OnOkButtonClick() { Hide(); }

 private:
  void ShowTimeLeft(const std::string& gameId);
};

// Offers a game that has just become free to play.
class GameUnlockedWindow : public MenuWindow {
 public:
  bool isLoadGameDirectly = true;  // "Yes" launches the game; otherwise it leads to its tile
  Ref<Text> gameTitleText;
  Ref<Clip> sound;
  Ref<GameEntry> unlockedEntry;

  // `onUnlock` is called once the player accepts, never when they refuse.
  void Show(const Ref<GameEntry>& entry, std::function<void()> onUnlock = {});
  void OnYesClick();
  void OnNoClick();

 private:
  std::function<void()> onUnlock_;
};

// Offers the game that was running when the program last ended.
class ContinuePlayingWindow : public MenuWindow {
 public:
  static constexpr const char* kPlaceholder = "_GAME_";
  Ref<Text> text;  // holds the placeholder for the game's name
  Event<const Ref<GameEntry>&> onYesPressed, onNoPressed;

  static Ref<GameEntry> gameToLoad();  // none when the catalogue does not have it
  void Show();
  void OnYesClick();
  void OnNoClick();
  void Hide() { Close(); }
};

// Sends the player into a game's second round with an aim.
class BeatHighscoreWindow : public MenuWindow {
 public:
  Event<> WindowShow, WindowHide;

  void Show(const Ref<GameEntry>& entry);
  void OnOkButtonClick();
  void Hide();
};

// Asks for a review: once per installation, after some launches.
class RateUsWindow : public MenuWindow {
 public:
  static constexpr int kLaunches = 7;
  std::string storePage, packageName;  // the store's address up to the name, and the program's name there

  static bool shown();
  static void SetShown(bool shown);
  static bool hasToShow();

  void Show();
  void OnYesClick();
  void OnNoClick() { Close(); }
  void Hide() { Close(); }
};

}  // namespace kivora
