// The program's life: the order of a frame, pause and close, scenes that load, a part that holds all others.
#include "engine/core/pace.h"
#include "engine/motion/tween.h"
#include "engine/tests/heart.h"
#include "engine/ui/canvas.h"
#include "engine/ui/widgets.h"

namespace engine {
namespace {

using testing::ElementsAre;

std::vector<std::string> told;

class Diary : public Component {
 public:
  bool writesFrames = false;
  void OnPhysicsStep() override { Frame("step"); }
  void OnFrame() override {
    Frame("frame");
    if (writesFrames) Run(AtEnd());
  }
  void OnLateFrame() override { Frame("late"); }
  void OnPause(bool paused) override { told.push_back(paused ? "pause" : "resume"); }
  void OnAway(bool away) override { told.push_back(away ? "away" : "back"); }
  void OnQuit() override { told.push_back("quit"); }
  void OnDestroy() override { told.push_back("destroy"); }
  Routine Wait() {
    co_await NextFrame();
    Frame("routine");
  }

 private:
  Routine AtEnd() {
    co_await FrameEnd();
    Frame("end");
  }
  void Frame(const char* what) {
    if (writesFrames) told.push_back(what);
  }
};

class RulesOfTheProgram : public testing::Test {
 protected:
  void SetUp() override { told.clear(); }
};

TEST_F(RulesOfTheProgram, AFrameHasItsOrder) {
  Heart heart;
  Ref<Diary> diary = Object::Create("Diary")->Add<Diary>();
  heart.Frames(1);
  diary->Run(diary->Wait());
  diary->writesFrames = true;
  heart.Frames(1);
  EXPECT_THAT(told, ElementsAre("step", "frame", "routine", "late", "end"));
  told.clear();
  heart.Frames(600);
  EXPECT_EQ(std::count(told.begin(), told.end(), "step"), 600) << "one in each frame: even motion";
}

TEST_F(RulesOfTheProgram, ClosingPausesQuitsThenDestroysAndKillingTellsNobody) {
  {
    Heart heart;
    Object::Create("Diary")->Add<Diary>();
    heart.Frames(1);
    EXPECT_TRUE(told.empty()) << "nothing is sent at the start";
    heart.app.SetAway(true);
    heart.app.SetPaused(true);
    heart.app.SetPaused(true);
    heart.app.SetPaused(false);
    EXPECT_THAT(told, ElementsAre("away", "pause", "back", "resume"));
    told.clear();
    heart.app.WakeUp();
    EXPECT_THAT(told, ElementsAre("away", "back", "resume")) << "nobody was told when it fell asleep";
    told.clear();
    heart.app.Quit();
    EXPECT_THAT(told, ElementsAre("away", "pause", "quit", "destroy"));
  }
  told.clear();
  Heart heart;
  Object::Create("Diary")->Add<Diary>();
  heart.Frames(1);
  heart.app.Kill();
  EXPECT_TRUE(told.empty());
}

TEST_F(RulesOfTheProgram, ItCanEndFromWithinARoutineOrATween) {
  for (bool isRoutine : {true, false}) {
    Heart heart;
    const Ref<Diary> diary = Object::Create("Diary")->Add<Diary>();
    const auto quit = [&heart]() -> Routine {
      co_await NextFrame();
      heart.app.Quit();
      co_await NextFrame();
      ADD_FAILURE() << "it ends with the program";
    };
    if (isRoutine) diary->Run(quit);
    else Tween::Pause(diary->object, 0.01f)->Then([&heart] { heart.app.Quit(); });
    for (int i = 0; i < 50; ++i) {  // whoever comes after it in the list
      diary->Run(diary->Wait());
      Tween::MoveLocalX(diary->object, 10, 1);
    }
    heart.Frames(5);
    EXPECT_TRUE(heart.app.HasQuit());
    EXPECT_EQ(heart.app.routines->Count(), 0u);
  }
}

TEST_F(RulesOfTheProgram, WhatHoldsTheOthersGoesOnAlone) {
  Heart heart;
  Ref<Object> ad = Object::Create("Ad"), game = Object::Create("Game");
  Ref<Diary> held = game->Add<Diary>();
  held->writesFrames = true;
  heart.app.input->PointerPressed({});
  Ref<Group> window = Object::Create("Window")->Add<Group>();
  bool isClosed = false;
  Tween::FadeTo(window, 0, 0.2f)->InRealTime()->Then([&] { isClosed = true; });
  heart.Frames(1);
  Ref<Group> second = Object::Create("Second window")->Add<Group>();
  Tween::FadeTo(second, 0, 0.2f)->InRealTime();
  Tween::MoveLocalX(game, 10, 1)->InRealTime();
  Tween::MoveLocalX(ad, 10, 1)->InRealTime();
  told.clear();
  double now = Time().now;
  Ref<Object> message = Object::Create("Message");
  message->Add<Canvas>()->layer = Layer::kMessage;
  heart.app.HoldAllBut(ad);
  EXPECT_TRUE(Touches().Pointer().isCancelled) << "what is held goes back";
  heart.Frames(30);
  EXPECT_TRUE(told.empty()) << "no frames, no steps, no pause";
  EXPECT_EQ(Time().now, now);
  EXPECT_EQ(game->LocalPosition().x, 0);
  EXPECT_GT(ad->LocalPosition().x, 3);
  EXPECT_FALSE(heart.app.IsHeld(*message)) << "a message can always be answered";
  EXPECT_EQ(window->alpha, 0) << "it would flash after the ad";
  EXPECT_EQ(second->alpha, 0) << "also one whose fade was to begin with this frame";
  EXPECT_FALSE(isClosed) << "what follows waits";
  ad->DestroyNow();
  heart.Frames(1);
  EXPECT_FALSE(told.empty()) << "with its end the others are free";
  EXPECT_TRUE(isClosed);
}

TEST_F(RulesOfTheProgram, WindowsThatHaltItCountTogether) {
  Heart heart;
  Time().scale = 0.5f;
  Ref<Object> pause = Object::Create("Pause"), help = Object::Create("Help");
  for (const Ref<Object>& window : {pause, help}) window->Add<Halt>();
  auto passes = [&] {
    const double before = Time().now;
    heart.Frames(60);
    return Time().now - before;
  };
  EXPECT_EQ(passes(), 0);
  pause->SetActive(false);  // in any order
  EXPECT_EQ(passes(), 0);
  help->DestroyNow();
  EXPECT_NEAR(passes(), 0.5, 1e-6) << "and then goes on as it was";
}

// A body that moves evenly: how far from an even row of pictures the display shows it.
TEST_F(RulesOfTheProgram, MotionIsEvenOnEveryDisplay) {
  struct Case {
    double hertz;
    int most;  // frames of the rules between two pictures, when nothing is late
    bool isSteady;
  };
  for (const Case& display : {Case{59.94, 1, true},
                              {60, 1, true},
                              {75, 1, false},
                              {120, 1, true},
                              {144, 1, false},
                              {30, 2, true},
                              {10, 6, true}}) {
    SCOPED_TRACE(display.hertz);
    Random chance(7);
    Pace pace;
    const double picture = 1 / display.hertz;
    double shown = 0, seen = 0;  // on the display's clock, on the program's
    int frames = 0, uneven = 0, pictures = 0;
    std::vector<int> row;
    while (shown < 60) {
      const bool isHitch = ++pictures % 500 == 0;
      shown += picture * (isHitch ? 3 : 1);
      const double now = shown + chance.Float(0, 0.25f) * picture;
      const int due = pace.FramesDue(now - seen, 1 / 60.0);
      seen = now;
      frames += due;
      if (shown < 3) continue;  // it learns the beat
      if (!isHitch && due > display.most) ++uneven;
      row.push_back(due);
      const size_t period = size_t(std::max(1.0, std::round(display.hertz / 60)));
      if (display.isSteady && !isHitch && row.size() > period && pictures % 500 > int(period) + 1 &&
          due != row[row.size() - 1 - period])
        ++uneven;
    }
    EXPECT_LE(uneven, 1) << "of " << pictures << " pictures";
    EXPECT_NEAR(frames / shown, 60, 0.5) << "frames a second";
  }
}

}  // namespace
}  // namespace engine
