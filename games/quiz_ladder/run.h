// A game from its first question to the money.
#pragma once

#include "games/quiz_ladder/questions.h"

namespace triviamillion {

enum class State { MENU, GAME, GAME_OVER, GAME_WIN };

struct LevelParameter {
  std::string currencySymbol = "$";
  std::vector<int> levelsCosts;  // an amount for each rung
};

// What the player has done over all games.
class PlayerStats {
 public:
  Event<> onAnswersCountChanged, onGamesCountChanged, onEarnedCreditsChanged;

  static int Count(std::string_view what) { return std::max(DataManager::instance->GetInt(what), 0); }
  static int WrongAnswers() { return Count("answersTotal") - Count("answersCorrect"); }
  static float CorrectShare();  // 0 to 1
  void AddAnswer(bool isCorrect);
  void AddGame() { Add("gamesTotal", 1, onGamesCountChanged); }
  void AddWin() { Add("gamesWin", 1, onGamesCountChanged); }
  void AddCredits(int amount) { Add("earnedCredits", amount, onEarnedCreditsChanged); }

 private:
  static void Add(std::string_view what, int amount, const Event<>& changed);  // stops at the largest number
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
  bool isContinuePossible = true, isWin = false, isWaitNextLevel = false;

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
  void StartMusic() { PlayMusicAfter(0); }

  void OnCreate() override;
  void OnStart() override;
  void OnQuit() override { PayOnLeaving(); }

 private:
  void ChangeState(State next);
  void ResetGame();
  void PayOut(int amount);
  void PayOnLeaving();
  void Win();
  void Fail();
  void NextQuestion();
  void PlayCue(const std::string& name);
  void PlayMusicAfter(float seconds);

  State _state = State::MENU;
  std::unique_ptr<Level> _levelCurrent;
  int _resetCounter = 0;
  bool isLost_ = false, isPaid_ = false;
  Ref<Task> turn_, music_;
};

std::string Money(int amount);                                                 // "$500"
std::string Localized(const std::string& key, const std::string& value = {});  // with its line breaks

}  // namespace triviamillion
