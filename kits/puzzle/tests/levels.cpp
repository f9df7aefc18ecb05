// The kit for level games, where no game of the house proves it yet.
#include "kits/puzzle/levels/levels.h"

#include <gmock/gmock.h>

#include "engine/play.h"
#include "framework/hub.h"
#include "kits/puzzle/puzzle.h"

namespace puzzle {
namespace {

using testing::ElementsAre;

TEST(Levels, OpenOneAfterTheOther) {
  Play play("puzzle");
  // As games count them: from 0 or 1, keeping the newest level or how many are solved.
  for (LevelRoad road : {LevelRoad{.count = 2, .first = 1, .openKey = "a", .keptAtFirst = 1},
                         {.count = 2, .first = 0, .openKey = "b", .keptAtFirst = 0},
                         {.count = 2, .first = 1, .openKey = "c", .keptAtFirst = 0}}) {
    const int first = road.first;
    EXPECT_TRUE(road.IsOpen(first));
    EXPECT_FALSE(road.IsOpen(first + 1));
    EXPECT_TRUE(road.Solve(first));
    EXPECT_FALSE(road.Solve(first)) << "only the newest level pays";
    EXPECT_EQ(Saved::GetInt(road.openKey), road.keptAtFirst + 1);
    EXPECT_TRUE(road.Solve(first + 1));
    EXPECT_EQ(road.Solved(), 2);
  }
  const LevelRoad solved{.count = 2, .openKey = "a", .starsKey = "a_"}, untouched{.count = 2, .openKey = "d"};
  EXPECT_EQ(WorldsOpenByLevels({solved, untouched, untouched}), 2);
  Saved::SetInt("a_2", 3);
  EXPECT_EQ(WorldsOpenByStars({solved, untouched, untouched}, {0, 3, 4}), 2);
}

TEST(Levels, StandInOneListThatShowsTheNewest) {
  Play play("puzzle", "LevelList");
  const LevelRoad road{.count = 100, .first = 0, .openKey = "open", .keptAtFirst = 0};
  Saved::SetInt("open", 70);
  int chosen = -1;
  play.Get<LevelChoice>()->onChosen.Add([&](int level) { chosen = level; });
  play.Get<LevelChoice>()->Show(road);
  play.Frames(3);
  EXPECT_EQ(play.TextOf("Level 70/Number"), "71");
  play.Tap("Level 71");
  EXPECT_EQ(chosen, -1);
  EXPECT_EQ(play.TextOf("Toast/Background/Message"), "Solve level 71 first");
  play.Tap("Level 70");
  EXPECT_EQ(chosen, 70);

  play.Get<GridLayout>()->columns = 0;
  play.Find("Screen/List")->SetSize({600, 1200});
  play.Frames(3);
  EXPECT_TRUE(play.CanTap("Level 70")) << "also when the list has changed its shape";

  Saved::SetInt("open", -5);  // damaged
  play.Get<LevelChoice>()->Show(road);
  play.Frames(3);
  EXPECT_EQ(play.Get<LevelChoice>()->object->ChildCount(), 100) << "in place of those that were there";
  play.Tap("Level 0");
  EXPECT_EQ(chosen, 0);
}

TEST(Commit, HappensOnceAtItsMomentOrWhenThePlayerLeaves) {
  Play play("puzzle");
  std::string done;
  auto add = [&](char name) { return Commit::On(Object::Create("Owner"), [&done, name] { done += name; }); };
  Ref<Commit> atItsMoment = add('a');
  atItsMoment->Now();
  atItsMoment->Now();
  add('b');
  CUtils::LoadScene(1);
  play.Frames(2);
  EXPECT_EQ(done, "ab") << "the scene has changed";
  add('c');
  framework::hub->onReturnBegins();
  add('d');
  play.Pause();
  EXPECT_EQ(done, "abcd") << "who rests in the background may be ended there";
  play.Resume();
  add('e');
  play.Close();
  EXPECT_EQ(done, "abcde");
}

TEST(MoveHistory, GoesBackAndForth) {
  MoveHistory<int> moves;
  for (int move : {1, 2, 3}) moves.Add(move);
  EXPECT_EQ(moves.Undo(), 3);
  EXPECT_EQ(moves.Undo(), 2);
  EXPECT_EQ(moves.Redo(), 2);
  moves.Add(4);
  EXPECT_FALSE(moves.Redo()) << "another way was taken";
  EXPECT_EQ(moves.Count(), 3);
  EXPECT_EQ(moves.Undo(), 4);
}

TEST(Help, IsPaidOnlyWhenItHelped) {
  Play play("puzzle");
  int helped = 0;
  auto help = [&] { return ++helped > 0; };
  EXPECT_FALSE(PayFor(5, [] { return false; }));
  EXPECT_EQ(CurrencyController::GetBalance(), 10);
  EXPECT_TRUE(PayFor(6, help));
  EXPECT_EQ(CurrencyController::GetBalance(), 4);
  EXPECT_FALSE(PayFor(6, help, "You don't have enough rubies"));
  EXPECT_EQ(helped, 1);
  play.Frames(2);
  EXPECT_EQ(play.TextOf("Toast/Background/Message"), "You don't have enough rubies");
}

TEST(Flight, CreditsEachThingOnceAlsoWhenThePlayerLeaves) {
  Play play("puzzle");
  Ref<FlightTarget> counter = play.Find("Screen/Balance")->Add<FlightTarget>();
  counter->thing = play.Find("Balance/Icon");
  auto pay = [] { CurrencyController::CreditBalance(1); };
  const Ref<Object> from = play.Find("Screen/Play");
  DialogController::instance->ShowOkDialog("Well done", "Three rubies for you");
  counter->Fly(from, 3, pay);
  play.Run(0.5s);
  play.Shot("puzzle-flight");
  EXPECT_EQ(CurrencyController::GetBalance(), 10);
  play.Run(0.5s);
  EXPECT_EQ(CurrencyController::GetBalance(), 13);
  counter->Fly(from, 3, pay);
  play.Run(0.62s);
  CUtils::LoadScene(1);
  play.Run(1s);
  EXPECT_EQ(CurrencyController::GetBalance(), 16);
}

TEST(Gift, IsGivenOnce) {
  Play play("puzzle");
  Ref<GiftDialog> gift = DialogController::instance->GetDialog<GiftDialog>();
  std::vector<int> given;
  gift->least = gift->most = 2;
  gift->onGift.Add([&](int amount) { given.push_back(amount); });
  DialogController::instance->ShowDialog(gift);
  play.Run(0.3s);
  play.Shot("puzzle-gift");
  play.Tap("Box/Open");
  play.Tap("Box/Open");
  play.Run(1.2s);
  EXPECT_THAT(given, ElementsAre(2));
  EXPECT_EQ(play.TextOf("Present/Amount"), "2 hints");
  play.Tap("Present/Take");
  play.Run(0.5s);
  EXPECT_FALSE(DialogController::instance->IsDialogShowing());
}

}  // namespace
}  // namespace puzzle
