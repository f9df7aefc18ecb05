// The four screens: home, worlds, levels, play.
#pragma once

#include "games/sliding_bars/saved.h"
#include "kits/puzzle/levels/choice.h"

namespace unblockbar {

class HomeController : public BaseController {
 public:
  enum { PLAY, MULTIPLAYER, RATE };  // buttons
  Ref<ToggleButton> tgSound, tgMusic;

  void OnStart() override;
  void OnClick(int button);
  void OnToggleSound();
  void OnToggleMusic();
};

class WorldController : public BaseController {
 public:
  std::vector<Ref<WorldButton>> worlds;
  Ref<Text> totalStarText;

  void OnStart() override;
  void StartWorld(int index);
  void OnHomeClick();
};

class SelectLevelController : public BaseController {
 public:
  Ref<LevelChoice> levels;
  Ref<Text> titleText, starText, pageIndexText;

  void OnStart() override;
  void OnPageChanged(int page);
  void OnBackClick();

 private:
  void Choose(int level);
};

// Shows its level's bars as they stand at the beginning.
class LevelButton : public puzzle::LevelButton {
 public:
  Ref<Image> background;
  Color passLevelColor, currentLevelColor;
  Ref<Object> redBarPrefab, barPrefab, frameRegion;

  void Show(const LevelRoad& road, int newLevel) override;

 private:
  void ShowPreview(int world);
};

class MainController : public BaseController {
 public:
  std::vector<Ref<Object>> stars;  // the best that was earned on this level

  void OnStart() override;
  void OnBackClick();
  void OnReplayClick();
  void OnUndoClick();
};

}  // namespace unblockbar
