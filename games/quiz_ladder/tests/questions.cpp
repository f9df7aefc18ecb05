// Reading and drawing questions.
#include "games/quiz_ladder/questions.h"

#include <gmock/gmock.h>

#include <numeric>
#include <set>

#include "engine/device/wall_clock.h"
#include "engine/play.h"
#include "games/quiz_ladder/lifelines.h"
#include "games/quiz_ladder/saved.h"

namespace triviamillion {
namespace {

using testing::ElementsAre;

TEST(Questions, AreReadFromBothForms) {
  const auto json = ReadJsonQuestions(
      R"([{"QID":"7","Сategory":"Arts","Difficulty":"3","Question":"&quot;A&quot; &amp; B&#039;s?",
    "CORRECT":"caf&eacute;","Wrong Answer1":"&pound;1 &times; &omega;","WrongAnswer2":"&yuml; &hearts;","Wrong Answer3":"AT&T; 3"}])");
  ASSERT_EQ(json.size(), 1u);
  EXPECT_EQ(json[0].Question, "\"A\" & B's?");
  EXPECT_THAT(json[0].Answers(), ElementsAre("café", "£1 × ω", "ÿ ♥", "AT&T; 3"));
  EXPECT_EQ(json[0].Сategory, "Arts");

  const auto csv = ReadCsvQuestions(
      "head;a;b;c;d;n;p\n\n\"Wer \"\"ist\"\" das?\"; A "
      ";B;C;\"\";3;75\n;A;B;C;D;1;50\nzu;kurz\nLeicht?;A;B;C;D;1;95\n"
      "Schwer?;A;B;C;D;4;5\n");
  ASSERT_EQ(csv.size(), 3u);
  EXPECT_EQ(csv[0].Question, "Wer \"ist\" das?");
  EXPECT_THAT(csv[0].Answers(), ElementsAre("C", "A", "B", ""));
  EXPECT_THAT((std::vector{csv[0].Difficulty, csv[1].Difficulty, csv[2].Difficulty}),
              ElementsAre("2", "0", "9"));
  EXPECT_EQ(csv[2].QID, "1002");
}

TEST(Questions, OfTheGameAreWhole) {
  Play play("quiz_ladder");
  std::set<std::string> ids, texts;
  std::map<int, int> ofDifficulty;
  for (const QuestionItem& one : QuestionsController::instance->questions) {
    EXPECT_TRUE(ids.insert(one.QID).second) << one.QID;
    EXPECT_TRUE(texts.insert(one.Question).second) << one.Question;
    const std::vector<std::string> answers = one.Answers();
    EXPECT_EQ(std::set<std::string>(answers.begin(), answers.end()).size(), 4u) << one.Question;
    ++ofDifficulty[one.DifficultyNumber()];
  }
  constexpr int kGames = 28;  // two a day for a fortnight, before anything comes again
  for (int rung = 1; rung <= 15; ++rung) ofDifficulty[DifficultyOfRung(rung)] -= kGames;
  for (const auto& [difficulty, left] : ofDifficulty) EXPECT_GE(left, 0) << difficulty;
}

// The number that an answer consists of: "Six", "169".
std::optional<double> NumberOf(const std::string& answer) {
  constexpr std::string_view kWords[] = {"None",  "One",   "Two",  "Three", "Four",   "Five",  "Six",
                                         "Seven", "Eight", "Nine", "Ten",   "Eleven", "Twelve"};
  const auto word = std::find(std::begin(kWords), std::end(kWords), answer);
  if (word != std::end(kWords)) return word - std::begin(kWords);
  const std::optional<int> number = ParseInt(answer);
  return number ? std::optional<double>(*number) : std::nullopt;
}

TEST(Questions, DontGiveTheirNumberAwayByItsSize) {
  Play play("quiz_ladder");
  std::array<int, 4> places{};  // of the right one among the four, from the smallest
  int all = 0;
  for (const QuestionItem& one : QuestionsController::instance->questions) {
    std::vector<double> numbers;
    for (const std::string& answer : one.Answers()) {
      if (const auto number = NumberOf(answer)) numbers.push_back(*number);
    }
    if (numbers.size() < 4) continue;
    ++all;
    ++places[size_t(std::count_if(numbers.begin(), numbers.end(), [&](double n) { return n < numbers[0]; }))];
  }
  EXPECT_GE(all, 50);
  EXPECT_THAT(places, testing::Each(testing::AllOf(testing::Ge(all / 5), testing::Le(all * 3 / 10))));
}

TEST(Questions, ThoseShownLongestAgoComeFirst) {
  Play play("quiz_ladder");
  std::vector<QuestionItem> bank(3);
  for (size_t i = 0; i < bank.size(); ++i) {
    bank[i].QID = Join("q", i);
    bank[i].Difficulty = "1";
  }
  QuestionTimeController::SetLastShow("q0");
  play.wallClock().Advance(100 * 3600);
  QuestionTimeController::SetLastShow("q1");
  play.wallClock().Advance(100 * 3600);
  for (int i = 0; i < 20; ++i) EXPECT_EQ(DrawQuestions(bank, 1)[0].QID, "q2");
  QuestionTimeController::SetLastShow("q2");
  for (int i = 0; i < 20; ++i) EXPECT_EQ(DrawQuestions(bank, 1)[0].QID, "q0");  // 200 hours ago
  play.Frames(2);
  play.Restart();
  EXPECT_FALSE(QuestionTimeController::IsOlderThan("q2", 1));  // also what was saved in the same frame

  play.wallClock().Advance(-1000 * 3600);  // all were shown by a clock that was wrong
  QuestionItem hard;
  hard.QID = "hard", hard.Difficulty = "9";
  bank.resize(50, hard);
  for (int i = 0; i < 20; ++i) EXPECT_EQ(DrawQuestions(bank, 1)[0].Difficulty, "1");
}

TEST(Questions, AnotherOneComesAlsoFromASmallBank) {
  Play play("quiz_ladder");
  std::vector<QuestionItem>& bank = QuestionsController::instance->questions;
  bank.resize(3);
  for (size_t i = 0; i < bank.size(); ++i) bank[i].Difficulty = i == 0 ? "1" : "2";
  Level level(3);
  level.NextQuestion();
  level.PickOneQuestion();
  EXPECT_EQ(level.Shown().QID, level.questions[2].QID);
}

TEST(Audience, MostlyKnowsTheAnswer) {
  Play play("quiz_ladder");
  for (int answers : {2, 4}) {
    for (int i = 0; i < 500; ++i) {
      const std::vector<int> shares = AudienceShares(answers);
      EXPECT_EQ(std::accumulate(shares.begin(), shares.end(), 0), 100);
      EXPECT_THAT(shares[0], testing::AllOf(testing::Ge(50), testing::Le(89)));
      EXPECT_GE(*std::min_element(shares.begin(), shares.end()), 1);
    }
  }
}

}  // namespace
}  // namespace triviamillion
