// What outlives a game: how well the player has done, and which questions were asked lately.
#pragma once

#include "games/quiz_ladder/framework.h"

namespace triviamillion {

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
  void AddCredits(int amount);
  static void TellHub();  // its tile shows the money

 private:
  static void Add(std::string_view what, int amount, const Event<>& changed);  // stops at the largest number
};

// When each question was last shown, over all games.
struct QuestionTimeController {
  static void SetLastShow(const std::string& qid);
  static bool IsOlderThan(const std::string& qid, int hours);  // also when it was never shown
};

}  // namespace triviamillion
