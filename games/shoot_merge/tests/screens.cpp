// What stands around a game: panels, looks, coins, ads, languages, and what was stored.
#include "games/shoot_merge/items.h"
#include "games/shoot_merge/tests/player.h"
#include "games/shoot_merge/texts.h"

namespace merge2048 {
namespace {

// Everything a panel does while another transition runs.
TEST(Panels, ANewTransitionTakesThePlaceOfTheOld) {
  Player player;
  Play& play = player.play;
  const Ref<GameShow> panel = Windows()->m_Purchase;
  std::vector<std::string> calls;
  const auto note = [&](const char* what) { return [&calls, what] { calls.push_back(what); }; };
  panel->Open(note("opened"));
  panel->Open(note("never"));
  play.Run(0.1s);
  panel->Close(note("closed"));
  EXPECT_FALSE(panel->UIState());
  play.Run(0.1s);
  panel->Open(note("again"));
  EXPECT_THAT(calls, ElementsAre("opened", "closed")) << "each once, when its transition is overtaken";
  play.Run(1s);
  EXPECT_THAT(calls, ElementsAre("opened", "closed", "again"));
  EXPECT_TRUE(play.IsVisible("Purchase/Sheet")) << "the old closing must not hide it";
}

TEST(Panels, APartMovesFadesAndGrowsAtOnce) {
  Player player;
  const Ref<Object> part = Object::Create("Part", player.play.Find("Screen"));
  const Ref<GameShow> panel = part->Add<GameShow>();
  panel->m_ShowList = {{part, {}, {0, 500}, 0.2f}};
  panel->m_ShowAphlaList = {{part, kWhite, kWhite.WithAlpha(0), 0.2f}};
  panel->m_ShowScaleList = {{part, {1, 1, 1}, {0.5f, 0.5f, 1}, 0.2f}};
  panel->Init();
  panel->Open();
  player.play.Run(0.5s);
  EXPECT_EQ(part->LocalPosition().y, 0);
  EXPECT_EQ(part->Get<Group>()->alpha, 1);
  EXPECT_EQ(part->LocalScale().x, 1);
}

TEST(Panels, ClosingAllCallsBackForEachAndARequestActsOnce) {
  Player player;
  Windows()->OpenPurchasePanel();
  player.play.Run(0.5s);
  int calls = 0, actions = 0;
  Windows()->CloseCurrentPanel([&, once = Once([&] { ++actions; })] {
    ++calls;
    once();
  });
  player.play.Run(0.5s);
  EXPECT_EQ(calls, 2) << "the menu and the shop";
  EXPECT_EQ(actions, 1);
  EXPECT_FALSE(Windows()->UIState());
}

TEST(Panels, TheBackKeyGivesTheHarmlessAnswer) {
  Player player({.board = {{{2}}}});
  Play& play = player.play;
  play.Tap("Game/Pause");
  play.Run(0.5s);
  EXPECT_FALSE(play.IsVisible("Board/Field")) << "nobody plans the next shot in a pause";
  play.Key(Key::kEscape);
  play.Run(0.5s);
  EXPECT_TRUE(Game()->IsPlaying());
  EXPECT_TRUE(play.IsVisible("Board/Field"));
}

TEST(Panels, TheGearUnfoldsTheSwitches) {
  Player player;
  Play& play = player.play;
  play.Tap("Home/Settings/Gear");
  play.Run(0.5s);
  play.Tap("Home/Settings/SoundOn");
  EXPECT_FALSE(play.app().audio->effectsOn);
  EXPECT_TRUE(play.CanTap("Home/Settings/SoundOff"));
  play.Tap("Home/Settings/Gear");
  play.Run(0.5s);
  EXPECT_FALSE(play.CanTap("Home/Settings/SoundOff"));
  player.Kill();
  player.Enter();
  EXPECT_FALSE(play.app().audio->effectsOn);
  const Vec2 start = play.ScreenPlace("Menu/Play");
  play.Tap("Home/Settings/Gear");
  play.TapAt(start);  // while it still turns
  play.Run(0.5s);
  play.Tap("Game/Pause");
  play.Run(0.5s);
  play.Tap("Pause/Sheet/Home");
  play.Run(1s);
  EXPECT_TRUE(play.IsVisible("Menu/Play"));
  EXPECT_FALSE(play.CanTap("Home/Settings/SoundOff"));
  EXPECT_EQ(play.Find("Home/Settings/Gear")->LocalAngle(), 0);
}

// The second tap falls on whatever has taken the place of the first one's key.
TEST(Panels, AHurriedFingerTapsTwice) {
  Player player({.board = {{{2, 4, 2, 4, 2, 4, 2}}}});
  Play& play = player.play;
  const auto tapTwice = [&](const char* key, std::chrono::duration<double> between) {
    const Vec2 place = play.ScreenPlace(key);
    play.TapAt(place);
    play.Run(between);
    play.TapAt(place);
    play.Run(1s);
  };
  const Board board = Game()->Values();
  tapTwice("Game/Pause", 0.15s);
  EXPECT_TRUE(Windows()->IsUIState(EUIWindow::Pause));
  tapTwice("Pause/Sheet/Continue", 0.15s);
  EXPECT_EQ(Game()->Values(), board) << "that was no shot";
  player.Shoot(0, 64);
  play.Run(1.5s);
  tapTwice("Continue/Sheet/No", 0.25s);
  EXPECT_TRUE(play.IsVisible("GameOver/Sheet/Again")) << "nobody has read it yet";
}

TEST(Levels, PagesTurnByKeyAndByHand) {
  Player player;
  Play& play = player.play;
  const Ref<LevelSelectPanel> levels = Windows()->m_levelSelect;
  play.Tap("Menu/Levels");
  play.Run(0.6s);
  play.Tap("Levels/Foot/Next");
  play.Run(1s);
  EXPECT_EQ(levels->Page(), 1);
  EXPECT_NEAR(levels->m_GridRoot->Normalized().x, 1, 0.02);
  const Vec2 middle = play.ScreenPlace("Levels/View");
  for (const int way : {120, -120}) {
    play.DragAt(middle, middle + Vec2{float(way), 0}, 0.1s);
    play.Run(1s);
    EXPECT_EQ(levels->Page(), way > 0 ? 0 : 1) << "a short flick turns it, too";
  }
  play.DragAt(middle, middle + Vec2{300, 0}, 0.3s);
  play.Run(1s);
  EXPECT_EQ(levels->Page(), 0);
  EXPECT_NEAR(levels->m_GridRoot->Normalized().x, 0, 0.02);
  EXPECT_EQ(Game()->State(), GameState::None) << "a drag chooses no level";
  for (const int page : {1, 1, 0}) {  // the wheel stops at the last one
    play.Wheel(page == 0 ? 1 : -1, "Levels/View");
    play.Run(1s);
    EXPECT_EQ(levels->Page(), page);
    EXPECT_NEAR(levels->m_GridRoot->Normalized().x, page, 0.02);
  }
  play.PressAt(middle);
  play.MoveTo(middle + Vec2{-60, 0});
  play.Key(Key::kEscape);
  play.Release();
  play.Run(1s);
  play.Tap("Menu/Levels");
  play.Run(1s);
  play.Wheel(-1, "Levels/View");
  EXPECT_EQ(levels->Page(), 1) << "also after they were left while they were held";
  Saved()->SelectLevel(26);
  player.Kill();
  player.Enter();
  play.Tap("Menu/Levels");
  play.RunUntil([] { return Windows()->IsUIState(EUIWindow::LevelSelect); });
  EXPECT_NEAR(Windows()->m_levelSelect->m_GridRoot->Normalized().x, 1, 0.02)
      << "it opens where the player is";
}

TEST(Levels, WithoutAMissionAreWonWithTheFirstShot) {
  Player player;
  LoadedResources()->Load<TextAsset>("Json/Level")->text = R"({"Data": [
    {"Level": 1, "Picture": "2,,4", "N2": 1, "Time": 60, "type": 2, "detail": "64,3"},
    {"Level": 2, "Picture": "2,,4", "N2": 1, "Time": 60, "Reward": 5}]})";
  GameLevelManger::instance->Init();
  GameLevelManger::instance->RefreshLevelData(1);
  player.StartLevel(2);
  player.Shoot(1);
  EXPECT_TRUE(Game()->GameWin);
  player.Kill();
  EXPECT_EQ(Saved()->Money(), 5) << "before the fireworks are over";
}

TEST(Levels, MayBeSoldForCoins) {
  Player player({.coins = 1190, .buysLevels = true});
  Play& play = player.play;
  play.Tap("Menu/Levels/Face/Lock");
  play.Run(0.6s);
  play.Tap("Box/Sure");
  play.Run(0.6s);
  play.Tap("Purchase/Sheet/Close");  // coins are on offer, above the box
  play.Run(0.6s);
  Saved()->AddMoney(25);
  play.Tap("Box/Sure");
  play.Run(0.6s);
  EXPECT_EQ(play.TextOf("Home/Coins/Label"), "15");
  player.Kill();
  player.Enter();
  EXPECT_EQ(Saved()->Money(), 15);
  play.Tap("Menu/Levels");
  play.Run(1s);
  EXPECT_TRUE(play.IsVisible("Levels/View"));
}

TEST(Looks, AreBoughtWornAndKept) {
  Player player({.coins = 450});
  Play& play = player.play;
  play.Tap("Menu/Buttons/Store");
  play.Run(0.6s);
  play.Shot("shoot-merge/looks");
  play.Tap("Skins/Flat/Unlock");
  play.Run(0.6s);
  EXPECT_TRUE(play.IsVisible("Purchase/Sheet")) << "it costs too much: coins are on offer";
  play.Tap("Purchase/Sheet/Close");
  play.Run(0.6s);
  play.Tap("Skins/Night/Unlock");
  play.Run(0.6s);
  EXPECT_EQ(Saved()->Money(), 250);
  const auto ground = [&] { return play.Find("Screen/Ground")->Get<Image>()->color; };
  const auto brick = [&] { return play.Find("Home/Picture/Brick 1")->Get<Image>()->sprite->Name(); };
  const Color night = ground();
  EXPECT_EQ(brick(), "ui/night/64");
  play.Shot("shoot-merge/night");
  player.Kill();
  EXPECT_EQ(brick(), "ui/night/64") << "before anything is seen";
  player.Enter();
  EXPECT_EQ(Saved()->Money(), 250);
  EXPECT_EQ(ground(), night);
  play.Tap("Menu/Buttons/Store");
  play.Run(0.6s);
  EXPECT_TRUE(play.IsVisible("Skins/Night/Picture/Worn"));
  EXPECT_FALSE(play.IsVisible("Skins/Day/Picture/Worn"));
  play.Shot("shoot-merge/looks-worn");
  play.Tap("Skins/Day/Use");
  play.Run(0.6s);
  EXPECT_EQ(brick(), "ui/day/64");
  EXPECT_FALSE(play.IsVisible("Store/Sheet"));
}

TEST(Looks, PaintAClockThatHurries) {
  Player player;
  player.StartLevel(2);
  const auto clock = [&] { return player.play.Find("Level/Time")->Get<Text>()->color; };
  Game()->AddGameTime(-55);
  player.play.Run(0.1s);
  const Color hurried = clock();
  Windows()->UseSkin(SkinType::NIGHT);
  const Color night = clock();
  player.play.Run(0.1s);
  EXPECT_EQ(clock(), hurried);
  Game()->AddGameTime(30);
  player.play.Run(0.1s);
  EXPECT_EQ(clock(), night);
}

TEST(Items, CostCoinsAndAreRefusedWhileTheyWouldDoNothing) {
  Player player({.board = {{{2}}}, .coins = 40, .depth = 50});
  Play& play = player.play;
  player.Shoot(4);
  EXPECT_EQ(play.TextOf("Stop/Face/Offer/Word"), "Stop 30 s");
  EXPECT_EQ(play.TextOf("Stop/Face/Offer/Price"), "15");
  play.Tap("Game/Stop");
  play.Run(1.2s);
  EXPECT_EQ(Saved()->Money(), 25);
  EXPECT_EQ(play.TextOf("Stop/Face/Label"), "29 s");
  EXPECT_FALSE(play.IsVisible("Stop/Face/Offer")) << "what is left of it must not read like a price";
  const float depth = Game()->DownValue();
  play.Tap("Game/Stop");
  play.Run(28s);
  EXPECT_EQ(Saved()->Money(), 25) << "a second stop is refused";
  EXPECT_EQ(Game()->DownValue(), depth);
  play.Run(3s);
  EXPECT_GT(Game()->DownValue(), depth) << "it sinks again after thirty seconds";
}

TEST(Items, AStopThatWasLeftInItsLastMomentIsOver) {
  Player player({.board = {{{2}}}, .coins = 40});
  player.Shoot(4);
  player.play.Tap("Game/Stop");
  player.play.RunUntil([] { return Saved()->ItemTimer() >= MoveStopItem::StopSecond; }, 40s);
  player.play.Close();
  player.play.Restart();
  player.Enter();
  player.Shoot(4);
  player.play.Run(0.2s);
  EXPECT_FALSE(Saved()->IsStopped());
}

TEST(Items, ADoubleClickBuysOne) {
  Player player({.coins = 40});
  player.StartLevel(2);
  const Vec2 more = player.play.ScreenPlace("Level/AddTime");
  for (int click = 0; click < 2; ++click) player.play.TapAt(more);
  EXPECT_EQ(Saved()->Money(), 30);
}

TEST(Stored, DamagedValuesReadAsAFreshStart) {
  const std::map<std::string, std::string> cases[] = {
      {{"0", "2:4:7"}}, {{"0", "-8:4"}}, {{"0", "2147483647"}}, {{"0", ""}, {"1", "x:y"}}};
  for (const auto& damaged : cases) {
    Player player({.board = {{{2, 4}}}, .coins = -50, .mode = 9, .damaged = damaged});
    EXPECT_TRUE(player.play.IsVisible("Menu/Play")) << damaged.begin()->second;
    EXPECT_EQ(Saved()->Money(), 0);
    EXPECT_EQ(Saved()->GameMode(), kClassicMode);
  }
}

TEST(Stored, ALevelThatNobodyKnowsIsNotWon) {
  Player player({.board = {{{2, 4}}}, .mode = kLevelMode, .level = 777});
  EXPECT_TRUE(player.play.IsVisible("Menu/Play"));
  EXPECT_EQ(Saved()->GameLevel(), 1);
}

TEST(Stored, DailyCountsBeginAnewAtMidnight) {
  Player player;
  Saved()->m_WatchCoinVideoTimes = 10;
  Saved()->SaveDataForGameOver(0, 2);
  EXPECT_EQ(Saved()->m_WatchCoinVideoTimes, 10);
  player.play.wallClock().Advance(24 * 3600);
  Saved()->SaveDataForGameOver(0, 2);
  EXPECT_EQ(Saved()->m_WatchCoinVideoTimes, 0);

  Saved()->m_WatchCoinVideoTimes = 10;
  player.play.wallClock().Advance(24 * 3600);
  player.play.Tap("Home/Coins");
  player.play.Run(0.6s);
  EXPECT_EQ(player.play.TextOf("Purchase/Sheet/Left"), "X10") << "whoever stays up is not told of yesterday";
}

TEST(Ads, AVideoPaysCoinsOnce) {
  Player player({.hasAds = true});
  Play& play = player.play;
  play.Tap("Menu/Buttons/Watch");
  play.Run(4s);
  EXPECT_EQ(Saved()->Money(), GameManager::WatchVideoMoney);
  EXPECT_EQ(play.TextOf("Home/Coins/Label"), "25");
  play.Get<ScriptedAds>()->usualShow.isRewarded = false;
  play.Tap("Menu/Buttons/Watch");
  play.Run(4s);
  EXPECT_EQ(Saved()->Money(), GameManager::WatchVideoMoney);
}

TEST(Ads, AVideoDoublesWhatAGameHasPaid) {
  Player player({.board = {{{2, 4, 2, 4, 2, 4, 2}}}, .hasAds = true});
  Game()->GetMoney = 6;
  player.Shoot(0, 64);
  player.play.Run(1.2s);
  player.play.Tap("Continue/Sheet/No");
  player.play.Run(2s);
  player.play.Tap("Reward/Double");
  player.play.Pause();  // the ad for who comes back must not take the video's place
  player.play.Resume();
  player.play.Run(4s);
  EXPECT_EQ(player.play.TextOf("Reward/Label"), "+12");
  player.Kill();
  player.Enter();
  EXPECT_EQ(Saved()->Money(), 6) << "what was earned by a video stays";
}

TEST(Ads, AVideoGivesASecondChance) {
  for (const bool isWatched : {true, false}) {
    Player player({.board = {{{2, 4, 2, 4, 2, 4, 2}}}, .hasAds = true});
    player.play.Get<ScriptedAds>()->usualShow.isRewarded = isWatched;
    player.Shoot(0, 64);
    player.play.Run(1.2s);
    player.play.Tap("Continue/Sheet/Watch");
    player.play.Run(6s);
    EXPECT_EQ(Game()->State(), isWatched ? GameState::StartWait : GameState::GameOver);
  }
}

TEST(Ads, OneVideoIsEnoughForASecondChance) {
  Player player({.board = {{{2, 4, 2, 4, 2, 4, 2}}}, .hasAds = true});
  Play& play = player.play;
  player.Shoot(0, 64);
  play.Run(1.2s);
  const Vec2 watch = play.ScreenPlace("Continue/Sheet/Watch");
  play.TapAt(watch);
  play.PressAt(watch);
  play.RunUntil([] { return Windows()->m_Continue->m_TimerImage->LocalPosition().y >= 0; });
  play.Release();  // the video has been asked for, and nothing is seen of it yet
  play.Run(8s);
  EXPECT_EQ(play.Get<ScriptedAds>()->Count("show rewarded"), 1);
  EXPECT_EQ(Game()->State(), GameState::StartWait);
}

TEST(Ads, WhoeverWantsAVideoWaitsForIt) {
  Player player({.hasAds = true});
  Play& play = player.play;
  const Ref<ScriptedAds> ads = play.Get<ScriptedAds>();
  ads->usualLoad.succeeds = false;
  play.Tap("Menu/Buttons/Watch");  // the last one
  play.Run(4s);
  play.Tap("Menu/Buttons/Watch");
  play.Run(0.6s);
  play.Shot("shoot-merge/waiting");
  const Ref<Object> sheet = play.Find("Watch/Sheet");
  const Vec2 size = sheet->Size();
  for (int tap = 0; tap < 2; ++tap) {
    play.Tap("Watch/Sheet/Watch");
    play.Run(0.5s);
  }
  EXPECT_EQ(Saved()->Money(), GameManager::WatchVideoMoney);
  ads->usualLoad.succeeds = true;
  play.RunUntil([] { return Saved()->Money() == 2 * GameManager::WatchVideoMoney; }, 120s);
  play.Run(10s);
  EXPECT_EQ(Saved()->Money(), 2 * GameManager::WatchVideoMoney) << "once";
  EXPECT_FALSE(play.IsVisible("Watch/Sheet"));
  EXPECT_EQ(sheet->Size(), size) << "the key that closes it has come without moving anything";
}

TEST(Ads, KeepTheirDistance) {
  Player player({.hasAds = true});
  const Ref<GAEvent> events = GAEvent::instance;
  std::vector<std::string> ready;
  const auto ask = [&](GAEvent::EAdName kind, const char* name) {
    events->FetchAndShowBigAD(kind, [&ready, name] { ready.push_back(name); });
  };
  ask(GAEvent::pause, "first");
  EXPECT_THAT(ready, ElementsAre("first")) << "nothing holds the first one back";
  events->ShowBigAd(GAEvent::pause);
  player.play.Run(1s);  // it shows and closes
  ask(GAEvent::pause, "replaced");
  ask(GAEvent::pause, "later");
  player.play.Run(15s);
  EXPECT_THAT(ready, ElementsAre("first"));
  player.play.Run(6s);
  EXPECT_THAT(ready, ElementsAre("first", "later"));
  events->ShowBigAd(GAEvent::resume);
  player.play.Run(1s);
  ask(GAEvent::resume, "dropped");
  events->StopFetchAd();
  player.play.Run(20s);
  EXPECT_THAT(ready, ElementsAre("first", "later"));
}

TEST(Ads, NoneMeetsWhoeverComesFromTheRanking) {
  Player player({.hasAds = true});
  Play& play = player.play;
  const auto shownUponReturn = [&] {
    play.Pause();
    play.Resume();
    play.Run(2s);
    return play.Get<ScriptedAds>()->Count("show interstitial");
  };
  play.Tap("Menu/Buttons/Watch");
  play.Run(4s);
  GameManager::instance->GameRank();
  EXPECT_EQ(shownUponReturn(), 0);
  GAEvent::instance->OnBigAdCloseCallBack();
  EXPECT_EQ(shownUponReturn(), 1) << "that held for one return";
}

TEST(Texts, FollowTheDevice) {
  const std::map<std::string, std::string> expected{
      {"en", "Play"}, {"de", "Play"}, {"zh-hans", "开始"}, {"zh-hant", "开始"}};
  for (const auto& [language, text] : expected) {
    Player player({}, {.language = language});
    EXPECT_EQ(player.play.TextOf("Menu/Play/Face/Label"), text) << language;
    EXPECT_EQ(Label("no such key"), "no such key");
  }
}

// All panels, tall and wide, for the eye; and no text in either language is cut.
TEST(Texts, HaveRoom) {
  for (const char* language : {"en", "zh-hans"}) {
    for (const Vec2 size : {Vec2{540, 960}, Vec2{1280, 800}}) {
      Player player({}, {.screenSize = size, .language = language});
      const std::string folder = Join("shoot-merge/", language, size.x > size.y ? "-wide/" : "/");
      const Ref<GameUIManager> windows = Windows();
      const auto expectRoom = [&](const Ref<Object>& screen) {
        for (const Ref<Text>& text : screen->GetAllBelow<Text>(false))
          EXPECT_FALSE(text->IsCut()) << language << " " << text->object->Path() << ": " << text->text;
      };
      const std::vector<std::pair<const char*, Ref<GameShow>>> panels{
          {"home", windows->m_Home},         {"levels", windows->m_levelSelect},
          {"pause", windows->m_Pause},       {"over", windows->m_GameOver},
          {"continue", windows->m_Continue}, {"saved", windows->m_Pop},
          {"looks", windows->m_Store},       {"coins", windows->m_Purchase},
          {"grade", windows->m_Grade},       {"achievement", windows->m_Achievement},
          {"box", windows->m_messageBox},    {"win", windows->m_WinLosePanel}};
      for (const auto& [name, panel] : panels) {
        windows->CloseCurrentPanel();
        windows->m_messageBox->Close();
        player.play.Run(0.5s);
        windows->SetAchievementText(Label("SPEEDLEVELUP2"));
        panel->Open();
        player.play.Run(0.6s);
        player.play.Shot(folder + name);
        expectRoom(panel->object);
      }
      player.StartLevel(20);
      player.play.Shot(folder + "level");
      expectRoom(player.play.Find("Screen/Game"));
      const Vec2 stop = player.play.ScreenPlace("Game/Stop"), time = player.play.ScreenPlace("Level/AddTime");
      EXPECT_LT(size.x > size.y ? std::abs(stop.x - time.x) : std::abs(stop.y - time.y), 1);
    }
  }
}

}  // namespace
}  // namespace merge2048
