// What the player sees and taps.
#pragma once

#include "games/quiz_ladder/run.h"

namespace triviamillion {

// One of the four answers.
class AnswerItem : public Component {
 public:
  Ref<Object> body;  // moves off the board
  Ref<Image> highlight, mark;
  Ref<Text> letterText, answerText;
  Ref<Button> button;
  Ref<Sprite> right, wrong;  // marks beside the colours
  Color _wrong, _correct, _chosing;
  struct Parameter {
    bool isCorrect = false;
    std::string questionText, letter;
  } _answerParameter;

  static inline const PerApp<Event<bool>> OnAnswerItemClicked;  // evaluated; whether it is correct
  static inline const PerApp<Event<>> _onShowAnswer, _onChooseAnswer;

  void Show(Parameter parameter);
  void OnClick();
  void MoveOff(bool toTheRight);
  bool IsOnBoard() const { return isOnBoard_; }
  void OnCreate() override;

 private:
  void ShowAnswer();
  bool _isClicked = false, isOnBoard_ = true;
};

// Lets a panel come and go softly.
class PanelFader : public Component {
 public:
  float time = 0.33f;
  bool isHandleOnDisable = false;  // it also fades when something else switches it off
  void Open();
  void Fade();
  void OnDisable() override;

 private:
  Routine FadeOut();
  void SwitchOff();
  Ref<Task> fading_;
  bool isDisabledByFader = false;
};

// A rung of the ladder as it stands on its panel.
class LevelItem : public Component {
 public:
  Ref<Text> number, amount;
  Ref<Object> current, plain, safe;  // backgrounds
  Color highlight;                   // texts of safe rungs
  void Show(int rung, int money, bool isCurrent);
};

class LadderPanel : public Component {
 public:
  Ref<Object> rows, row;  // where they stand, and their template
  void OnEnable() override;

 private:
  void ShowAt(int current);
};

class UiController : public Latest<UiController> {
 public:
  Ref<Object> answersParent, answerItem, menuPanel, gameplayPanel, toast, money,
      star;  // of whoever takes money home
  Ref<Popup> leavePanel, endPanel;
  Ref<PanelFader> ladderPanel;
  Ref<Text> question, number, amount, leaveHeader, leaveButton, endHeader, toastText;
  Ref<Button> leave;
  Ref<Particles> particles;

  void ReloadUI(State state);
  void ShowLeavePanel();
  void Leave();  // with the money, if there is any
  void ShowToast(const std::string& text);
  bool CanBeHelped() const;                             // a question waits, and no answer has been chosen
  std::vector<Ref<AnswerItem>> GetAnswerItems() const;  // in display order
  void OnStart() override;
  void OnFrame() override { leave->interactable = CanBeHelped(); }

 private:
  void ShowQuestion();
  void ShowEnd(State state);
  std::vector<Ref<AnswerItem>> items_;
  bool isAnswerChosen_ = false;
  Ref<Task> toastTime_;
};

class StatisticsPanel : public Component {
 public:
  Ref<Text> answers, correct, wrong, share, games, won, credits;
  void OnEnable() override;
};

class AudioToggle : public Component {
 public:
  enum class Kind { SOUNDS, MUSIC } kind = Kind::SOUNDS;
  void OnStart() override;
  void OnEnable() override;
};

// A coin or note that is thrown up and falls off the screen, for decoration.
class MoneyObject : public Component {
 public:
  float ymin = 2, ymax = 8;  // speed upwards at its start
  void OnCreate() override { home_ = object->LocalPosition(); }
  void OnEnable() override;
  void OnFrame() override;

 private:
  Vec3 home_;
};

}  // namespace triviamillion
