// What an arcade game says over its board while a run goes on.
#pragma once

#include "kits/arcade/framework.h"

namespace arcade {

// A text that glides through the screen while the board darkens. The end of a run waits for it.
class NoMoreMovesPopUp : public Component {
 public:
  float fadeInDuration = 0.3f;
  Ref<Group> backgroundOverlay;
  Ref<Object> noMoreMovesTextRect;
  float distance = 960;  // from the middle to where the text comes from and goes to

  Routine Show();
  void Hide() { object->SetActive(false); }

 private:
  Routine FadeIn();
};

// Says once in a run that it is the best so far: a scene binds it to ScoreHandler's onScoredHighscore. Not in
// the first run ever, where everything is a best.
class HighscorePopup : public Component {
 public:
  float seconds = 3;
  void PopUp();
  void Hide() { object->SetActive(false); }
  void OnFrame() override;  // goes with its run

 private:
  Routine Show();
};

// A hint that blinks while it is shown.
class FadeText : public Component {
 public:
  float effectTime = 1;  // seconds to fade out, and as many to come back
  void OnEnable() override;

 private:
  Routine Blink();
};

}  // namespace arcade
