// A game from its first question to the money.
#pragma once

#include "games/quiz_ladder/questions.h"
#include "games/quiz_ladder/saved.h"

namespace triviamillion {

enum class State { MENU, GAME, GAME_OVER, GAME_WIN };

struct LevelParameter {
  std::vector<int> levelsCosts;  // an amount for each rung
};

// Leads through a game, and sees to it that what was won is paid out once, however the game ends.
class GameplayController : public Latest<GameplayController> {
 public:
  LevelParameter _levelParameter;
  float wrongAnswerShows = 1.4f;  // seconds, at least
  Event<State> onStateChanged;
  Event<> onGameReset, onLadder;  // the ladder is to be seen
  PlayerStats playerStats;
  int earnedMoneyOnLevel = 0, safeMoneyReward = 0;
  bool isWaitNextLevel = false;  // the last answer was right, and the ladder is shown

  State state() const { return _state; }
  Level& level();
  // A question waits for its answer.
  bool IsAsking() const { return _state == State::GAME && !isWaitNextLevel && !isLost_; }

  void StartNewGame();
  void TakeMoney();
  void MainMenu();
  void Answer(bool isCorrect);
  void GoOn();  // to the next question, when the last one was right and the player has seen enough
  void Revive();

  void OnCreate() override;
  void OnLateFrame() override { KeepWon(); }
  void OnQuit() override { PayOnLeaving(); }
  void OnPause(bool paused) override {  // the system may end a program that rests
    if (paused && _state == State::GAME_OVER) PayOnLeaving();
  }

 private:
  void ChangeState(State next);
  void ResetGame();
  void PayOut(int amount);
  int WonSoFar() const;
  void KeepWon();
  void PayOnLeaving() { PayOut(WonSoFar()); }
  void Win();
  void Fail();
  void NextQuestion();

  State _state = State::MENU;
  std::unique_ptr<Level> _levelCurrent;
  int _resetCounter = 0;
  bool isLost_ = false, isPaid_ = false;
  Ref<Task> turn_;
};

std::string Money(int amount);                                                 // "$500"
std::string Localized(const std::string& key, const std::string& value = {});  // value: for {0}

}  // namespace triviamillion
