// References, life, frames, routines and events: the rules that every game leans on.
#include "engine/motion/tween.h"
#include "engine/tests/heart.h"

namespace engine {
namespace {

using ::testing::Contains;
using ::testing::ElementsAre;
using ::testing::HasSubstr;

// What happened, in order. Tests read it.
std::vector<std::string> happened;

class Witness : public Component {
 public:
  std::string word;
  Ref<Object> friendOf;
  std::vector<Ref<Witness>> others;
  Event<int> onCall;
  int heard = 0;

  void Hear(int value) { heard += value; }
  void OnCreate() override { Say("create"); }
  void OnEnable() override { Say("enable"); }
  void OnStart() override { Say("start"); }
  void OnFrame() override {
    if (saysFrames) Say("frame");
    if (throws) throw std::runtime_error("a broken frame");
  }
  void OnDisable() override { Say("disable"); }
  void OnDestroy() override {
    Say("destroy");
    if (friendOf) happened.push_back(friendOf->Name() + " can be read");
  }
  void Say(const std::string& what) {
    happened.push_back(object->Name() + " " + what);
    if (onSaid) onSaid(what);
  }
  std::function<void(const std::string&)> onSaid;
  bool saysFrames = false, throws = false;
};
REGISTER(Witness, word, friendOf, others, onCall, Hear);

class RulesOfLife : public ::testing::Test {
 protected:
  void SetUp() override { happened.clear(); }
  Heart heart;
};

TEST_F(RulesOfLife, ReferencesToTheDestroyedReadAsNoneEverywhere) {
  Ref<Witness> witness = Object::Create("A")->Add<Witness>();
  std::vector<Ref<Component>> list{witness};
  static PerApp<Ref<Object>> classWide;
  classWide = witness->object;
  Event<> event;
  event.Add(witness, [w = witness.Get()] { w->Say("heard"); });
  witness->object->Destroy();
  EXPECT_TRUE(witness) << "it lives until the end of the frame";
  heart.Frames(1);
  happened.clear();
  event();
  EXPECT_FALSE(witness || list[0] || *classWide || event.HasHandlers());
  EXPECT_EQ(witness, nullptr);
  EXPECT_EQ(witness.Memory()->heard, 0) << "its plain fields can still be read";
  EXPECT_THROW((void)witness->word, NoneError);
  EXPECT_TRUE(happened.empty());
}

TEST_F(RulesOfLife, WhatATweenBringsHasStartedBeforeItIsSeen) {
  Tween::Pause(Object::Create("A"), 0)->Then([] { Object::Create("B")->Add<Witness>()->saysFrames = true; });
  heart.Frames(1);
  EXPECT_THAT(happened, ElementsAre("B create", "B enable", "B start"));
}

TEST_F(RulesOfLife, CallbacksComeInTheirOrder) {
  Ref<Object> object = Object::Create("A");
  object->Add<Witness>()->saysFrames = true;
  EXPECT_THAT(happened, ElementsAre("A create", "A enable")) << "inside the creating call";
  heart.Frames(2);
  object->SetActive(false);
  heart.Frames(1);
  object->SetActive(true);
  heart.Frames(1);
  object->Destroy();
  heart.Frames(1);
  EXPECT_THAT(happened, ElementsAre("A create", "A enable", "A start", "A frame", "A frame", "A disable",
                                    "A enable", "A frame", "A frame", "A disable", "A destroy"));
}

TEST_F(RulesOfLife, InactiveObjectsAreCreatedAtTheirFirstActivation) {
  Ref<Object> parent = Object::Create("P");
  parent->SetActive(false);
  Ref<Object> child = Object::Create("C", parent);
  child->Add<Witness>();
  heart.Frames(1);
  EXPECT_TRUE(happened.empty());
  parent->SetActive(true);
  EXPECT_THAT(happened, ElementsAre("C create", "C enable"));
}

TEST_F(RulesOfLife, AllDestroyCallbacksRunOnceBeforeAnythingIsGone) {
  Ref<Object> a = Object::Create("A"), b = Object::Create("B"), below = Object::Create("C", b);
  a->Add<Witness>()->friendOf = b;
  b->Add<Witness>()->friendOf = a;
  below->Add<Witness>();
  heart.Frames(1);
  happened.clear();
  for (const Ref<Object>& object : {a, b, below}) object->Destroy();
  heart.Frames(1);
  EXPECT_THAT(happened, ElementsAre("A disable", "A destroy", "B can be read", "B disable", "B destroy",
                                    "A can be read", "C disable", "C destroy"));
}

TEST_F(RulesOfLife, CallbacksMayChangeWhatBeginsOrEnds) {
  Ref<Object> a = Object::Create("A"), b = Object::Create("B");
  a->SetActive(false);
  Ref<Witness> brief = a->Add<Witness>(), last = b->Add<Witness>();
  a->Add<Witness>();
  happened.clear();
  brief->onSaid = [&](const std::string& what) {
    if (what == "enable") brief->DestroyNow();
  };
  a->SetActive(true);
  EXPECT_THAT(happened, ElementsAre("A create", "A enable", "A disable", "A destroy", "A create", "A enable"))
      << "the next one is told, too";

  happened.clear();
  last->onSaid = [&](const std::string& what) {
    if (what != "destroy") return;
    EXPECT_TRUE(Stage().Active());
    a->SetActive(false), a->SetActive(true), a->DestroyNow();
    for (const Ref<Object>& parent : {b, Ref<Object>()}) Object::Create("C", parent)->Add<Witness>();
  };
  Stage().Unload();
  EXPECT_THAT(happened,
              ElementsAre("A disable", "A destroy", "B disable", "B destroy", "C create", "C enable",
                          "C create", "C enable", "C disable", "C destroy", "C disable", "C destroy"))
      << "nobody begins again, and what comes last goes, too";
  EXPECT_FALSE(Stage().Active());
}

TEST_F(RulesOfLife, CopiesPointToTheirOwnParts) {
  Ref<Object> outside = Object::Create("Outside"), original = Object::Create("Duck");
  Ref<Witness> head = Object::Create("Head", original)->Add<Witness>();
  Ref<Witness> body = original->Add<Witness>();
  body->others = {head, outside->Add<Witness>()};
  body->word = "quack";
  body->onCall.Bind(head, [](Shared& target, int value) { static_cast<Witness&>(target).Hear(value); });
  body->onCall.Add(head, &Witness::Hear);  // bound by code: not copied

  Ref<Object> copy = original->CopyAt({3, 4});
  Ref<Witness> copied = copy->Get<Witness>(), copiedHead = copy->Child("Head")->Get<Witness>();
  EXPECT_EQ(copy->Name(), "Duck(Clone)");
  EXPECT_EQ(copy->Position(), Vec3(3, 4));
  EXPECT_EQ(copied->word, "quack");
  EXPECT_THAT(copied->others, ElementsAre(copiedHead, outside->Get<Witness>()));
  copied->onCall(5);
  EXPECT_EQ(copiedHead->heard, 5);
  EXPECT_EQ(head->heard, 0);
}

TEST_F(RulesOfLife, AnErrorEndsOnlyItsCallback) {
  Ref<Witness> broken = Object::Create("Broken")->Add<Witness>();
  Ref<Witness> sound = Object::Create("Sound")->Add<Witness>();
  broken->throws = sound->saysFrames = true;
  heart.Frames(1);
  EXPECT_EQ(happened.back(), "Sound frame");
  ASSERT_EQ(heart.lines.size(), 1u);
  EXPECT_THAT(heart.lines[0], AllOf(HasSubstr("/Broken"), HasSubstr("a broken frame")));

  struct Fussy : Component {
    void OnValuesChanged() override { throw std::runtime_error("unheard of"); }
  };
  sound->Add<Fussy>();
  EXPECT_NO_THROW(sound->object->Copy());
  EXPECT_THAT(happened, Contains("Sound(Clone) enable"));
  EXPECT_EQ(heart.lines.size(), 2u);
}

TEST_F(RulesOfLife, OnlyKeptRootsSurviveTheSceneAndAProcessWithoutSceneWorks) {
  Ref<Object> kept = Object::Create("Kept"), child = Object::Create("Child", kept),
              other = Object::Create("Other");
  child->KeepAcrossScenes();
  EXPECT_EQ(child->Parent(), kept) << "a child stays where it is";
  kept->KeepAcrossScenes();
  kept->SetParent(nullptr);  // as it is
  bool isDone = false;
  Stage().Unload([&] { isDone = true; });
  heart.Frames(1);
  EXPECT_TRUE(isDone && kept && child && !other);
  EXPECT_FALSE(Stage().Active());
  Stage().Unload([&] { isDone = false; });
  heart.Frames(1);
  EXPECT_FALSE(isDone) << "also without a scene";
}

TEST_F(RulesOfLife, MovingInTheTreeKeepsThePlaceOrThePlaceValues) {
  Ref<Object> parent = Object::Create("P"), child = Object::Create("C");
  parent->SetLocalPosition({10, 0});
  parent->SetLocalAngle(90);
  parent->SetLocalScale(2);
  child->SetLocalPosition({1, 0});
  child->SetParent(parent, false);
  EXPECT_NEAR(child->Position().y, 2, 1e-5);
  child->SetParent(nullptr);
  EXPECT_NEAR(child->LocalPosition().x, 10, 1e-5);
  EXPECT_NEAR(child->LocalAngle(), 90, 1e-3);
  EXPECT_NEAR(child->LocalScale().x, 2, 1e-5);
}

// --- Routines ---

class Walker : public Component {
 public:
  std::vector<int> steps;
  Routine Walk() {
    steps.push_back(0);
    co_await NextFrame();
    steps.push_back(1);
    co_await Seconds(0.5);
    steps.push_back(2);
    co_await Rest();
    steps.push_back(4);
  }
  Routine Rest() {
    co_await FrameEnd();
    steps.push_back(3);
  }
  Routine Fail() {
    co_await NextFrame();
    throw std::runtime_error("stumbled");
  }
};

TEST_F(RulesOfLife, RoutinesWaitAsTheySay) {
  Ref<Walker> walker = Object::Create("W")->Add<Walker>();
  heart.Frames(1);
  Ref<Task> task = walker->Run(walker->Walk());
  EXPECT_THAT(walker->steps, ElementsAre(0)) << "the first stretch runs inside the call";
  heart.Frames(1);
  EXPECT_EQ(walker->steps.back(), 1);
  heart.Frames(29);
  EXPECT_EQ(walker->steps.back(), 1);
  heart.Frames(1);
  EXPECT_THAT(walker->steps, ElementsAre(0, 1, 2, 3, 4)) << "the frame's end is in the same frame";
  EXPECT_FALSE(task->IsRunning());
}

TEST_F(RulesOfLife, NothingFallsDueInTheFrameThatHaltsTime) {
  struct PauseKey : Component {
    bool isPressed = false;
    void OnFrame() override { Time().halts = isPressed; }
  };
  Ref<PauseKey> key = Object::Create("Key")->Add<PauseKey>();
  Ref<Walker> walker = Object::Create("W")->Add<Walker>();
  walker->Run(walker->Walk());
  heart.Frames(30);
  key->isPressed = true;
  heart.Frames(5);
  EXPECT_EQ(walker->steps.back(), 1);
  key->isPressed = false;
  heart.Frames(1);
  EXPECT_EQ(walker->steps.back(), 4);
}

TEST_F(RulesOfLife, RoutinesEndWithTheirObjectNotWithTheirComponent) {
  struct Case {
    const char* name;
    std::function<void(Walker&)> change;
    bool goesOn;
  };
  const Case cases[] = {
      {"component off", [](Walker& w) { w.SetEnabled(false); }, true},
      {"object off and on", [](Walker& w) { w.object->SetActive(false), w.object->SetActive(true); }, false},
      {"object destroyed", [](Walker& w) { w.object->DestroyNow(); }, false},
      {"stopped", [](Walker& w) { w.StopRoutines(); }, false},
      {"game time halted", [](Walker&) { Time().scale = 0; }, true},
  };
  for (const Case& c : cases) {
    Ref<Walker> walker = Object::Create("W")->Add<Walker>();
    Ref<Task> task = walker->Run(walker->Walk());
    c.change(*walker);
    heart.Frames(2);
    EXPECT_EQ(task->IsRunning(), c.goesOn) << c.name;
    EXPECT_EQ(walker.Memory()->steps.back(), c.goesOn ? 1 : 0) << c.name;
  }
}

TEST_F(RulesOfLife, AFailingRoutineEndsAloneAndIsWaitedFor) {
  Ref<Walker> walker = Object::Create("W")->Add<Walker>();
  bool wentOn = false;
  walker->Run([&, walker]() -> Routine {
    std::vector<Ref<Task>> both;
    both.push_back(walker->Run(walker->Fail()));
    both.push_back(walker->Run(walker->Rest()));
    co_await both;
    wentOn = true;
  });
  heart.Frames(2);
  EXPECT_TRUE(wentOn);
  ASSERT_EQ(heart.lines.size(), 1u);
  EXPECT_THAT(heart.lines[0], HasSubstr("stumbled"));
}

TEST_F(RulesOfLife, AConditionMayEndOrSuspendItsOwnRoutine) {
  struct Case {
    const char* name;
    std::function<void(Walker&, Task&)> act;
    bool goesOnWhenResumed;
  };
  const Case cases[] = {
      {"stopped", [](Walker&, Task& task) { task.Stop(); }, false},
      {"its object destroyed", [](Walker& walker, Task&) { walker.object->DestroyNow(); }, false},
      {"suspended", [](Walker&, Task& task) { task.Suspend(); }, true},
  };
  for (const Case& c : cases) {
    Ref<Walker> walker = Object::Create("W")->Add<Walker>();
    Ref<Task> task;
    bool wentOn = false;
    task = walker->Run([&, walker]() -> Routine {
      const auto isTrue = [&, walker] {
        if (task->IsRunning()) c.act(*walker.Memory(), *task);
        return true;
      };
      co_await Until(isTrue);
      wentOn = true;
    });
    heart.Frames(3);
    EXPECT_FALSE(wentOn) << c.name;
    task->Resume();
    EXPECT_EQ(task->IsRunning(), c.goesOnWhenResumed) << c.name;
    task->Stop();
  }
}

TEST_F(RulesOfLife, ASuspendedRoutineGoesOnWhereItStood) {
  Ref<Walker> walker = Object::Create("W")->Add<Walker>();
  Ref<Task> task = walker->Run(walker->Walk());
  task->Suspend();
  heart.Frames(5);
  EXPECT_THAT(walker->steps, ElementsAre(0));
  task->Resume();
  heart.Frames(2);
  EXPECT_THAT(walker->steps, ElementsAre(0, 1));
  task->Suspend();
  heart.Frames(1);
  walker->object->SetActive(false);
  task->Resume();
  EXPECT_FALSE(task->IsRunning()) << "it has ended with its object's activity";

  walker->object->SetActive(true);
  task = walker->Run([&]() -> Routine {
    co_await NextFrame();
    task->Stop();
    task->Resume();
    co_await NextFrame();
    ADD_FAILURE() << "once stopped, it stays so";
  });
  heart.Frames(3);
}

// --- Events ---

TEST_F(RulesOfLife, EventsAreRaisedOnASnapshot) {
  Ref<Witness> a = Object::Create("A")->Add<Witness>(), b = Object::Create("B")->Add<Witness>();
  Event<int> event;
  event(1);  // nobody: nothing
  event.Add(a, [&](int) { event.Remove(b, &Witness::Hear); });
  event.Add(a, [&](int) { throw std::runtime_error("deaf"); });
  event.Add(b, &Witness::Hear);
  event(2);
  EXPECT_EQ(b->heard, 2) << "removed during the raise: still called in it";
  event(2);
  EXPECT_EQ(b->heard, 2);
  event.Remove(b, &Witness::Hear);  // absent: nothing
  EXPECT_THAT(heart.lines, ElementsAre(HasSubstr("Witness: deaf"), HasSubstr("Witness: deaf")));

  auto last = std::make_unique<Event<>>();
  last->Bind(a, [&](Shared&) { last.reset(); });
  last->Add(b, [&] { ++b->heard; });
  (*last)();
  EXPECT_EQ(b->heard, 3) << "what holds the event may end with it";
}

// --- Names ---

TEST_F(RulesOfLife, MessagesAndMethodsByNameTakeWhatFits) {
  Ref<Witness> witness = Object::Create("A")->Add<Witness>();
  witness->object->Send("Hear", 2.6);
  EXPECT_EQ(witness->heard, 3) << "a fraction reaches a whole number rounded";
  EXPECT_TRUE(heart.lines.empty());
  witness->object->Send("Sing");
  EXPECT_EQ(heart.lines.size(), 1u);
}

TEST_F(RulesOfLife, TwoAppsShareNothing) {
  static PerApp<int> best{3};
  best = 5;
  Ref<Object> object = Object::Create("A");
  {
    Heart other;
    EXPECT_EQ(*best, 3);
    EXPECT_FALSE(Stage().FindObject("A"));
  }
  EXPECT_EQ(*best, 5);
  EXPECT_EQ(Stage().FindObject("A"), object);
}

}  // namespace
}  // namespace engine
