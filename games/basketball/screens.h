// The windows of the game, and what they tell about the run.
#pragma once

#include "engine/engine.h"
#include "games/basketball/framework.h"

namespace Dunk {

enum class GameStates;

// Praise and points that rise from a basket.
class MovingText : public Component {
 public:
  float _speed = 60;  // canvas units per second
  float _time = 1;    // seconds that it is seen
  Ref<Text> _text;
  Ref<Animator> _animator;

  void Show(const std::string& text);
  void OnFrame() override;
};

// Shows the window of each state of the game, and offers to go on with a lost run for a video.
class UIController : public SingletonMono<UIController, kManager> {
 public:
  Ref<Object> _mainMenu, _game;
  Ref<Popup> _pause, _lose;
  Ref<Text> _points, _combo, _endScore, _best;
  Ref<Object> _newBest;  // celebrates at the end of a run
  Ref<ScaleAnimation> _pointsPulse;
  Ref<Image> _retryFill;
  Ref<Object> _continue, _noVideo;  // the button, and what stands there while there is no video
  float _timeRetry = 5;             // seconds to decide
  float _timeDelayFail = 1.5f;      // seconds until a lost run shows its window
  std::vector<Ref<Toggle>> _vibration, _sound;
  Ref<MovingText> _movingText;  // a template
  Ref<Object> _movingTexts;     // where they go

  bool isWaitRetry() const { return isWaitRetry_; }
  void SpawnTextMoving(Vec2 screen, const std::string& text);

  void OnPlayButtonClick();
  void OnMenuButtonClick();
  void OnPauseButtonClick();  // once more goes on
  void OnContinueButtonClick();
  void OnVibrationChanged(bool isOn);
  void OnSoundChanged(bool isOn);

  void OnStart() override;

 private:
  void Follow(GameStates state);
  void ShowPanels(GameStates state);
  void ShowPoints();
  void ShowMenu();
  void ShowToggles();
  Routine WaitForRetry();
  bool isWaitRetry_ = false;
};

// How much time is left for the next dunk. Near its end the whole court tells.
class TimerBar : public Component {
 public:
  Ref<Text> _text;
  Ref<SliderSet> _slider;
  Gradient _gradient;  // over what is left
  Ref<Image> _focus;   // over the court
  Color _focusColor;
  float _timeFocus = 1, _fullTimeFocus = 0.2f;

  void OnEnable() override;
  void OnLateFrame() override;

 private:
  void ShowFocus(float timer);
};

}  // namespace Dunk
