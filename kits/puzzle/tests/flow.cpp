// Scenes, time, money and pages.
#include <gmock/gmock.h>

#include "engine/device/desktop.h"
#include "engine/device/http.h"
#include "engine/device/wall_clock.h"
#include "engine/play.h"
#include "hub_services/ads/scripted_ads.h"
#include "kits/puzzle/puzzle.h"

namespace puzzle {
namespace {

using kivora::ScriptedAds;
using testing::ElementsAre;

// --- Scenes ---

TEST(Scenes, FollowEachOtherBehindTheFader) {
  Play play("puzzle");
  Ref<GameMaster> master = GameMaster::instance;
  std::vector<std::string> entered;
  JobWorker::instance->onEnterScene.Add([&](const std::string& name) { entered.push_back(name); });
  play.Tap("Screen/Play");
  play.Run(0.3s);
  EXPECT_EQ(Stage().Active()->Name(), "Home");
  EXPECT_FALSE(play.CanTap("Screen/Play")) << "the fader keeps touches away";
  play.Run(0.2s);
  EXPECT_EQ(Stage().Active()->Name(), "Levels");
  EXPECT_TRUE(play.CanTap("Pages")) << "it still fades in";
  EXPECT_EQ(play.Get<BaseController>()->numofEnterScene, 1);
  ++Time().halts;
  play.Run(0.5s);
  EXPECT_FALSE(ScreenFader::instance->image->IsEnabled()) << "also over a window that halts the game";
  --Time().halts;

  CUtils::LoadLevel(0);
  play.Frames(2);
  CUtils::ReloadScene();
  play.Frames(2);
  EXPECT_EQ(play.Get<BaseController>()->numofEnterScene, 3);
  EXPECT_EQ(CUtils::GetPreviousScene(), 1);
  EXPECT_THAT(entered, ElementsAre("Levels", "Home", "Home"));
  EXPECT_EQ(Ref<GameMaster>(GameMaster::instance), master);
  EXPECT_EQ(App::Current().audio->PlayedCount("sounds/calm"), 1) << "the same track plays on";
}

TEST(Scenes, ATapOnOneThatIsStillFadingInMakesNoFlash) {
  Play play("puzzle");
  CUtils::LoadScene("Levels", true);
  play.Run(0.45s);
  const float before = ScreenFader::instance->image->color.a;
  ASSERT_GT(before, 0.5f);
  CUtils::LoadScene("Home", true);
  play.Frames(2);
  EXPECT_GE(ScreenFader::instance->image->color.a, before);
}

TEST(Scenes, AnUnknownOneLeavesTheScreenBright) {
  Play play("puzzle");
  play.ExpectError("Nowhere");
  CUtils::LoadScene("Nowhere", true);
  play.Run(1s);
  EXPECT_EQ(Stage().Active()->Name(), "Home");
  EXPECT_TRUE(play.CanTap("Screen/Play"));
  for (int number : {-1, 9}) {
    EXPECT_EQ(SceneMapper::NameOf(number), "");
    play.ExpectError("there is no scene number");
    CUtils::LoadScene(number, true);
  }
}

TEST(Scenes, TheBackToThePlayerIsAnAdAMinuteAtMost) {
  Play play("puzzle", {}, {.beforeScene = ScriptedAds::Start});
  auto shown = [&] { return play.Get<ScriptedAds>()->Count("show interstitial"); };
  auto comeBack = [&] {
    play.Pause();
    play.Resume();
    play.Run(1s);
  };
  play.Run(60s);  // the hub's own rules
  comeBack();
  EXPECT_EQ(shown(), 1);
  play.Run(40s);
  comeBack();
  EXPECT_EQ(shown(), 1);
  play.Run(60s);
  comeBack();
  EXPECT_EQ(shown(), 2);

  play.Run(40s);
  Ref<Dialog> dialog = DialogController::instance->GetDialog<PauseDialog>();
  dialog->enableAd = true;
  DialogController::instance->ShowDialog(dialog);
  play.Run(0.5s);
  EXPECT_EQ(shown(), 3) << "for the ad of a dialog only the hub's own rules count";
}

// --- Time ---

TEST(Toasts, ShowOneAfterTheOtherUnlessOutOfDate) {
  Play play("puzzle");
  Ref<Toast> toast = Toast::instance;
  EXPECT_FALSE(play.IsVisible("Toast/Background"));
  for (const char* text : {"Collect 80 stars to unlock Advanced", "second"}) toast->ShowMessage(text, 1);
  play.Run(0.5s);
  play.Shot("puzzle-toast");
  EXPECT_EQ(play.TextOf("Toast/Background/Message"), "Collect 80 stars to unlock Advanced");
  play.Run(1.3s);
  EXPECT_EQ(play.TextOf("Toast/Background/Message"), "second");
  toast->ShowMessage("late", 1);
  play.Run(1.8s);
  EXPECT_EQ(play.TextOf("Toast/Background/Message"), "late");

  toast->ShowMessage("long", 3);
  toast->ShowMessage("waits too long", 1);
  play.Run(8s);
  EXPECT_EQ(play.TextOf("Toast/Background/Message"), "long");
  EXPECT_FALSE(play.IsVisible("Toast/Background"));
}

TEST(Clocks, CountDown) {
  Play play("puzzle", "Levels");
  Ref<TimerText> timer = play.Get<TimerText>();
  int ends = 0;
  timer->onCountDownComplete.Add([&] { ++ends; });
  std::vector<std::string> seen;
  timer->SetTime(3);
  timer->Run();
  for (int i = 0; i < 4; ++i) {
    seen.push_back(play.TextOf("Clock"));
    EXPECT_EQ(ends, 0);
    play.Run(1.01s);
  }
  EXPECT_THAT(seen, ElementsAre("00:03", "00:02", "00:01", "00:00"));
  EXPECT_EQ(ends, 1);
  timer->SetTime(-5);
  timer->Run();
  EXPECT_EQ(ends, 2) << "nothing to count";
  EXPECT_EQ(ClockDigits(3725, false, true), "02:05");
  EXPECT_EQ(ClockDigits(90000 + 3725, true, true), "02:02:05") << "hours begin anew each day";

  Ref<ClockText> clock = play.Find("Page")->Add<ClockText>();
  clock->action = "gift", clock->duration = 100, clock->contentWhenComplete = "Take it";
  CUtils::SetActionTime("gift", CUtils::GetCurrentTime() - 97.5);
  clock->ShowClockText();
  EXPECT_EQ(play.TextOf("Page"), "00:00:03");
  play.Run(3.1s);
  EXPECT_EQ(play.TextOf("Page"), "Take it");
}

TEST(Clocks, ActionsRestForWholeSeconds) {
  Play play("puzzle");
  SettableClock& clock = play.wallClock();
  EXPECT_TRUE(CUtils::IsActionAvailable("x", 60));
  EXPECT_TRUE(CUtils::IsActionAvailable("x", 60));
  EXPECT_FALSE(CUtils::IsActionAvailable("x", 60, false)) << "its rest begins now";
  clock.Advance(59.9);
  EXPECT_FALSE(CUtils::IsActionAvailable("x", 60));
  clock.Advance(0.2);
  EXPECT_TRUE(CUtils::IsActionAvailable("x", 60));
  clock.Advance(-1000);
  EXPECT_FALSE(CUtils::IsActionAvailable("x", 60));
}

// --- Music ---

TEST(Players, TheTrackAskedForLastPlays) {
  Play play("puzzle");
  Audio& audio = *App::Current().audio;
  Ref<Music> music = Music::instance;
  play.Run(1s);
  music->Play(2);
  play.Run(0.2s);
  music->Play(1);  // back before the switch was done
  play.Run(2s);
  EXPECT_EQ(audio.PlayedCount("sounds/bright"), 0);
  music->Play(2);
  play.Run(2s);
  EXPECT_EQ(audio.PlayedCount("sounds/bright"), 1);

  music->SetEnabled(false);
  music->Play(1);
  play.Run(2s);
  const int before = audio.PlayedCount("sounds/calm");
  music->SetEnabled(true);
  play.Run(2s);
  EXPECT_EQ(audio.PlayedCount("sounds/calm"), before + 1);
}

TEST(Players, ChangeTracksAfterARest) {
  Play play("puzzle");
  Ref<Music> music = Music::instance;
  for (int expected : {2, 2}) {
    music->ChangeMusic(30);
    EXPECT_EQ(music->currentType, expected);
  }
  play.Run(31s);
  music->ChangeMusic(30);
  EXPECT_EQ(music->currentType, 1);
}

// --- Money and levels ---

TEST(Progress, TheBalanceStaysSound) {
  Play play("puzzle");
  using Money = CurrencyController;
  EXPECT_EQ(play.TextOf("Balance/Label"), "10");
  EXPECT_FALSE(Money::DebitBalance(11));
  EXPECT_TRUE(Money::DebitBalance(10));
  EXPECT_EQ(play.TextOf("Balance/Label"), "0");
  play.ExpectError("expected an amount");
  Money::CreditBalance(-5);
  play.ExpectError("expected an amount");
  EXPECT_FALSE(Money::DebitBalance(-5));
  EXPECT_EQ(Money::GetBalance(), 0);
  Money::CreditBalance(30);
  Money::CreditBalance(std::numeric_limits<int>::max());
  EXPECT_EQ(Money::GetBalance(), std::numeric_limits<int>::max());
  EXPECT_EQ(CUtils::GetLeaderboardScore(), std::numeric_limits<int>::max());
  EXPECT_EQ(framework::PlayerPrefsOf<"puzzletest">::GetInt("coins"), Money::GetBalance());

  LevelController::SetNumStarInWorld(2, 7, 3);
  LevelController::SetNumStarInWorld(2, 7, 1);
  LevelController::SetBestMove(7, 12);
  LevelController::SetBestMove(7, 20);
  EXPECT_EQ(LevelController::GetNumStarInWorld(2, 7), 3);
  EXPECT_EQ(LevelController::GetBestMove(7, 99), 12);
}

// --- Pages ---

TEST(Pages, ComeToRest) {
  Play play("puzzle", "Levels");
  Ref<SnapScrollRect> pages = play.Get<SnapScrollRect>();
  Ref<ScrollView> scroll = play.Get<ScrollView>();
  pages->SetPage(99);
  EXPECT_EQ(play.TextOf("Page"), "Page 5");
  EXPECT_NEAR(scroll->Normalized().x, 1, 1e-3);

  pages->SetPage(2);
  const Vec2 middle = play.ScreenPlace("Screen/Pages");
  auto drag = [&](float distance, auto seconds) {
    play.DragAt(middle, middle + Vec2{distance, 0}, seconds);
    play.Run(1.5s);
    EXPECT_NEAR(scroll->Normalized().x, pages->Page() / 4.0f, 1e-3);
    return pages->Page();
  };
  EXPECT_EQ(drag(-150, 1s), 2) << "not half of the way";
  EXPECT_EQ(drag(-400, 1s), 3);
  EXPECT_EQ(drag(150, 0.1s), 2) << "a flick turns the page";
  EXPECT_EQ(drag(-150, 0.1s), 3);
  EXPECT_EQ(drag(200, 0.2s), 2) << "fingers are not always that quick";
  EXPECT_EQ(drag(-500, 0.2s), 3) << "nor does a long one skip a page";
  pages->hasFastSwipe = false;
  EXPECT_EQ(drag(-150, 0.1s), 3);
  for (auto [notches, page] : {std::pair(1.0f, 2), {-0.5f, 2}, {-0.5f, 3}}) {
    play.Wheel(notches, "Screen/Pages");
    play.Run(1s);
    EXPECT_NEAR(scroll->Normalized().x, page / 4.0f, 1e-3) << "a whole notch turns a page";
  }
  for (int notch = 0; notch < 12; ++notch) play.Wheel(1, "Screen/Pages");
  play.Run(1s);
  EXPECT_EQ(pages->Page(), 2) << "and so does a sweep on a touchpad";

  int taps = 0;
  pages->content->Add<Image>();
  pages->content->Add<Button>()->onClick.Add([&] { ++taps; });
  pages->MoveToPage(0);
  play.Frames(3);
  play.TapAt(middle);
  EXPECT_EQ(taps, 0) << "a tap on moving pages means none of them";
  play.Run(1s);
  EXPECT_NEAR(scroll->Normalized().x, 0, 1e-3);
  play.TapAt(middle);
  EXPECT_EQ(taps, 1);
}

TEST(Pages, TurnTheWayTheyAreFlickedAlsoOneAboveTheOther) {
  Play play("puzzle", "Levels");
  Ref<SnapScrollRect> pages = play.Get<SnapScrollRect>();
  pages->horizontal = false;
  pages->vertical = true;
  pages->content->SetSize({1080, 4500});
  const Vec2 middle = play.ScreenPlace("Screen/Pages");
  for (const float way : {1.0f, -1.0f}) {  // 0 is at the bottom
    pages->SetPage(2);
    play.DragAt(middle, middle + Vec2{0, 150 * way}, 0.1s);
    play.Run(1s);
    EXPECT_EQ(pages->Page(), way > 0 ? 1 : 3);
    pages->SetPage(2);
    play.Wheel(way, "Screen/Pages");
    EXPECT_EQ(pages->Page(), way > 0 ? 3 : 1);
  }
}

// --- Helpers ---

TEST(Helpers, KeepOnlyPictures) {
  Play play("puzzle");
  for (const char* address :
       {"https://x.example/preferences", "https://x.example/a/..", "https://x.example/.png",
        "https://x.example/a%2Fb.png", "https://x.example/save.json", "https://x.example/"})
    EXPECT_EQ(CUtils::GetLocalPath(address), "") << address;

  auto network = std::dynamic_pointer_cast<FakeNetwork>(App::Current().network);
  const std::string good = "https://x.example/tile.png?size=2", bad = "https://x.example/bad.png";
  network->answers[good] = {Picture{1, 1, {255, 0, 0, 255}}.ToPng()};
  network->answers[bad] = {"<html>"};
  Ref<BaseController> host = play.Get<BaseController>();
  std::vector<bool> kept;
  for (const std::string& address : {good, bad})
    host->Run(CUtils::CachePicture(address, [&](bool isKept) { kept.push_back(isKept); }));
  play.Frames(5);
  EXPECT_THAT(kept, ElementsAre(true, false));
  EXPECT_FALSE(CUtils::IsCacheExists(bad));

  network->answers.clear();  // offline: the one that was kept
  Ref<Sprite> picture;
  host->Run(CUtils::LoadPicture(
      good, [&](const Ref<Sprite>& sprite) { picture = sprite; }, false));
  play.Frames(5);
  EXPECT_TRUE(picture);
}

TEST(Helpers, TextsAndChance) {
  Play play("puzzle");
  EXPECT_THAT(CUtils::BuildListFromString<int>("3|14||15|"), ElementsAre(3, 14, 15));
  EXPECT_EQ(CUtils::BuildStringFromCollection(std::vector<std::string>{"", "a", "b"}, ','), ",a,b");
  EXPECT_THAT(CUtils::SeparateLines("a\r\nb\rc\n"), ElementsAre("a", "b", "c", ""));
  EXPECT_EQ(CUtils::GetMiddlePoint({0, 0}, {4, 0}, 1), Vec3(2, 1));

  CUtils::RateGame();
  EXPECT_TRUE(CUtils::IsGameRated());
  EXPECT_THAT(play.device().openedLinks, ElementsAre("https://store.example/?id=puzzles"));
}

}  // namespace
}  // namespace puzzle
