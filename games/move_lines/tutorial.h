// Guides a beginner through the first level of a mode.
#pragma once

#include "games/move_lines/board.h"
#include "kits/puzzle/levels/tutorial_hand.h"

namespace line {

class TutorialControl : public Component {
 public:
  Ref<GameControl> game;
  Ref<Object> shown, mask, bottomBar;  // what the tutorial shows; its spotlight; what is hidden meanwhile
  Ref<Text> notice;
  Ref<puzzle::TutorialHand> tutorialHand;
  Ref<Object> handStart, handEnd;

  void StartTutorial(GameMode mode);
  void Stop();
  bool IsRunning() const { return !steps_.empty(); }
  bool MayTake(Edge edge) const;
  bool MayPull(const Pull& pull) const;
  void OnPulled();
  void OnLinesSwitched();

 private:
  struct Step {
    const char* text;
    std::optional<Vec2> mask;
    std::optional<Pull> pull;
    float seconds = 0;  // goes on by itself
  };
  void Show();
  void Next();
  std::vector<Step> steps_;  // the present one first
};

}  // namespace line
