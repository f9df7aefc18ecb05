#include "engine/tests/heart.h"
#include "framework/coroutines.h"
#include "framework/singleton_mono.h"

namespace framework {
namespace {

using testing::Contains;
using testing::ElementsAre;

template <SingletonRules rules>
struct Manager : SingletonMono<Manager<rules>, rules> {
  void AwakeSingleton() override { ++*awakened; }
  static inline const PerApp<int> awakened{0};
};
using Usual = Manager<SingletonRules{}>;
using Logging = Manager<SingletonRules{false, false, false, true}>;

template <class T>
class Singletons : public testing::Test {
 protected:
  Heart heart;
};
using Kinds = testing::Types<Usual, Logging>;
TYPED_TEST_SUITE(Singletons, Kinds);

TYPED_TEST(Singletons, IsMadeOnDemandOnceAndOutlivesScenes) {
  Ref<TypeParam> made = TypeParam::instance;
  ASSERT_TRUE(made);
  EXPECT_TRUE(made->object->IsKept());
  EXPECT_EQ(TypeParam::instance.operator->(), made);
  EXPECT_EQ(*TypeParam::awakened, 1);
}

TYPED_TEST(Singletons, ASecondOneEndsWithTheFrameAndTheFirstStays) {
  Ref<TypeParam> first = Object::Create("first")->Add<TypeParam>();
  Ref<Object> second = Object::Create("second");
  second->Add<TypeParam>();
  this->heart.Frames(2);
  EXPECT_FALSE(second);
  EXPECT_EQ(TypeParam::instance.operator->(), first);
  EXPECT_EQ(*TypeParam::awakened, 1);
}

TYPED_TEST(Singletons, StaysAwayInTheFrameOfItsEnd) {
  Ref<TypeParam> first = TypeParam::instance;
  first->object->DestroyNow();
  EXPECT_FALSE(TypeParam::instance);
  EXPECT_FALSE(TypeParam::instance);
  this->heart.Frames(1);
  EXPECT_TRUE(TypeParam::instance);
}

TEST(SingletonRules, AnInactiveOneIsCopiedOnlyWhereTheRulesSaySo) {
  Heart heart;
  for (bool copies : {true, false}) {
    Ref<Object> sleeping = Object::Create("Sleeping");
    sleeping->SetActive(false);
    if (copies) sleeping->Add<Usual>();
    else sleeping->Add<Logging>();
    Ref<Object> found = copies ? Usual::instance->object : Logging::instance->object;
    EXPECT_EQ(found->Name() == "Sleeping(Clone)", copies);
  }
}

TEST(SingletonRules, NamesFollowTheClassAndHubManagersStandBelowItsRoot) {
  Heart heart;
  struct ShopManager : HubSingleton<ShopManager> {};
  hub->root = Object::Create("root");
  EXPECT_EQ(HelperMono::instance->object->Path(), "/HelperMono");
  EXPECT_EQ(ShopManager::instance->object->Parent(), hub->root);
}

TEST(DelayedActions, ComeDueOnceAndNeverInsideTheCall) {
  Heart heart;
  std::vector<std::string> done;
  Coroutines::ActionDelayed([&] { done.push_back("next frame"); });
  Coroutines::ActionDelayed([&] { done.push_back("later"); }, 0.5f);
  EXPECT_THAT(done, ElementsAre());
  heart.Frames(1);
  EXPECT_THAT(done, ElementsAre("next frame"));
  heart.app.clock.scale = 0;
  Coroutines::ActionDelayed([&] { done.push_back("while time stands still"); });
  heart.Frames(60);
  EXPECT_THAT(done, ElementsAre("next frame", "while time stands still"));
  heart.app.clock.scale = 1;
  heart.Frames(60);
  EXPECT_THAT(done, ElementsAre("next frame", "while time stands still", "later"));
}

TEST(DelayedActions, GoWithTheirRunnerAndANewOneStandsByAtOnce) {
  Heart heart;
  int lost = 0, kept = 0;
  Coroutines::ActionDelayed([&] { ++lost; });
  Coroutines::Helper()->DestroyNow();
  Coroutines::ActionDelayed([&] { ++kept; });
  EXPECT_EQ(Coroutines::Helper()->Name(), "MonoHelper");
  heart.Frames(3);
  EXPECT_EQ(lost, 0);
  EXPECT_EQ(kept, 1);
}

TEST(DelayedActions, AHaltedRoutineGoesOnWhereItStood) {
  Heart heart;
  int steps = 0;
  CoroutineExtended counting([&]() -> Routine {
    for (; steps < 5; ++steps) co_await NextFrame();
  });
  counting.Stop();
  EXPECT_THAT(heart.lines, Contains("Coroutine is not running! Can't stop!"));
  counting.Start();
  counting.Start();
  EXPECT_THAT(heart.lines, Contains("Coroutine is running now! Can't start!"));
  heart.Frames(2);
  counting.Stop();
  int halted = steps;
  heart.Frames(3);
  EXPECT_EQ(steps, halted);
  counting.Start();
  heart.Frames(10);
  EXPECT_EQ(steps, 5);
  EXPECT_FALSE(counting.isRunning());
  counting.Start();  // nothing is left
  EXPECT_FALSE(counting.isRunning());
}

}  // namespace
}  // namespace framework
