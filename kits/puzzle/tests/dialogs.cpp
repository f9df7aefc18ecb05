// Dialogs, scenes and toasts as a player meets them.
#include <gmock/gmock.h>

#include <filesystem>

#include "engine/play.h"
#include "hub_services/ads/scripted_ads.h"
#include "kits/puzzle/puzzle.h"

namespace puzzle {
namespace {

struct DialogType {
  enum { QuitGame, Pause, YesNo, Ok, Rate, Plain };
};

class Dialogs : public testing::Test {
 protected:
  Dialogs() {
    dialogs.onDialogsOpened.Add([this] { ++opened; });
    dialogs.onDialogsClosed.Add([this] { ++closed; });
  }
  Ref<Dialog> Show(int type, DialogShow mode = DialogShow::DONT_SHOW_IF_OTHERS_SHOWING) {
    Ref<Dialog> dialog = dialogs.GetDialog(type);
    dialogs.ShowDialog(dialog, mode);
    play.Run(0.3s);
    return dialog;
  }
  bool IsDark() { return play.Find("Overlay/Scrim")->Get<Image>()->IsEnabled(); }

  Play play{"puzzle"};
  DialogController& dialogs = *DialogController::instance;
  int opened = 0, closed = 0;
};

TEST_F(Dialogs, ShowOneAtATime) {
  Ref<Dialog> first = Show(DialogType::Pause);
  EXPECT_FALSE(Show(DialogType::Ok));
  EXPECT_EQ(dialogs.current, first);
  EXPECT_TRUE(IsDark());
  EXPECT_FALSE(play.CanTap("Screen/Play"));

  first->Close();
  first->Close();
  EXPECT_TRUE(first) << "it is still on its way out";
  play.Run(0.5s);
  EXPECT_FALSE(first);
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(IsDark());
  EXPECT_TRUE(play.CanTap("Screen/Play"));
}

// Also when a routine opens them, after the clips of that frame have moved on.
TEST_F(Dialogs, FadeInWithoutAFlash) {
  Timer::Schedule(&dialogs, 0.1f, [this] { dialogs.ShowDialog(DialogType::Ok); });
  float seen = 0;
  for (int frame = 0; frame < 30; ++frame) {
    play.Frames(1);
    const float alpha = dialogs.current ? dialogs.current->Get<Group>()->alpha : 0;
    EXPECT_GE(alpha, seen);
    seen = alpha;
  }
  EXPECT_EQ(seen, 1);

  const Ref<Dialog> left = dialogs.GetDialog(DialogType::Pause);
  dialogs.ShowDialog(left, DialogShow::REPLACE_CURRENT);
  play.Frames(3);
  seen = left->Get<Group>()->alpha;
  left->Close();
  play.Frames(1);
  EXPECT_LE(left->Get<Group>()->alpha, seen) << "nor does one flash that goes while it comes";
}

TEST_F(Dialogs, LeaveNoShadeBehindAnAd) {
  Show(DialogType::Ok)->Close();
  play.RunUntil([&] { return closed == 1; });
  play.Frames(3);
  const Ref<Object> ad = Object::Create("Ad");
  play.app().HoldAllBut(ad);
  play.Run(0.5s);
  EXPECT_NEAR(Group::AlphaOf(*play.Find("Overlay/Scrim")), 0, 0.02f);
}

TEST_F(Dialogs, StackAndComeBack) {
  Ref<Dialog> below = Show(DialogType::Pause);
  Ref<Dialog> above = Show(DialogType::Ok, DialogShow::STACK);
  EXPECT_FALSE(below->object->IsActive());
  above->Close();
  play.Run(0.5s);
  EXPECT_TRUE(below->object->IsActive());
  EXPECT_EQ(opened, 3);
  EXPECT_EQ(closed, 0);

  above = Show(DialogType::Ok, DialogShow::OVER_CURRENT);
  EXPECT_TRUE(below->object->IsActive());
  above->Close();
  play.Run(0.5s);
  EXPECT_EQ(closed, 0);
  below->Close();
  play.Run(0.5s);
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(IsDark());
}

TEST_F(Dialogs, AClosingOneNeverComesBack) {
  // Replaced: nothing is left below the new one.
  Ref<Dialog> replaced = Show(DialogType::Pause);
  Ref<Dialog> next = Show(DialogType::Ok, DialogShow::REPLACE_CURRENT);
  EXPECT_FALSE(replaced);
  next->Close();
  play.Run(0.5s);
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(IsDark());

  // Another opens while it closes.
  for (DialogShow mode : {DialogShow::STACK, DialogShow::DONT_SHOW_IF_OTHERS_SHOWING}) {
    Ref<Dialog> closing = Show(DialogType::Pause);
    closing->Close();
    next = Show(DialogType::Ok, mode);
    ASSERT_TRUE(next);
    EXPECT_FALSE(closing);
    next->Close();
    play.Run(0.5s);
    EXPECT_FALSE(dialogs.IsDialogShowing());
    EXPECT_FALSE(IsDark());
  }
}

TEST_F(Dialogs, ThatAskNothingCloseByATapBesideThem) {
  for (const auto& [type, staysOpen] : {std::pair{DialogType::Pause, false}, {DialogType::YesNo, true}}) {
    Ref<Dialog> dialog = Show(type);
    play.TapAt({20, 20});
    play.Run(0.5s);
    EXPECT_EQ(dialogs.IsDialogShowing(), staysOpen);
    dialogs.CloseCurrentDialog();
    play.Run(0.5s);
  }
}

TEST_F(Dialogs, WithoutMotionEndInsideClose) {
  Ref<Dialog> plain = Show(DialogType::Plain);
  plain->Close();
  EXPECT_FALSE(dialogs.IsDialogShowing());
  EXPECT_EQ(closed, 1);
}

TEST_F(Dialogs, AskAndAnswer) {
  std::string answer;
  dialogs.ShowYesNoDialog(
      "Skip this level?", "It costs 50 rubies.", [&] { answer += "yes"; }, [&] { answer += "no"; });
  play.Run(0.4s);
  play.Shot("puzzle-yes-no");
  play.Tap("Sheet/Yes");
  play.Run(0.4s);
  EXPECT_EQ(answer, "yes");
  EXPECT_FALSE(dialogs.IsDialogShowing());

  // The back key asks at the first scene; there it closes the question, and does nothing more.
  play.Key(Key::kEscape);
  play.Run(0.4s);
  EXPECT_TRUE(dialogs.IsDialogShowing(DialogType::QuitGame));
  play.Shot("puzzle-quit");
  play.Key(Key::kEscape);
  play.Run(0.4s);
  EXPECT_FALSE(dialogs.IsDialogShowing());
}

TEST_F(Dialogs, PromiseNothingOnAFullDisk) {
  EXPECT_EQ(Show(DialogType::QuitGame)->message->text, "Your progress is kept.");
  play.Key(Key::kEscape);
  play.Run(0.4s);
  const std::string path = play.app().options.dataFolder + "/preferences";
  std::filesystem::remove(path);
  std::filesystem::create_directories(path + "/in the way");
  play.ExpectError("not saved");
  Stored().SetInt("level", 2);
  EXPECT_THAT(Show(DialogType::QuitGame)->message->text, testing::HasSubstr("disk is full"));
  play.Shot("puzzle-full-disk");
}

TEST_F(Dialogs, PauseKeepsTheSwitches) {
  Show(DialogType::Pause);
  play.Shot("puzzle-pause");
  EXPECT_TRUE(Music::IsEnabled());
  play.Tap("Rows/Music/Switch");
  play.Key(Key::kEscape);
  play.Run(0.4s);
  EXPECT_FALSE(Music::IsEnabled());
  EXPECT_TRUE(Sound::IsEnabled());
}

TEST_F(Dialogs, ThatLeadToAnotherSceneDoNotFlash) {
  Show(DialogType::Pause);
  const auto edge = [&] { return play.Look().At(5, 300).r; };
  int loaded = 0;
  Stage().onLoaded.Add([&](const std::string&) { ++loaded; });
  play.Tap("Sheet/Menu");
  for (float before = edge(), now = 0; before < 0.9f; before = now) {
    play.Frames(1);
    now = edge();
    EXPECT_LT(now - before, 0.1f);
    ASSERT_GE(now, before - 0.01f);
  }
  EXPECT_EQ(loaded, 1);
}

}  // namespace
}  // namespace puzzle
