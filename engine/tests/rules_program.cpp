// The program's life: the order of a frame, pause and close, scenes that load, a part that holds all others.
#include "engine/motion/tween.h"
#include "engine/tests/heart.h"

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
  heart.Frames(59);
  EXPECT_EQ(std::count(told.begin(), told.end(), "step"), 49) << "50 steps a second";
}

TEST_F(RulesOfTheProgram, ClosingPausesQuitsThenDestroysAndKillingTellsNobody) {
  {
    Heart heart;
    Object::Create("Diary")->Add<Diary>();
    heart.Frames(1);
    EXPECT_TRUE(told.empty()) << "nothing is sent at the start";
    heart.app.SetPaused(true);
    heart.app.SetPaused(true);
    heart.app.SetPaused(false);
    heart.app.Quit();
    EXPECT_THAT(told, ElementsAre("pause", "resume", "pause", "quit", "destroy"));
  }
  told.clear();
  Heart heart;
  Object::Create("Diary")->Add<Diary>();
  heart.Frames(1);
  heart.app.Kill();
  EXPECT_TRUE(told.empty());
}

TEST_F(RulesOfTheProgram, WhatHoldsTheOthersGoesOnAlone) {
  Heart heart;
  Ref<Object> ad = Object::Create("Ad"), game = Object::Create("Game");
  Ref<Diary> held = game->Add<Diary>();
  held->writesFrames = true;
  heart.Frames(1);
  Tween::MoveLocalX(game, 10, 1)->InRealTime();
  Tween::MoveLocalX(ad, 10, 1)->InRealTime();
  told.clear();
  double now = Time().now;
  heart.app.HoldAllBut(ad);
  heart.Frames(30);
  EXPECT_TRUE(told.empty()) << "no frames, no steps, no pause";
  EXPECT_EQ(Time().now, now);
  EXPECT_EQ(game->LocalPosition().x, 0);
  EXPECT_GT(ad->LocalPosition().x, 3);
  ad->DestroyNow();
  heart.Frames(1);
  EXPECT_FALSE(told.empty()) << "with its end the others are free";
}

}  // namespace
}  // namespace engine
