// The game as a player meets it.
#include "engine/play.h"

#include <gmock/gmock.h>

#include "engine/device/desktop.h"
#include "framework/hub.h"
#include "games/letter_wheel/crossword.h"
#include "games/letter_wheel/extra_words.h"
#include "games/letter_wheel/saved.h"
#include "games/letter_wheel/screens.h"
#include "games/letter_wheel/wheel.h"

namespace words {
namespace {

class LetterWheel : public testing::Test {
 protected:
  LetterWheel() {
    framework::hub->onUnlockCurrency.Add([this](int amount) { paid += amount; });
  }
  void Open(int level) {
    if (level > Prefs::UnlockedLevel()) Saved::SetInt("unlocked_level", level);
    Prefs::SetCurrentLevel(level);
    CUtils::LoadScene(SceneNumber::kPlay);
    play.Run(0.5s);
    if (DialogController::instance->IsDialogShowing()) {
      play.Tap("Sheet/Close");
      play.Run(0.5s);
    }
  }
  // Spells a word with the finger.
  void Swipe(const std::string& word) {
    std::set<int> used;
    bool isDown = false;
    for (char letter : word) {
      for (int slot = 0; slot < int(Pan::instance->indexes.size()); ++slot) {
        if (used.contains(slot) || Pan::instance->LetterIn(slot)->text->text[0] != std::toupper(letter))
          continue;
        used.insert(slot);
        const Vec2 place = play.ScreenPlace(Pan::instance->LetterIn(slot)->object);
        if (std::exchange(isDown, true)) play.MoveTo(place, 0.05s);
        else play.PressAt(place);
        break;
      }
    }
    play.Release();
    play.Run(0.1s);
  }
  // As hands do it: each way bends to one side by a part of its length, and corners are round. The quicker a
  // hand is, the fewer frames it takes from letter to letter.
  void SwipeByHand(const std::vector<int>& slots, float bend, int frames) {
    const auto place = [&](int slot) { return play.ScreenPlace(Pan::instance->LetterIn(slot)->object); };
    Vec2 finger = place(slots.front());
    play.PressAt(finger);
    const auto follow = [&](Vec2 aim) { play.MoveTo(finger = Mix(finger, aim, 0.5f), 0s); };
    for (size_t i = 1; i < slots.size(); ++i) {
      const Vec2 from = place(slots[i - 1]), way = place(slots[i]) - from;
      for (int frame = 1; frame <= frames; ++frame) {
        const float part = float(frame) / float(frames);
        follow(from + way * part + Vec2{-way.y, way.x} * (bend * 4 * part * (1 - part)));
      }
    }
    for (int frame = 0; frame < 4; ++frame) follow(place(slots.back()));
  }
  static WordRegion& Region() { return *WordRegion::instance; }
  void SolveAll() {
    for (const LineWord& line : std::vector(Region().lines)) Swipe(line.answer);
  }
  int Shown() {
    int shown = 0;
    for (const LineWord& line : Region().lines) shown += int(line.isShown);
    return shown;
  }

  Play play{"letter_wheel"};
  int paid = 0;  // to the hub
};

// Every level has room on the screen for all of its answers, and no two words touch side by side.
TEST_F(LetterWheel, EveryLevelIsWhole) {
  for (int number = 0; number < Const::TOTAL_LEVEL; ++number) {
    SCOPED_TRACE(number);
    const GameLevel level = ReadLevel(CUtils::ReadFileContent(Join("Levels/Level_", number)));
    CrosswordGenerator generator;
    generator.SetWords(level.answers);
    const std::vector<CrossedWord> words = generator.Generate();
    EXPECT_EQ(words.size(), level.answers.size());
    std::map<Position, std::string> letters;
    Position low{99, 99}, high{-99, -99};
    for (const CrossedWord& word : words) {
      for (int i = 0; i < int(word.word.size()); ++i) {
        const Position cell = word.CellOf(i);
        EXPECT_EQ(letters.emplace(cell, word.word[size_t(i)]).first->second, word.word[size_t(i)]);
        low = {std::min(low.x, cell.x), std::min(low.y, cell.y)};
        high = {std::max(high.x, cell.x), std::max(high.y, cell.y)};
      }
    }
    EXPECT_LE(high.x - low.x, 8);
    EXPECT_LE(high.y - low.y, 8);
  }
}

TEST_F(LetterWheel, LeadsFromTheHomeScreenToASolvedLevelAndOn) {
  play.Run(0.5s);
  play.Shot("letters-home");
  play.Tap("Screen/Play");
  play.Run(1s);
  play.Shot("letters-map");
  play.Tap("Level 0");
  play.Run(1.2s);
  play.Shot("letters-lesson");
  const std::string& first = Region().lines.front().answer;
  const Ref<Object> hand = play.Find("Screen/Hand");
  const auto expectHandAt = [&](char wanted, const char* why) {
    for (const Ref<WheelLetter>& letter : Pan::instance->letterTexts) {
      const bool isThere = Distance(letter->object->Position(), hand->Position()) < 0.3f;
      EXPECT_EQ(isThere, letter->text->text[0] == wanted) << why;
    }
  };
  play.Tap("Sheet/Close");
  play.RunUntil([&] { return hand->Get<Drawable>()->color.a > 0; });
  expectHandAt(first.front(), "it appears where the word begins");
  play.Run(1.6s);
  play.Shot("letters-first");
  EXPECT_EQ(TextPreview::instance->GetText(), first) << "the wheel answers to the hand of the lesson";
  expectHandAt(first.back(), "the whole word is shown");
  Swipe(first);
  CUtils::LoadScene(SceneNumber::kPlay);
  play.Run(1.2s);
  play.Tap("Sheet/Close");
  play.Run(1.9s);
  EXPECT_EQ(TextPreview::instance->GetText(), Region().lines[1].answer) << "the first one is found already";
  SolveAll();
  EXPECT_EQ(Prefs::UnlockedLevel(), 1);
  EXPECT_EQ(paid, 5);
  play.Run(2s);
  play.Shot("letters-win");
  play.Tap("Sheet/Next");
  play.Run(1s);
  EXPECT_EQ(play.TextOf("Screen/Title"), "Level 2");

  Open(0);  // once more
  play.Run(0.5s);
  play.Tap("Sheet/Close");  // its lesson comes each time
  play.Run(0.5s);
  SolveAll();
  play.Run(1.5s);
  EXPECT_EQ(Prefs::UnlockedLevel(), 1);
  EXPECT_EQ(paid, 5);
}

TEST_F(LetterWheel, JudgesWhatIsSpelled) {
  Open(5);  // name: name, men, mean; and amen, mane among the extra words
  Swipe("men");
  EXPECT_EQ(Shown(), 1);
  Swipe("men");
  Swipe("nm");
  EXPECT_EQ(Shown(), 1);
  EXPECT_EQ(Prefs::ExtraProgress(), 0);
  play.Tap("Bottom/Shuffle");
  play.Run(0.2s);
  Swipe("amen");
  Swipe("amen");
  EXPECT_EQ(Prefs::ExtraProgress(), 1) << "each extra word counts once";
  play.Run(1s);
  play.Shot("letters-play");
  Swipe("mane");
  play.Run(0.9s);
  play.Shot("letters-arrived");

  play.Tap("Screen/Friend");
  play.Run(0.3s);
  play.Shot("letters-friend");
  play.Tap("Panel/Ask");
  play.Run(0.5s);
  EXPECT_EQ(play.device().sharedPictures.size(), 1u);

  // Going back along the line takes letters away.
  const auto place = [&](int slot) { return play.ScreenPlace(Pan::instance->LetterIn(slot)->object); };
  play.PressAt(place(0));
  play.MoveTo(place(1), 0.05s);
  play.MoveTo(place(2), 0.05s);
  EXPECT_EQ(LineDrawer::instance->currentIndexes.size(), 3u);
  play.Shot("letters-swipe");
  play.MoveTo(place(1), 0.05s);
  EXPECT_EQ(LineDrawer::instance->currentIndexes.size(), 2u);
  play.Release();

  // What was found is still there tomorrow.
  play.Restart();
  Open(5);
  EXPECT_EQ(Shown(), 1);
  EXPECT_EQ(ExtraWord::instance->extraWords.size(), 2u);

  Region().Load(ReadLevel("мир\nмир\nрим"));
  Region().CheckAnswer("РИМ");
  EXPECT_EQ(ExtraWord::instance->extraWords.size(), 3u) << "in any alphabet";
}

TEST_F(LetterWheel, AWayThatBendsALittleReadsAsTheStraightOne) {
  Open(229);  // seven letters
  const std::vector<int> all = {0, 1, 2, 3, 4, 5, 6};
  for (const auto& [bend, frames] : {std::pair(-0.08f, 14), {0.0f, 14}, {0.08f, 14}, {0.0f, 6}}) {
    for (int a : all) {
      for (int b : all) {
        for (int c : all) {
          if (a == b || b == c || a == c) continue;
          SwipeByHand({a, b, c}, bend, frames);
          EXPECT_THAT(LineDrawer::instance->currentIndexes, testing::ElementsAre(a, b, c))
              << bend << " in " << frames;
          play.Release();
        }
      }
    }
  }
}

TEST_F(LetterWheel, PaysForExtraWordsAlsoWhenThePlayerLeaves) {
  const std::function<void()> ways[] = {
      [&] { play.Tap("Sheet/Close"); },
      [&] { CUtils::LoadScene(SceneNumber::kMap); },
      [&] { play.Close(), play.Restart(); },
      [&] { play.Kill(), play.Restart(); },
  };
  for (const std::function<void()>& leave : ways) {
    SCOPED_TRACE(&leave - ways);
    Open(5);
    Prefs::SetExtraProgress(6);
    const int before = CurrencyController::GetBalance();
    play.Tap("Bottom/Extra");
    play.Run(0.5s);
    play.Shot("letters-extra");
    play.Tap("Sheet/Claim");
    play.Run(0.8s);
    EXPECT_EQ(play.TextOf("Sheet/Rubies/Label"), Join(before + 4)) << "they arrive one by one";
    leave();
    play.Run(0.5s);
    EXPECT_EQ(CurrencyController::GetBalance(), before + 10);
    EXPECT_EQ(Prefs::ExtraProgress(), 1);
  }
}

TEST_F(LetterWheel, GivesLettersForRubies) {
  Open(5);
  CurrencyController::SetBalance(13);
  play.Tap("Bottom/Hint");
  EXPECT_EQ(CurrencyController::GetBalance(), 8);
  play.Tap("Bottom/Pick");
  EXPECT_EQ(CurrencyController::GetBalance(), 0);
  play.Run(0.3s);
  play.Shot("letters-pick");
  play.Pause();
  play.Resume();
  EXPECT_EQ(CurrencyController::GetBalance(), 0) << "a pause makes no box free";
  play.Kill();
  play.Restart();
  EXPECT_EQ(CurrencyController::GetBalance(), 8) << "a box that was not opened is paid back";

  CurrencyController::SetBalance(1000);
  Open(5);
  int letters = 0;
  for (const LineWord& line : Region().lines)
    for (const Ref<Cell>& cell : line.cells) letters += int(cell->IsShown);
  EXPECT_GE(letters, 1) << "the paid letter is still there";
  play.Tap("Bottom/Pick");
  const Ref<Cell> chosen = Region().lines.back().cells.back();
  const int clicks = play.app().audio->PlayedCount("sounds/key");
  play.Tap(chosen->object);
  EXPECT_TRUE(chosen->IsShown);
  EXPECT_EQ(play.app().audio->PlayedCount("sounds/key"), clicks + 1) << "it is heard to open";
  play.Get<ConfigController>()->config.pickBoxCost = 0;
  const Ref<Cell> another = Region().lines.back().cells.front();
  EXPECT_FALSE(another->IsShown);
  play.Run(0.5s);
  play.Tap("Bottom/Pick");
  play.Tap(another->object);
  EXPECT_TRUE(another->IsShown) << "a box may cost nothing";
  while (!MainController::Current()->isGameComplete) play.Tap("Bottom/Hint");
  EXPECT_EQ(Shown(), 3) << "letters alone can solve a level";
  EXPECT_EQ(Prefs::UnlockedLevel(), 6);
}

TEST_F(LetterWheel, PaysForAVideoAlsoWhenThePlayerLeavesTheThanks) {
  const int before = CurrencyController::GetBalance();
  auto watch = [&] {
    play.Get<HomeController>()->OnVideoWatched(10);
    play.Run(0.5s);
  };
  watch();
  play.Shot("letters-video");
  EXPECT_EQ(CurrencyController::GetBalance(), before);
  play.Tap("Sheet/Claim");
  play.Run(0.5s);
  EXPECT_EQ(CurrencyController::GetBalance(), before + 10);
  watch();
  CUtils::LoadScene(SceneNumber::kMap);
  play.Run(0.5s);
  EXPECT_EQ(CurrencyController::GetBalance(), before + 20);
  CUtils::LoadScene(SceneNumber::kHome);
  play.Run(0.5s);
  watch();
  play.Kill();
  play.Restart();
  EXPECT_EQ(CurrencyController::GetBalance(), before + 30);
}

TEST_F(LetterWheel, LaysTheLettersAnewWhenTheirOrderIsDamaged) {
  for (const char* stored : {"a|b|c|d", "0|1|2", "0|1|1|2", "0|1|2|99999999999"}) {
    Saved::SetString("pan_word_indexes_v2_5", stored);
    Open(5);
    EXPECT_EQ(Pan::instance->indexes.size(), 4u) << stored;
    Swipe("men");
    EXPECT_EQ(Shown(), 1) << stored;
    Prefs::ClearLevelProgress();
  }
}

TEST_F(LetterWheel, SpellsBesideTheCrosswordInAWideWindow) {
  Open(5);
  play.Resize({1280, 720});
  play.Run(0.3s);
  Swipe("men");
  EXPECT_EQ(Shown(), 1);
  play.Shot("letters-wide");
}

TEST_F(LetterWheel, TheLargestCrosswordCanBeReadAndTheLastLevelLeadsToTheMap) {
  Prefs::SetExtraProgress(1084);
  Open(720);
  play.Shot("letters-largest");
  EXPECT_FALSE(play.Find("Extra/Count/Label")->Get<Text>()->IsCut()) << "words that were never claimed";
  SolveAll();
  EXPECT_EQ(Prefs::UnlockedLevel(), 721);
  play.Run(2s);
  EXPECT_EQ(play.TextOf("Sheet/Next/Face/Label"), "Back");
  play.Tap("Sheet/Next");
  play.Run(1s);
  EXPECT_EQ(Stage().Active()->Name(), "Map");
  play.Shot("letters-map-end");
}

}  // namespace
}  // namespace words
