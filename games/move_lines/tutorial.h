// Guides a beginner through the first level of a mode.
#pragma once

#include "games/move_lines/board.h"
#include "kits/puzzle/levels/tutorial_hand.h"

namespace line {

class TutorialControl : public Component {
 public:
  Ref<GameControl> game;
  Ref<Object> tutorial, mask;                              // all that it shows; its spotlight
  std::vector<Ref<Object>> awayMeanwhile, thereMeanwhile;  // of the buttons around the board
  Ref<Text> notice;
  Ref<puzzle::TutorialHand> tutorialHand;
  Ref<Object> handStart, handEnd;

  void StartTutorial(GameMode mode);
  void Stop();  // the level goes on without it
  bool IsRunning() const { return !steps_.empty(); }
  bool MayTake(Edge edge) const;
  bool MayPull(const Pull& pull) const;
  void OnPulled();
  void OnLinesSwitched();
  void OnLateFrame() override;

 private:
  struct Step {
    const char* text;
    std::optional<Vec2> mask;
    std::optional<Pull> pull;
    float seconds = 0;     // goes on by itself, or with the next step's pull
    float maskHeight = 1;  // against its width
  };
  const Step& StepToDo() const { return steps_[steps_.front().seconds > 0]; }
  void ShowButtons();
  void Show();
  void Darken(bool isDark);  // around the spotlight
  void PointAtBoard();
  void Next();
  std::vector<Step> steps_;  // the present one first
};

}  // namespace line
