// Games as a player meets them.
#include "engine/play.h"

#include <gmock/gmock.h>

#include "framework/tests/second_language.h"
#include "games/quiz_ladder/lifelines.h"
#include "hub_services/ads/scripted_ads.h"

namespace triviamillion {
namespace {

using kivora::ScriptedAds;

class QuizLadder : public testing::Test {
 protected:
  static Ref<GameplayController> Game() { return GameplayController::instance; }
  static Ref<UiController> Ui() { return UiController::instance; }
  static int Credits() { return PlayerStats::Count("earnedCredits"); }

  void Start() {
    play.Tap("Menu/Play");
    play.Run(0.5s);
  }
  Ref<AnswerItem> Item(bool isCorrect) {
    for (const Ref<AnswerItem>& item : Ui()->GetAnswerItems()) {
      if (item->_answerParameter.isCorrect == isCorrect) return item;
    }
    return nullptr;
  }
  void Choose(bool isCorrect) { play.Tap(Item(isCorrect)->button->object); }
  void Climb(int rungs) {
    for (int i = 0; i < rungs; ++i) {
      Choose(true);
      play.Run(5.5s);
    }
  }
  void Fail() {
    Choose(false);
    play.Run(4.5s);
  }

  Play play{"quiz_ladder", "", {.beforeScene = ScriptedAds::Start}};
};

TEST_F(QuizLadder, ClimbsToTheTopAndPaysOnce) {
  play.Shot("quiz-menu");
  Start();
  play.Shot("quiz-question");
  std::set<std::string> asked;
  for (int rung = 1; rung <= 15; ++rung) {
    EXPECT_EQ(play.TextOf("Question/Number"), Join(rung, "/15"));
    EXPECT_EQ(Game()->level().Shown().DifficultyNumber(), DifficultyOfRung(rung));
    asked.insert(Game()->level().Shown().QID);
    Choose(true);
    if (rung == 5) {
      play.Run(2s);
      play.Shot("quiz-right");
      play.Run(1.2s);
      play.Shot("quiz-ladder");
      play.Run(2.3s);
    } else play.Run(5.5s);
  }
  EXPECT_EQ(asked.size(), 15u);
  EXPECT_EQ(Game()->state(), State::GAME_WIN);
  EXPECT_EQ(Credits(), 1000000);
  EXPECT_GE(play.app().audio->PlayedCount("sounds/success"), 15) << "with the music on";
  play.Shot("quiz-won");
  play.Tap("End/Sheet/Again");
  play.Run(1s);
  EXPECT_EQ(Game()->state(), State::GAME);
  EXPECT_EQ(Credits(), 1000000);
  EXPECT_EQ(PlayerStats::Count("gamesTotal"), 2);
  EXPECT_EQ(PlayerStats::Count("gamesWin"), 1);
}

TEST_F(QuizLadder, ALostGameKeepsWhatIsSafe) {
  Start();
  Climb(6);
  Choose(false);
  play.Run(2.2s);
  play.Shot("quiz-wrong");
  play.Run(2.3s);
  play.Shot("quiz-revive");
  play.Tap("Revive/Panel/Sheet/No");
  play.Run(1s);
  EXPECT_THAT(play.TextOf("End/Sheet/Title"), testing::HasSubstr("$1,000<"));
  play.Shot("quiz-lost");
  EXPECT_EQ(Credits(), 0);
  play.Tap("End/Sheet/Home");
  play.Run(1s);
  EXPECT_TRUE(play.IsVisible("Menu/Play"));
  EXPECT_EQ(Credits(), 1000);

  Start();
  Fail();
  play.Run(12s);  // nobody answers the offer
  EXPECT_TRUE(play.IsVisible("Menu/Play"));
  EXPECT_EQ(Credits(), 1000);
}

TEST_F(QuizLadder, AVideoBringsAnotherQuestionOnceInAGame) {
  Start();
  Climb(1);
  const std::string missed = Game()->level().Shown().Question;
  Fail();
  play.Tap("Revive/Panel/Sheet/Watch");
  play.Run(1s);
  EXPECT_NE(Game()->level().Shown().Question, missed);
  EXPECT_EQ(Game()->earnedMoneyOnLevel, 100);
  Climb(1);
  EXPECT_EQ(play.TextOf("Question/Number"), "3/15");
  Fail();
  EXPECT_EQ(Game()->state(), State::GAME_OVER);
}

TEST_F(QuizLadder, EachGameHasItsOwnSecondChance) {
  Start();
  Climb(1);
  Fail();
  play.Tap("Revive/Panel/Sheet/Watch");
  play.Run(1s);
  Game()->TakeMoney();
  play.Run(0.5s);
  play.Tap("End/Sheet/Again");
  play.Run(1s);
  Fail();
  EXPECT_TRUE(play.IsVisible("Revive/Panel/Sheet/Watch"));
}

TEST_F(QuizLadder, ATapOnTheLadderGoesOnAtOnce) {
  Start();
  auto canTap = [&](const char* key) { return play.Find(key)->Get<Button>()->interactable; };
  EXPECT_TRUE(canTap("Question/Leave") && canTap("Half/Key"));
  Choose(true);
  play.Run(0.1s);
  EXPECT_FALSE(canTap("Question/Leave") || canTap("Half/Key")) << "a chosen answer counts";
  play.Run(2.9s);
  EXPECT_EQ(play.TextOf("Question/Number"), "1/15");
  play.TapAt({270, 500});
  play.Run(0.5s);
  EXPECT_EQ(play.TextOf("Question/Number"), "2/15");
  play.Run(3s);
  EXPECT_EQ(play.TextOf("Question/Number"), "2/15") << "one question at a time";
  play.Tap("Question/Ladder");
  play.Run(0.5s);
  play.TapAt({270, 500});
  play.Run(0.5s);
  EXPECT_EQ(play.TextOf("Question/Number"), "2/15") << "nothing was answered";
}

TEST_F(QuizLadder, AVideoThatIsNotWatchedEndsTheGame) {
  play.Get<ScriptedAds>()->usualShow.succeeds = false;
  Start();
  Climb(1);
  Fail();
  play.Tap("Revive/Panel/Sheet/Watch");
  play.RunUntil([] { return Game()->state() == State::GAME_OVER; }, 10s);
  play.Run(0.5s);
  play.Shot("quiz-nothing");
  EXPECT_FALSE(play.IsVisible("Star/On")) << "nothing was safe";
}

TEST_F(QuizLadder, EachLifelineHelpsOnce) {
  Start();
  const auto height = [&] { return play.ScreenPlace("Rows/Question").y; };
  const float before = height();
  play.Tap("Audience/Key");
  const float soon = height();
  play.Run(0.5s);
  EXPECT_LT(soon - before, (height() - before) * 0.8f) << "the question glides out of the way";
  play.Shot("quiz-audience");
  ASSERT_EQ(play.Find("Help/Audience")->ChildCount(), 4);
  for (const Ref<Object>& bar : play.Find("Help/Audience")->Children()) {
    const bool isRight = bar->Child("Letter")->Get<Text>()->text == Item(true)->_answerParameter.letter;
    EXPECT_EQ(isRight, bar->Child("Track/Fill")->Get<Image>()->fill >= 0.5f);
  }
  play.Tap("Expert/Key");
  play.Run(0.5s);
  play.Shot("quiz-expert");
  EXPECT_EQ(play.TextOf("Expert/Letter"), Item(true)->_answerParameter.letter);
  EXPECT_FALSE(play.IsVisible("Help/Audience"));
  play.Tap("Half/Key");
  play.Run(0.6s);
  play.Shot("quiz-half");
  int left = 0;
  for (const Ref<AnswerItem>& item : Ui()->GetAnswerItems()) left += item->IsOnBoard();
  EXPECT_EQ(left, 2);
  EXPECT_TRUE(Item(true)->IsOnBoard());
  const std::string first = play.TextOf("Rows/Question");
  play.Tap("Another/Key");
  play.Run(0.6s);
  const std::string after = play.TextOf("Rows/Question");
  EXPECT_NE(after, first);
  play.Tap("Another/Key");
  play.Run(0.6s);
  EXPECT_EQ(play.TextOf("Rows/Question"), after);
  EXPECT_TRUE(play.IsVisible("Toast"));
  Game()->onGameReset();
  for (const Ref<Hint>& hint : play.Find("Lifelines")->GetAllBelow<Hint>()) EXPECT_TRUE(hint->isCanUseHint);
}

TEST_F(QuizLadder, HasRoomForEveryQuestion) {
  Start();
  play.Tap("Expert/Key");
  play.Run(0.5s);
  for (const QuestionItem& one : QuestionsController::instance->questions) {
    Ui()->question->text = one.Question;
    EXPECT_FALSE(Ui()->question->IsCut()) << one.Question;
    for (const std::string& answer : one.Answers()) {
      Item(true)->answerText->text = answer;
      EXPECT_FALSE(Item(true)->answerText->IsCut()) << answer;
    }
  }
}

TEST_F(QuizLadder, LeavingTakesTheMoney) {
  Start();
  play.Tap("Question/Leave");
  play.Run(0.5s);
  play.Shot("quiz-leave-nothing");
  play.Tap("Leave/Sheet/No");
  play.Run(0.5s);
  Climb(2);
  play.Tap("Question/Leave");
  play.Run(0.5s);
  play.Shot("quiz-leave");
  play.Tap("Leave/Sheet/Yes");
  play.Run(1s);
  EXPECT_EQ(Game()->state(), State::GAME_WIN);
  EXPECT_EQ(Credits(), 250);
  play.Tap("End/Sheet/Home");
  play.Run(0.5s);
  play.Tap("Menu/Settings");
  play.Run(0.5s);
  play.Shot("quiz-settings");
  play.Tap("Settings/Sheet/Done");
  play.Run(0.5s);

  Start();
  Climb(1);
  play.Close();
  play.Restart();
  EXPECT_EQ(Credits(), 350);
  EXPECT_EQ(PlayerPrefsManager::GetInt("earnedCredits"), 350) << "what the hub's tile shows";
  PlayerPrefsManager::DeleteKey("earnedCredits");
  play.Restart();
  EXPECT_EQ(PlayerPrefsManager::GetInt("earnedCredits"), 350) << "also for who comes with an older save";
}

TEST_F(QuizLadder, APanelFadesAlsoWhenItIsSwitchedOff) {
  Start();
  Ui()->ladderPanel->isHandleOnDisable = true;
  play.Tap("Question/Ladder");
  play.Run(0.5s);
  EXPECT_TRUE(play.IsVisible("Ladder/Sheet"));
  Ui()->ladderPanel->object->SetActive(false);
  play.Run(0.1s);
  EXPECT_TRUE(play.IsVisible("Ladder/Sheet"));
  play.Run(0.5s);
  EXPECT_FALSE(play.IsVisible("Ladder/Sheet"));
}

TEST_F(QuizLadder, TheBackKeyClosesTheLadderFirst) {
  Start();
  play.Tap("Question/Ladder");
  play.Run(0.5s);
  play.Key(Key::kEscape);
  play.Run(0.5s);
  EXPECT_FALSE(play.IsVisible("Ladder/Sheet"));
  EXPECT_FALSE(play.IsVisible("Leave/Sheet"));
  play.Key(Key::kEscape);
  play.Run(0.5s);
  EXPECT_TRUE(play.IsVisible("Leave/Sheet"));
}

TEST_F(QuizLadder, GoingBackToTheHubPaysWhatStoppingWould) {
  Start();
  Climb(6);
  hub->onReturnBegins();
  hub->onReturnBegins();
  EXPECT_EQ(Credits(), 2000);

  play.Restart();
  Start();
  Climb(6);
  Fail();  // the second chance is on offer
  hub->onReturnBegins();
  EXPECT_EQ(Credits(), 3000);

  play.Restart();
  Start();
  Climb(5);
  Fail();
  play.Tap("Revive/Panel/Sheet/No");
  play.Run(1s);
  play.Pause();
  play.Kill();
  play.Restart();
  EXPECT_EQ(Credits(), 4000);

  Start();
  Climb(6);
  for (int life = 0; life < 2; ++life) {
    play.Kill();
    play.Restart();
    EXPECT_EQ(Credits(), 6000) << "once";
  }
}

TEST_F(QuizLadder, NothingOpensOverTheSettings) {
  Start();
  Choose(false);
  play.Run(2s);
  play.Tap("Question/Settings");
  play.Run(4s);
  EXPECT_FALSE(play.IsVisible("Revive/Panel"));
  play.Tap("Settings/Sheet/Done");
  play.Run(2s);
  EXPECT_TRUE(play.CanTap("Revive/Panel/Sheet/Watch"));
}

TEST_F(QuizLadder, ItsTextsFollowTheLanguageAlsoWhileTheyAreHidden) {
  OfferGerman(*Localization.operator->());
  std::vector<Ref<Text>> seen;
  for (const char* name :
       {"Screen/Menu", "Screen/Question", "Screen/Leave", "Screen/End", "Screen/Settings", "Revive/Panel"}) {
    const Ref<Object> page = play.Find(name);
    page->SetActive(true);
    play.Frames(1);
    for (const Ref<Text>& text : page->GetAllBelow<Text>()) {
      if (text->object->IsActive()) seen.push_back(text);
    }
    page->SetActive(false);
  }
  Localization->ChangeLanguage(Language::German);
  ExpectGerman(seen);
}

TEST(QuizLadderAbroad, AsksInEnglishWhereALanguageIsMissing) {
  Play play("quiz_ladder", "", {.language = "de", .beforeScene = ScriptedAds::Start});
  play.Tap("Menu/Play");
  play.Run(0.5s);
  EXPECT_FALSE(play.TextOf("Rows/Question").empty());
  play.Tap("Question/Leave");
  play.Run(0.5s);
  EXPECT_EQ(play.TextOf("Leave/Sheet/Yes/Face/Label"), "Leave");
}

TEST_F(QuizLadder, FitsAWideWindow) {
  play.Resize({1600, 900});
  play.Run(0.3s);
  play.Shot("quiz-wide-menu");
  Start();
  play.Tap("Half/Key");
  play.Run(0.6s);
  play.Shot("quiz-wide-question");
  play.Tap("Question/Ladder");
  play.Run(0.3s);
  play.Shot("quiz-wide-ladder");
  play.TapAt({100, 100});
  play.Run(0.5s);
  Climb(1);
  play.Tap("Question/Leave");
  play.Run(0.5s);
  play.Shot("quiz-wide-leave");
  play.Tap("Leave/Sheet/No");
  play.Run(0.5s);
  Fail();
  play.Shot("quiz-wide-revive");
  play.Tap("Revive/Panel/Sheet/No");
  play.Run(1s);
  play.Shot("quiz-wide-lost");
  play.Tap("End/Sheet/Home");
  play.Run(0.5s);
  EXPECT_TRUE(play.IsVisible("Menu/Play"));
  play.Tap("Menu/Settings");
  play.Run(0.5s);
  play.Shot("quiz-wide-settings");
}

}  // namespace
}  // namespace triviamillion
