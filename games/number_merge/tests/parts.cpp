// What pages and pieces are made of: timers, animations, the page manager, widgets, daily rewards.
#include <cmath>

#include "engine/device/wall_clock.h"
#include "engine/draw/screen.h"
#include "engine/ui/canvas.h"
#include "games/number_merge/decorations.h"
#include "games/number_merge/photo.h"
#include "games/number_merge/screens/daily_reward.h"
#include "games/number_merge/screens/messages.h"
#include "games/number_merge/screens/settings.h"
#include "games/number_merge/screens/tutorial.h"
#include "games/number_merge/spare/roles.h"
#include "games/number_merge/tests/player.h"
#include "games/number_merge/timers.h"

namespace mergeblock {
namespace {

using NumberMergeParts = Player;

TEST_F(NumberMergeParts, PoolsGrowAndEmpty) {
  const Ref<Object> home = Object::Create("Home"), board = Object::Create("Board");
  home->SetActive(false);
  BaseObjectPool pool(ResourcesLoader::instance->Load<Object>("Prefabs/MergeItem"), home, 2, 5);
  std::vector<Ref<Object>> taken;
  for (int i = 0; i < 3; ++i) taken.push_back(pool.CreateObject(board));
  EXPECT_EQ(pool.Count(), 4u);
  pool.DestroyObject(taken[0]);
  pool.ClearPool();
  play.Frames(1);
  EXPECT_EQ(pool.Count(), 0u);
  EXPECT_EQ(home->ChildCount(), 0);
  EXPECT_TRUE(taken[1]) << "in use";
  EXPECT_TRUE(pool.CreateObject(board));
}

TEST_F(NumberMergeParts, TimersBelongToTheirTarget) {
  const Ref<Object> card = Object::Create("Card"), lost = Object::Create("Lost");
  std::string told;
  auto tell = [&](const char* what) { return [&told, what] { told += what; }; };
  TimeReckonManager& timers = *TimeReckonManager::Instance();
  const size_t before = timers.reckonDic.size();
  for (const char* name : {"Timer For Card", "Timer For Card0", "Timer For Card1"}) {
    const Ref<TimeReckon> timer = timers.CreateTimeReckon(card);
    EXPECT_EQ(timer->ReckonName, name);
    timer->StartTimerForSecond(0.1f, tell("a"));
  }
  timers.CreateTimeReckon("Once", card)->StartTimerForSecond(0.05f, tell("b"));
  timers.CreateTimeReckon("Once", card)->StartTimerForSecond(0.2f, tell("c"));
  Delay(lost, 0.1f, tell("d"));
  lost->Destroy();
  Delay(card, 0, tell("e"));
  const Ref<TimeReckon> both = timers.CreateTimeReckon(card);
  both->StartTimerForSecond(0.1f, tell("f"));
  both->StartTimerForSecond(0.3f, tell("g"));
  card->SetActive(false);
  play.Frames(1);
  EXPECT_EQ(told, "e");
  play.Run(0.5s);
  EXPECT_EQ(told, "eaaacfg");
  EXPECT_LE(timers.reckonDic.size(), before) << "they go when they have called";
}

TEST_F(NumberMergeParts, AnimationsEndWhenTheySay) {
  const Ref<Object> thing = Element("Thing");
  const Ref<Group> group = thing->Add<Group>();
  const Ref<Image> image = thing->Add<Image>();
  const Ref<UIAnimator> animator = thing->Add<UIAnimator>();
  UIAnimatorInfo fade{.aniType = AniType::kFade, .AniTime = 0.3f, .StartFade = 0.2f, .EndFade = 1};
  UIAnimatorInfo nothing{.targetType = AniTargetType::kOther, .aniType = AniType::kMove};
  animator->DataList = {{"Fade", 0.1f, {fade}}, {"Fade", 9, {}}, {"Empty", 5, {}}, {"Zero", 0, {nothing}}};
  struct Case {
    const char* name;
    int frames;  // until it is over
  };
  for (const Case& c : {Case{"Unknown", 0}, {"Empty", 0}, {"Zero", 1}, {"Fade", 6}}) {
    bool isOver = false;
    thing->SetActive(c.frames == 0);
    animator->RunAnimation(c.name, [&] { isOver = true; });
    for (int frame = 0; frame < c.frames; ++frame) {
      EXPECT_FALSE(isOver) << c.name << ", frame " << frame;
      play.Frames(1);
    }
    EXPECT_TRUE(isOver) << c.name;
    EXPECT_TRUE(thing->IsActive()) << c.name << ": a step switches its player on";
  }
  EXPECT_LT(group->alpha, 0.9f) << "its steps go on";
  EXPECT_EQ(image->color.a, 1) << "the group fades, not the picture";
  EXPECT_EQ(animator->Played("Empty").seconds, 0) << "for a routine, too";
  bool isStopped = false;
  animator->RunAnimation({{.aniType = AniType::kMove, .EndPosition = {7, 0}}}, 0.05f,
                         [&] { isStopped = true; });
  play.Run(0.1s);
  EXPECT_TRUE(isStopped) << "one that is in no list";
  EXPECT_EQ(thing->LocalPosition().x, 7);

  const Ref<Object> lost = Element("Lost");
  animator->RunAnimation(UIAnimatorInfo{
      .targetType = AniTargetType::kOther, .Target = lost, .aniType = AniType::kMove, .delayTime = 0.1f});
  lost->Destroy();
  play.Run(0.2s);

  bool isOver = false;
  animator->RunAnimation("Fade", [&] { isOver = true; });
  thing->SetActive(false);
  play.Run(0.5s);
  EXPECT_FALSE(isOver) << "what was waited for is dropped with the object";
}

TEST_F(NumberMergeParts, PagesComeBackWhenTheOneAboveCloses) {
  play.Run(0.4s);
  auto isSeen = [&](const char* page) { return play.IsVisible(Join(page, "(Clone)")); };
  Pages().ClosePage();
  EXPECT_TRUE(isSeen("UIGameStart")) << "the last page stays";

  Pages().ShowPage<UIGameSetting>();
  play.Run(0.4s);
  EXPECT_FALSE(isSeen("UIGameStart"));
  Pages().ClosePage();
  play.Run(0.4s);
  EXPECT_TRUE(isSeen("UIGameStart"));
  EXPECT_FALSE(isSeen("UIGameSetting"));

  Pages().ShowPage<UIGameSetting>();
  Pages().GetPage<UIGameSetting>()->Hide();
  play.Run(0.4s);
  Pages().ClosePage();
  EXPECT_TRUE(isSeen("UIGameStart")) << "also when the one above has hidden itself";

  Pages().ShowPage<UIGameTips>("one");
  Pages().ClosePage<UIGameTips>();
  Pages().ShowPage<UIGameTips>("two");
  play.Run(0.5s);
  EXPECT_TRUE(isSeen("UIGameTips")) << "shown again while it went";
  EXPECT_EQ(play.TextOf("Text_Tips"), "two");
  Pages().ShowPage<UIGameTips>(3);
  EXPECT_EQ(play.TextOf("Text_Tips"), "3");
  play.Key(engine::Key::kEscape);
  play.Run(0.4s);
  EXPECT_FALSE(isSeen("UIGameTips"));

  play.ExpectError("UIGameMask havnt show yet!");
  Pages().ClosePage<UIGameMask>();

  Pages().ShowPage<UIGameSetting>();
  Pages().GetPage<UIGameSetting>()->Destroy();
  play.Frames(1);
  EXPECT_FALSE(isSeen("UIGameSetting"));
  Pages().ShowPage<UIGameSetting>();
  play.Frames(1);
  EXPECT_TRUE(isSeen("UIGameSetting")) << "made anew";
  Pages().ClearAllPanel();
  EXPECT_FALSE(Pages().GetPage<UIGameSetting>());
  const Ref<UIGameLoading> own = New<UIGameLoading>();
  for (const Ref<UIGameLoading>& page : {own, New<UIGameLoading>()}) {
    Pages().ShowPage(page, {});
    EXPECT_EQ(Pages().GetPage<UIGameLoading>(), own);
  }
}

TEST_F(NumberMergeParts, ThingsOfTheWorldLieBelowPages) {
  play.Run(0.4s);
  engine::Screen& screen = *play.app().screen;
  const std::string before = screen.Capture().ToPng();
  Object::Create("Thing")->Add<engine::SpriteView>()->sprite = NumberPicture(3);
  EXPECT_TRUE(screen.Capture().ToPng() == before);
}

TEST_F(NumberMergeParts, ARewardForEveryDay) {
  play.Run(0.4s);
  struct Case {
    const char* what;
    double hours;  // since the last claim; negative: none yet
    int gap, continuous;
  };
  const double now = play.app().wallClock->LocalNow();
  for (const Case& c :
       {Case{"never", -1, 1, 1}, {"today", 23, 0, 0}, {"yesterday", 30, 4, 4}, {"before", 50, 4, 1}}) {
    if (c.hours >= 0) Saved().SaveSignInData({DateText(now - c.hours * 3600), 3});
    for (auto [rule, day] : {std::pair{&GameStateStart::DetectionSignIn_Gap, c.gap},
                             {&GameStateStart::DetectionSignIn_Continuous, c.continuous}}) {
      rule();
      const Ref<UIGameDailyReward> page = Pages().GetPage<UIGameDailyReward>();
      const bool isShown = page && page->isActive();
      EXPECT_EQ(isShown ? page->data.number : 0, day) << c.what;
      if (isShown) Pages().ClosePage(page);
      play.Run(0.4s);
    }
  }
  Saved().SaveSignInData({DateText(now + 1e7), 3});
  GameStateStart::DetectionSignIn_Gap();
  EXPECT_EQ(ParseDate(Saved().GetSignInData().SignInTime), std::floor(play.app().wallClock->LocalNow()))
      << "the clock was wrong once: the day begins anew";

  Pages().ShowPage<UIGameDailyReward>(14);
  play.Run(0.4s);
  for (int press = 0; press < 2; ++press) play.Tap("UIGameDailyReward(Clone)/Button");
  EXPECT_EQ(player->GameToken, 50) << "the seventh day, once";
  EXPECT_EQ(Saved().GetSignInData().SignInCount, 14);
}

// It is asked for after the first round, and at each mark that a round passes; nobody sees it yet.
TEST_F(NumberMergeParts, ARatingIsAskedForAtMarks) {
  StartWith(RoundOf({"13131", "31313", "13131", "31313", "13131"}));
  player->MaxGameScore = 200000;
  struct Case {
    int mark, score, next;
  };
  for (const Case& c :
       {Case{0, 70, 200000}, {50000, 120000, 100000}, {60000, 55000, 60000}, {50000, 60001, 60000}}) {
    Saved().SaveData("FirstStar", c.mark);
    Game().curScore = c.score;
    GameStateManager::Instance()->EnterNextState(GameStateEnum::kOver);
    play.Run(0.5s);
    EXPECT_EQ(Saved().GetIntData("FirstStar"), c.next) << c.mark << ", " << c.score;
    EXPECT_FALSE(play.IsVisible("UIGameEvaluate(Clone)"));
  }
}

TEST_F(NumberMergeParts, APictureOfTheScreenStaysInside) {
  for (engine::Vec2 size : {engine::Vec2{540, 960}, {1200, 700}}) {
    play.Resize(size);
    play.Frames(2);
    engine::Picture taken;
    const Ref<Object> frame = Element("Frame");
    frame->SetLocalPosition({0, 2000});
    TakePhoto::Instance()->Shoot(frame, Pages().uiCamera,
                                 [&](const engine::Picture& picture) { taken = picture; });
    play.Frames(1);
    EXPECT_EQ(taken.width, int(std::min(size.x, size.y)));
    EXPECT_EQ(taken.height, taken.width);
  }
}

TEST_F(NumberMergeParts, PagesThatNothingOpensWork) {
  play.Run(0.4s);
  Pages().ShowPage<UIGamePlayer>();
  play.Run(0.4s);
  play.Shot("number_merge/player");
  const Ref<UIPageView> roles = play.Get<UIPageView>();
  std::vector<int> pages;
  roles->OnPageChanged.Add([&](int page) { pages.push_back(page); });
  const engine::Vec2 middle = play.ScreenPlace("RoleScroll");
  const auto swipe = [&](float way) { play.DragAt(middle, middle - engine::Vec2{way, 0}, 1s); };
  play.DragAt(middle, middle - engine::Vec2{120, 0});
  for (int page : {0, 0, 7}) roles->pageTo(page);
  swipe(80);
  roles->sensitivity = 4;
  swipe(80);
  EXPECT_EQ(pages, (std::vector{1, 0, 0, 0, 1}));
  play.Tap("Button_GiveMoney");
  play.Run(3s);
  EXPECT_EQ(player->GameToken, 41);
  EXPECT_TRUE(play.TextOf("Text_Time").starts_with("07:59:")) << play.TextOf("Text_Time");
  EXPECT_FALSE(play.IsVisible("Button_GiveMoney"));

  Pages().ShowPage<UIGameTeach>();
  play.Run(0.4s);
  play.DragAt(play.ScreenPlace("UIGameTeach(Clone)/Card"), play.ScreenPlace("UIGameTeach(Clone)/Row"));
  play.Run(0.3s);
  play.Shot("number_merge/teach");
  play.Run(2s);
  EXPECT_FALSE(play.IsVisible("UIGameTeach(Clone)"));
  EXPECT_TRUE(play.IsVisible("UIGameRun(Clone)"));
}

}  // namespace
}  // namespace mergeblock
