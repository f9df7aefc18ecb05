// First steps: what the player is shown on the levels that bring something new.
#pragma once

#include "games/match3/screens/popup.h"

namespace duvovorarevuvuvi {

// When a step comes: with the player's turn, by the button of the step before it, by the booster that the
// level explains, or on the map, with the level's window.
enum class HelpCue { kTurn, kNext, kBooster, kMap };

struct HelpStep {
  int level = 0, step = 0;  // steps count from 1
  HelpCue cue = HelpCue::kTurn;
  std::string text;
  // What stays bright and can be touched while all else is dark: cells from one corner to the other, each by
  // its row and column from 0, or an object of the scene by its name. Without either all can be touched.
  std::vector<std::array<int, 2>> cells;
  std::string target;
  std::vector<std::array<int, 2>> then;  // a second place, tapped after the first one
  // The only swap that it accepts, of two cells.
  std::vector<std::array<int, 2>> swap;
  bool stays = false;  // also while one plays, until its own key closes it
};

class Node;

// One in each scene that has something to explain. Only the latest level explains itself.
class Help : public OneOfScene<Help> {
 public:
  std::vector<HelpStep> steps;  // of all levels
  Ref<Object> overlay;          // the template that shows one
  bool onMap = false;

  int step = 0;         // shown last
  Ref<Object> current;  // that is shown
  bool help = false;    // the tutorial runs

  bool Show() {
    return ShowNext(HelpCue::kTurn);
  }  // the board waits for the player; false: there is nothing to show
  void ShowOnMap() { ShowNext(HelpCue::kMap); }
  bool ShowNext(HelpCue cue);
  void Hide();            // a swap begins, a booster is used
  void HideOnSwapBack();  // the swap made no run
  void SelfDisactive();   // the tutorial ends: hints begin
  bool CheckHelpSwapable(const Node& from, const Node& to) const;

  void OnStart() override;

 private:
  const HelpStep* StepOfLevel(int number) const;
};

// One step as it is seen: words beside a bright place, and a hand that shows what to do there.
class HelpPopup : public Component {
 public:
  Ref<Text> text, skipText;
  Ref<Object> card, light, arrow, nextButton;
  Ref<Mask> secondLight;  // in the dark of the first one
  Ref<Object> secondArrow;

  void Show(const HelpStep& step, const HelpStep* next);
  void FadeIn();
  void Leave();  // fades out, and is gone
  void NextButtonUp();
  void SkipButtonUp();
  bool OnBackKey() override;
  void OnFrame() override;

 private:
  using Cell = std::array<int, 2>;
  // In the units of the screen's canvas.
  std::optional<Rect> BrightPlace() const;
  Rect PlaceOf(const Cell& cell) const;
  Rect PlaceOf(const std::vector<Cell>& corners) const;
  void PointAtBoth(Vec2 first, Vec2 dip);
  HelpStep step_;
  double since_ = 0;
  Ref<Object> target_;
};

}  // namespace duvovorarevuvuvi
