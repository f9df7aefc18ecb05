// The questions, and which of them a game asks.
#pragma once

#include <set>

#include "games/quiz_ladder/framework.h"

namespace triviamillion {

struct QuestionItem {
  // The first letter of Сategory is a Cyrillic one, as in the data.
  std::string QID, Сategory, Difficulty, Question, CORRECT, WrongAnswer1, WrongAnswer2, WrongAnswer3;

  int DifficultyNumber() const;  // 0 when the text is no number
  std::vector<std::string> Answers() const { return {CORRECT, WrongAnswer1, WrongAnswer2, WrongAnswer3}; }

 private:
  mutable int difficulty_ = -1;  // until it is first asked for
};
struct Questions {
  int response_code = 0;
  std::vector<QuestionItem> results;
};

// A list of question objects, whose texts may hold HTML entities.
std::vector<QuestionItem> ReadJsonQuestions(std::string text);
// Lines of question; four answers; number of the right one; percentage of people who know it.
std::vector<QuestionItem> ReadCsvQuestions(const std::string& text);

class QuestionsController : public Latest<QuestionsController> {
 public:
  std::vector<Ref<TextAsset>> questionsDataJsons, germamDataFiles;  // set in the scene
  std::vector<QuestionItem> questions;
  void OnCreate() override;
};

int DifficultyOfRung(int number);  // from 1
// One for each rung, none twice. What was shown in the last fourteen days comes only when nothing else is
// left.
std::vector<QuestionItem> DrawQuestions(const std::vector<QuestionItem>& bank, int count);

// One game's way through its questions.
class Level {
 public:
  explicit Level(int questionCount);
  std::vector<QuestionItem> questions;
  int currentQuestionId = 0;
  static inline const PerApp<Event<>> onLevelCompleted;
  static inline const PerApp<Event<const QuestionItem&>> onQuestionChanged;

  void NextQuestion();
  void PickOneQuestion();  // shows another one of the same difficulty, that this game has not had
  const QuestionItem& Shown() const { return shown_; }

 private:
  QuestionItem shown_;
  std::set<std::string> others_;  // shown in place of its own questions, by number
};

}  // namespace triviamillion
