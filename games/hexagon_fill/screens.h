// The four screens: home, worlds, levels, play.
#pragma once

#include "games/hexagon_fill/tile_region.h"

namespace hexa {

class HomeController : public BaseController {
 public:
  void OnStart() override;
};

class WorldController : public BaseController {
 public:
  std::vector<Ref<WorldButton>> worlds;

  void OnStart() override;
  void StartWorld(int index);
  void OnHomeClick();
  void OnDailyGiftReached();

 private:
  void ShowDailyGift();
};

class SelectLevelController : public BaseController {
 public:
  Ref<LevelChoice> levels;
  Ref<Text> titleText, pageText;

  void OnStart() override;
  void OnBackClick();

 private:
  void OnPageChanged(int page);
  void Choose(int level);
};

class MainController : public BaseController {
 public:
  Ref<TileRegion> tileRegion;
  Ref<Text> levelText;
  Ref<TutorialHand> hand;  // shows the first move of all

  int world = 1, level = 1;

  void OnStart() override;
  void OnFrame() override;
  void OnPauseClick();
  void ShowHint();
  void AddHint(int count);
  void OnVideoRewarded(int hints);
  void Replay();
  void SavePrefs();                  // keeps also what is not solved yet: the next visit goes on from there
  static int LevelsCountToSubmit();  // solved in all worlds

 private:
  std::string PaidHintsKey() const { return Join("paid_hints_", world, "_", level); }
  void ShowPaidHints();
  void ShowWhatNext();  // play it again, or go on
  void OnComplete(int cells);
  void ProcessLevelGift();
  void ShowFirstMove();
  Ref<Task> untilDialog_;
};

// The number of hints that are left.
class HintText : public Component {
 public:
  void OnStart() override;
};

// After a solved level: on to the next one, or the same once more. The back key leads to the levels.
class CompleteDialog : public Dialog {
 public:
  Ref<Text> nextLabel;
  Event<> onReplay;

  void OnNextClick() { Leave(Way::kNext); }
  void OnReplayClick() { Leave(Way::kReplay); }
  void Close() override;

 protected:
  void OnDialogCompleteClosed() override;

 private:
  enum class Way { kLevels, kReplay, kNext };
  void Leave(Way way);
  Way way_ = Way::kLevels;
};

}  // namespace hexa
