// The real game, played by a player's hands.
#include <random>

#include "engine/audio/audio.h"
#include "engine/device/wall_clock.h"
#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "engine/scene/data.h"
#include "engine/ui/canvas.h"
#include "engine/ui/widgets.h"
#include "games/number_merge/ads.h"
#include "games/number_merge/screens/board.h"
#include "games/number_merge/screens/more_diamonds.h"
#include "games/number_merge/screens/revive.h"
#include "games/number_merge/tests/player.h"

namespace mergeblock {
namespace {

using kivora::ScriptedAds;

// No card of +1 makes a chain here.
const std::vector<std::string> kQuiet{"13131", "31313", "13131", "31313", "13131"};

class NumberMerge : public Player {};

TEST_F(NumberMerge, TheFirstRoundTeachesTheGameAndIsThereAgainLater) {
  play.Run(0.5s);
  EXPECT_EQ(play.TextOf("UIGameStart(Clone)/Anchors_UpRight/Diamond/Text_Num"), "40");
  play.Shot("number_merge/title");
  Start();
  EXPECT_TRUE(IsShownAsItIs());
  play.Shot("number_merge/lesson");

  Drag({2, 2});
  play.Run(0.4s);
  EXPECT_EQ(Game().cards.size(), 5u) << "only the block that is shown takes the card";
  const Ref<engine::Object> hand = play.Find("Image_Finger01/Way/Hand");
  const Vec2 start = FrontCard();
  Vec2 end = start;
  play.RunUntil([&] {  // it rests at its end
    const Vec2 now = play.app().screen->CameraOf(*hand)->ToScreen(hand->Position());
    return std::exchange(end, now) == now && Distance(now, start) > CellSize();
  });
  play.DragAt(start, end);
  play.Frames(2);
  WaitForRest();
  EXPECT_EQ(Game().At({1, 2}).number, 2) << "a finger did what the hand shows";
  EXPECT_EQ(Saved().GetIntData("GameCourse"), 0);

  play.Resize({1280, 720});
  auto pointsAt = [&](const engine::Vec2& place) {
    return
        [&, place] { return Distance(play.ScreenPlace("Image_Finger02/Way/Hand"), place) < CellSize() / 2; };
  };
  play.Run(0.2s);
  const Vec2 card = FrontCard(), block = play.ScreenPlace(Game().BlockAt({2, 2})->gameobject);
  for (int frame = 0; frame < 120; ++frame) {
    play.Frames(1);
    const Vec2 tip = play.ScreenPlace("Image_Finger02/Way/Hand");
    if (play.Find("Image_Finger02/Way/Hand")->Get<Image>()->color.a == 0) continue;
    ASSERT_LT(Distance(card, tip) + Distance(tip, block), Distance(card, block) + CellSize()) << frame;
  }
  play.RunUntil(pointsAt(FrontCard()), 2.2s);
  play.RunUntil(pointsAt(play.ScreenPlace(Game().BlockAt({2, 2})->gameobject)), 2.2s);
  play.Shot("number_merge/wide-lesson");
  Drag({2, 2});
  play.RunUntil([] { return Game().curScore > 0; });
  EXPECT_EQ(Game().curScore, 60);
  WaitForRest();
  EXPECT_GE(Game().curScore, 150) << "the chain goes on";
  EXPECT_EQ(Saved().GetIntData("GameCourse"), 1);
  EXPECT_TRUE(play.IsVisible("Text_Tips")) << "after the new level was celebrated";
  EXPECT_FALSE(play.IsVisible("UIGameLevelUp(Clone)"));
  play.Tap("Static_Image");
  play.Run(2s);
  EXPECT_TRUE(IsShownAsItIs());
  play.Shot("number_merge/board");

  const std::vector<std::vector<Block>> columns = Game().columns;
  const std::vector<int> cards = Game().cards;
  const int score = Game().curScore;
  play.Tap("Anchors_Up/Button_Pause");
  play.Run(0.4s);
  play.Tap("Button_Home");
  play.Run(0.5s);
  play.Shot("number_merge/daily");
  play.Tap("UIGameDailyReward(Clone)/Button");
  play.Run(2.5s);
  EXPECT_EQ(play.TextOf("UIGameStart(Clone)/Anchors_UpRight/Diamond/Text_Num"), "41");
  Start();
  EXPECT_EQ(Game().columns, columns);
  EXPECT_EQ(Game().cards, cards);
  EXPECT_EQ(Game().curScore, score);
  EXPECT_FALSE(Game().isCourse);
  EXPECT_TRUE(IsShownAsItIs());
}

TEST_F(NumberMerge, BlocksThatWaitToFallAreNotSeenWhileTheBoardComes) {
  play.Run(0.4s);
  play.Tap("Button_Start");
  for (int frame = 0; frame < 12; ++frame, play.Frames(1)) {
    const Color above = play.Look().At(72, 40);
    ASSERT_NEAR(above.r, above.b, 0.06f) << frame;
  }
}

TEST_F(NumberMerge, AnEmptyTrayOffersTwoRevivesAndThenEndsTheRound) {
  StartWith(RoundOf(kQuiet, {1}));
  Drop({2, 2});
  EXPECT_TRUE(Game().isFinish);
  play.Run(0.5s);
  EXPECT_TRUE(play.IsVisible("Button_WatchAds"));
  EXPECT_TRUE(play.IsVisible("Button_FirstBuyRes"));
  EXPECT_FALSE(play.IsVisible("Button_SecondBuyRes"));
  EXPECT_FALSE(play.IsVisible("UIGameResurrection(Clone)/Static_Image_Bg/Button_Close"))
      << "not in the first moment";
  play.Run(2s);
  play.Shot("number_merge/revive");

  play.Tap("Button_FirstBuyRes");
  play.Run(1.2s);
  EXPECT_EQ(player->GameToken, 25);
  EXPECT_EQ(Game().cards.size(), 5u);
  EXPECT_EQ(Game().At({2, 2}).number, 2) << "the board stays as it was";
  Stored().Save();
  play.Kill();
  play.Restart();
  Start();
  EXPECT_EQ(Game().At({2, 2}).number, 2) << "also for whoever leaves right after it";
  EXPECT_EQ(Game().cards.size(), 5u);

  Game().UndoMove();
  StartAgainWith(RoundOf(kQuiet, {1}), 1);
  Drop({1, 1});
  play.Run(2.5s);
  EXPECT_FALSE(play.IsVisible("Button_FirstBuyRes"));
  EXPECT_TRUE(play.IsVisible("Button_SecondBuyRes"));
  play.Shot("number_merge/last-revive");
  Game().curScore = 104860;
  play.Tap("UIGameResurrection(Clone)/Static_Image_Bg/Button_Close");
  play.Run(0.6s);
  EXPECT_TRUE(play.IsVisible("UIGameNewRecord(Clone)")) << "the best score is celebrated before the result";
  EXPECT_FALSE(play.IsVisible("UIGameResult(Clone)"));
  play.Run(4.5s);
  EXPECT_EQ(play.TextOf("UIGameResult(Clone)/Static_Image_Bg/Text_Score"), "104\u2009860")
      << "to the last point";
  play.Shot("number_merge/result");
  play.Tap("Button_Like");
  EXPECT_EQ(play.device().openedLinks.size(), 1u);

  play.Tap("Button_Continue");
  WaitForRest();
  EXPECT_EQ(Game().curScore, 0);
  EXPECT_EQ(Game().cards.size(), 5u);
  EXPECT_FALSE(Game().GetMergeItemsBaseStart());
  EXPECT_TRUE(IsShownAsItIs());
}

TEST_F(NumberMerge, MillionsOfPointsCanBeReadBesideTheBoard) {
  Round round = RoundOf(kQuiet);
  round.curScore = 8'888'888;
  StartWith(round);
  play.Resize({1280, 720});
  play.Frames(2);
  EXPECT_EQ(play.TextOf("Text_Score"), "8\u2009888\u2009888");
  EXPECT_FALSE(play.Find("Text_Score")->Get<Text>()->IsCut());
}

TEST_F(NumberMerge, ACardCountsWhereItLies) {
  StartWith(RoundOf(kQuiet));
  const engine::Vec2 card = FrontCard();
  play.TapAt(card);
  play.Run(0.3s);
  EXPECT_EQ(FrontCard(), card) << "a tap is no drag";
  play.DragAt(card, card + engine::Vec2{-120, 20});
  play.Run(0.5s);
  EXPECT_NEAR(FrontCard().y, card.y, 1) << "beside the board it goes back";

  // Anywhere over a cell, also at its rim, and in a window that has changed meanwhile.
  std::mt19937 chance(4);
  for (int i = 0; i < 60; ++i) {
    if (i % 20 == 0) play.Resize(i == 20 ? engine::Vec2{1280, 720} : engine::Vec2{540, 960});
    play.Run(0.3s);
    const engine::Vec2 place = FrontCard();
    const Cell aim{int(chance() % 5), int(chance() % 5)};
    auto away = [&] { return (float(chance() % 1000) / 1000 - 0.5f) * 0.96f * CellSize(); };
    const engine::Vec2 finger = FingerFor(aim, {away(), away()});
    play.PressAt(place);
    play.MoveTo(finger, 0.2s);
    play.Frames(2);
    EXPECT_TRUE(Game().BlockAt(aim)->gameobject->Child("HighLight")->IsActive())
        << "column " << aim.column << ", line " << aim.line;
    play.MoveTo(place, 0.1s);
    play.Release();
    play.Run(0.4s);
  }
  EXPECT_EQ(Game().cards.size(), 5u);

  // Dropped while the board still moves, the next card waits for it.
  Drag({0, 0});
  EXPECT_FALSE(Game().isDrag);
  Drag({4, 4});
  WaitForRest();
  EXPECT_EQ(Game().At({0, 0}).number, 2);
  EXPECT_EQ(Game().At({4, 4}).number, 2);

  // A block of 50 takes none.
  Saved().SaveRound([] {
    Round round = RoundOf(kQuiet);
    round.columns[2][2].number = GameStaticData::MaxNumber;
    return round;
  }());
  GameStateManager::Instance()->EnterNextState(GameStateEnum::kRun);
  WaitForRest();
  Drop({2, 2});
  EXPECT_EQ(Game().cards.size(), 5u);

  // The card that a chain brings can be taken as soon as it shows.
  StartAgainWith(RoundOf(kQuiet, {2}), 2);
  Drag({2, 2});
  play.RunUntil([] { return !Game().cardCtrls.empty() && Game().cardCtrls[0]->gameobject->IsActive(); });
  play.DragAt(FrontCard(), card + engine::Vec2{-120, 20});
  play.Run(0.5s);
  EXPECT_EQ(Game().cardCtrls[0]->gameobject->Get<Group>()->alpha, 1);

  // Once dropped, it can't be taken any more.
  StartAgainWith(RoundOf(kQuiet), 2);
  Drag({2, 2});
  const engine::Vec2 dropped = play.ScreenPlace(Game().BlockAt({2, 2})->gameobject);
  play.DragAt(dropped, dropped + engine::Vec2{30, 0}, 0.05s);
  WaitForRest();
  EXPECT_FALSE(Game().BlockAt({2, 2})->gameobject->Child("HighLight")->IsActive());
}

TEST_F(NumberMerge, ToolsDoNotBlinkWithEveryCard) {
  StartWith(RoundOf(kQuiet));
  Drag({2, 2});
  EXPECT_FALSE(Game().isDrag);
  for (; !Game().isDrag; play.Frames(1)) ASSERT_TRUE(play.Find("Button_Hammer")->Get<Button>()->interactable);
}

TEST_F(NumberMerge, ToolsArePaidWhenTheyAreUsed) {
  StartWith(RoundOf({"13131", "31313", "13131", "31313", "13137"}));
  play.Tap("Button_Hammer");
  play.Run(0.3s);
  play.Shot("number_merge/hammer");
  EXPECT_FALSE(play.CanTap("Button_Rainbow"));
  play.Tap("Button_Hammer");
  play.Run(0.3s);
  EXPECT_EQ(player->GameToken, 40);
  EXPECT_TRUE(Game().isDrag) << "laid down again, it costs nothing";

  play.Tap("Button_Hammer");
  play.Run(0.3s);
  play.Tap(Game().BlockAt({4, 0})->gameobject);
  EXPECT_EQ(player->GameToken, 30);
  EXPECT_EQ(Saved().GetIntData("PlayerToken"), 40) << "until the move has ended";
  EXPECT_FALSE(play.Find("Button_Rainbow")->Get<Button>()->interactable) << "while the board moves";
  WaitForRest();
  EXPECT_EQ(Saved().GetIntData("PlayerToken"), 30);
  EXPECT_TRUE(Game().CellsWith(7).empty());
  EXPECT_TRUE(IsShownAsItIs());

  play.Tap("Button_Rainbow");
  play.Run(0.3s);
  const int number = Game().At({0, 0}).number;
  play.Tap(Game().BlockAt({0, 0})->gameobject);
  play.Run(1.1s);
  EXPECT_TRUE(Game().CellsWith(number).empty());
  EXPECT_NE(Game().At({0, 0}).number, number) << "nor is it left where it was tapped";
  WaitForRest();
  EXPECT_EQ(player->GameToken, 10);
  EXPECT_TRUE(IsShownAsItIs());

  play.Tap("Button_Rainbow");
  play.Run(0.4s);
  EXPECT_TRUE(play.IsVisible("UIGameShop(Clone)")) << "too dear";
}

TEST_F(NumberMerge, ADiamondIsPaidOnce) {
  // In a chain, and under the card itself.
  for (const auto& [diamond, drop] : {std::pair{Cell{1, 1}, Cell{0, 1}}, {Cell{4, 4}, Cell{4, 4}}}) {
    Round round = RoundOf({"13131", "31313", "53135", "12212", "53135"});
    round.columns[size_t(diamond.column)][size_t(diamond.line)].isDiamond = true;
    StartAgainWith(round, 2);
    Drop(drop);
    play.Run(1s);
    EXPECT_EQ(Game().rewardDiamond, 1);
    EXPECT_EQ(Saved().GetIntData("PlayerToken"), 41);
    EXPECT_EQ(play.TextOf("UIGameRun(Clone)/Anchors_UpRight/Diamond/Text_Num"), "41");
  }
}

TEST_F(NumberMerge, TheBackKeyOnlyClosesWhatLiesOverTheBoard) {
  StartWith(RoundOf(kQuiet));
  for (const char* key : {"Button_Hammer", "Anchors_Up/Button_Pause", "Diamond/Button_Buy"}) {
    play.Tap(key);
    play.Run(0.4s);
    EXPECT_FALSE(play.CanTap("Button_Rainbow")) << key;
    play.Key(engine::Key::kEscape);
    play.Run(0.4s);
    EXPECT_TRUE(play.CanTap("Button_Rainbow")) << key;
    EXPECT_TRUE(Game().isDrag) << key;
  }
  EXPECT_EQ(player->GameToken, 40);
}

TEST_F(NumberMerge, VideosPayTokensAndCards) {
  StartWith(RoundOf(kQuiet, {1, 1}));
  play.Get<ScriptedAds>()->shows = {{.isRewarded = false}, {}, {}};
  for (int tokens : {40, 41}) {
    play.Tap("Button_FreeDiamond");
    play.Run(2s);
    EXPECT_EQ(player->GameToken, tokens);
  }
  EXPECT_EQ(play.TextOf("UIGameRun(Clone)/Anchors_UpRight/Diamond/Text_Num"), "41");
  play.Tap("Button_FillUp");
  play.Run(2s);
  EXPECT_EQ(Game().cards.size(), 5u);
  EXPECT_EQ(Saved().GetIntData("PlayerFill"), 0);
  play.Tap("Button_FillUp");
  play.Run(0.4s);
  EXPECT_TRUE(play.IsVisible("Text_Tips")) << "the tray is full";
  play.Tap("Static_Image");
  play.Run(0.4s);

  play.Tap("Diamond/Button_Buy");
  play.Run(0.4s);
  play.Tap("GetCoins/Button_Buy");
  play.Run(3s);
  EXPECT_EQ(player->GameToken, 42);
  EXPECT_EQ(Saved().GetIntData("PlayerToken"), 42);
  EXPECT_FALSE(play.IsVisible("UIGameReward(Clone)"));
  const std::string reward = GameSdkManager::TokenReward;
  AdsControl::instance->object->Send("ShowRewardedVideo", reward);  // as a button of the scene would
  play.Run(3s);
  EXPECT_EQ(player->GameToken, 43);

  StartAgainWith(RoundOf(kQuiet, {1}), 2);
  Drop({2, 2});
  play.Run(0.5s);
  play.Tap("UIGameResurrection(Clone)/Static_Image_Bg/Button_WatchAds");
  play.Run(2s);
  EXPECT_EQ(Game().cards.size(), 5u) << "the round goes on";
  EXPECT_TRUE(Game().isDrag);
}

TEST_F(NumberMerge, TheTrayClosesUpAlsoWhileANewCardComes) {
  StartWith(RoundOf({"79797", "97979", "79797", "97979", "22197"}, {1, 1}));
  Drag({2, 0});
  play.Frames(2);
  play.RunUntil([] { return Game().isDrag; });
  play.Tap("Button_FillUp");
  play.RunUntil([] { return Game().cards.size() == 5; });
  EXPECT_FALSE(Game().cardCtrls[1]->gameobject->IsActive()) << "that of the chain";
  Drag({4, 4});
  play.Run(2s);
  for (size_t i = 0; i < Game().cardCtrls.size(); ++i)
    EXPECT_EQ(Game().cardCtrls[i]->gameobject->LocalPosition(), UIGameRun::DragCardPosition(i)) << i;
}

TEST_F(NumberMerge, WithoutAVideoItsButtonsAreCovered) {
  play.Run(0.4s);
  play.Get<ScriptedAds>()->usualLoad.succeeds = false;
  for (bool isCovered : {false, true}) {
    EXPECT_EQ(play.IsVisible("Button_FreeDiamond/Waiting"), isCovered);
    play.Tap("Button_FreeDiamond");
    play.Run(1s);
    EXPECT_EQ(player->GameToken, 41) << "only the first one was there";
  }
  Pages().ShowPage<UIGameResurrection>();
  play.Run(0.4s);
  play.Shot("number_merge/revive-without-video");
  EXPECT_TRUE(play.IsVisible("UIGameResurrection(Clone)/Static_Image_Bg/Button_WatchAds/Waiting"));
  Pages().ShowPage<UIGameMoreGems>();
  play.Run(0.4s);
  play.Shot("number_merge/double-without-video");
  EXPECT_TRUE(play.IsVisible("UIGameMoreGems(Clone)/Static_Image_Bg/Button_WatchAds/Waiting"));
}

TEST_F(NumberMerge, DevelopersNeedNoVideosAndAlwaysGoOn) {
  GameLogic::isDebug = true;
  play.Get<ScriptedAds>()->usualLoad.succeeds = false;
  WatchForToken();
  play.Run(0.4s);
  play.Tap("Button_Praise");
  EXPECT_TRUE(play.device().openedLinks.empty()) << "nor does a developer leave for the store";
  StartWith(RoundOf(kQuiet));
  const auto dropCards = [&](int count) {
    for (int card = 0; card < count; ++card) {
      play.Tap("Button_Delect");
      play.Run(0.2s);
    }
  };
  for (int fill = 0; fill < 3; ++fill) {
    dropCards(2);
    play.Tap("Button_FillUp");
    play.Frames(2);
    EXPECT_EQ(Game().cards.size(), 5u) << fill;
  }
  for (const char* revive : {"Button_WatchAds", "Button_SecondBuyRes", "Button_SecondBuyRes"}) {
    player->GameToken = 30;
    dropCards(5);
    play.Run(1s);
    play.Tap(Join("UIGameResurrection(Clone)/Static_Image_Bg/", revive));
    play.Run(0.4s);
    EXPECT_EQ(Game().cards.size(), 5u) << revive;
  }
}

// Whoever leaves in the middle of a move finds all as it was before it.
TEST_F(NumberMerge, AMoveThatIsCutOffNeverHappened) {
  Round round = RoundOf({"13131", "31313", "53135", "12212", "53135"});
  round.columns[0][0].isDiamond = true;
  using Leave = void (*)(Play&);
  const std::map<std::string, Leave> ways{{"home",
                                           [](Play& p) {
                                             p.Tap("Anchors_Up/Button_Pause");
                                             p.Run(0.2s);
                                             p.Tap("Button_Home");
                                             p.Run(2s);
                                           }},
                                          {"kill",
                                           [](Play& p) {
                                             p.Kill();
                                             p.Restart();
                                           }},
                                          {"back to all games", [](Play& p) {
                                             hub->onReturnBegins();
                                             p.Run(1.5s);
                                             p.Kill();
                                             p.Restart();
                                           }}};
  for (const auto& [name, leave] : ways) {
    for (auto wait : {0.1s, 0.5s, 0.9s, 1.3s}) {
      StartAgainWith(round, 2);
      Drag({0, 1});
      play.Run(wait);
      ASSERT_FALSE(Game().isDrag);
      Stored().Save();
      leave(play);
      Start();
      EXPECT_EQ(Game().columns, round.columns) << name;
      EXPECT_EQ(Game().cards.size(), 5u) << name;
      EXPECT_EQ(Game().curScore, 0) << name;
      EXPECT_EQ(player->GameToken, 40) << name;
      EXPECT_EQ(player->Exp, 0) << name;
      EXPECT_TRUE(IsShownAsItIs()) << name;
    }
  }
}

TEST_F(NumberMerge, WhatAMoveHasWonStaysWhenThePlayerStartsAgain) {
  Saved().SaveData("PlayerScore", 700);
  Saved().SaveData("PlayerExp", 950);
  Round round = RoundOf({"13131", "31313", "53135", "12212", "53135"});
  round.curScore = 700;
  round.columns[1][1].isDiamond = true;
  StartWith(round);
  Drag({0, 1});
  play.Run(0.5s);
  play.Tap("Anchors_Up/Button_Pause");
  play.Run(0.2s);
  ASSERT_FALSE(Game().isDrag);
  play.Tap("Button_Reset");
  play.Run(0.4s);
  EXPECT_EQ(Game().curScore, 0);
  EXPECT_GT(player->MaxGameScore, 700);
  EXPECT_EQ(player->Level, 2);
  EXPECT_EQ(player->GameToken, 41);

  WaitForRest();
  play.Tap("Button_Hammer");
  play.Run(0.3s);
  play.Tap(Game().BlockAt({4, 0})->gameobject);
  EXPECT_EQ(player->GameToken, 31);
  play.Run(0.2s);
  play.Tap("Anchors_Up/Button_Pause");
  play.Run(0.2s);
  play.Tap("Button_Reset");
  EXPECT_EQ(player->GameToken, 41) << "the hammer had not struck yet";
}

TEST_F(NumberMerge, NothingTearsApartWheneverTheProgramIsKilled) {
  KnowTheGame();
  Start();
  std::mt19937 chance(11);
  for (int life = 0; life < 100; ++life) {
    const std::string before = JsonText(Saved().jsonData);
    if (Game().cards.empty()) {
      Saved().SaveData("HaveGame", 0);
    } else {
      Drag({int(chance() % 5), int(chance() % 5)});
    }
    play.Frames(int(chance() % 160));
    const bool isSettled = Game().isDrag || Game().cards.empty() || Pages().HasPopUp();
    const std::string after = JsonText(Saved().jsonData);
    EXPECT_TRUE(isSettled || after == before) << "life " << life;
    Stored().Save();
    play.Kill();
    play.Restart();
    play.Run(0.3s);
    ASSERT_EQ(JsonText(Saved().jsonData), after) << "life " << life;
    play.Tap("Button_Start");
    play.Run(0.6s);
    ASSERT_TRUE(IsShownAsItIs()) << "life " << life;
  }
}

TEST_F(NumberMerge, DamagedValuesNeverKeepTheGameFromStarting) {
  StartWith(RoundOf(kQuiet));
  const Data good = Saved().jsonData;
  struct Case {
    const char *what, *key, *value;
    bool keepsRound;
  };
  for (const Case& c : std::vector<Case>{
           {"a board with a short column", "MergeNumberList", "[[1,2],[1],[],[],[]]", false},
           {"a block without a picture", "MergeNumberList", "[[1,2,3,4,99]]", false},
           {"a word for a board", "MergeNumberList", "\"board\"", false},
           {"a card of nine", "CardNumberList", "[9]", false},
           {"a diamond outside", "DiamondList", "[{\"DiamondColumnIndex\":7,\"DiamondLineIndex\":1}]", true},
           {"a level without a row", "PlayerLevel", "4000", true},
           {"tokens below nothing", "PlayerToken", "-5", true}}) {
    Data damaged = good;
    damaged[c.key] = ParseData(c.value);
    PlayerPrefsManager::SetString("SaveData", JsonText(damaged));
    play.Close();
    if (std::string_view(c.value) == "\"board\"") play.ExpectError("MergeNumberList");
    play.Restart();
    Start();
    EXPECT_EQ(Game().At({0, 0}).number == 1 && Game().At({0, 1}).number == 3 && Game().At({4, 4}).number == 1,
              c.keepsRound)
        << c.what;
    EXPECT_TRUE(IsShownAsItIs()) << c.what;
    EXPECT_GE(player->GameToken, 0) << c.what;
  }
  PlayerPrefsManager::SetString("SaveData", "{\"PlayerTok");
  play.Close();
  play.ExpectError("begins anew");
  play.Restart();
  play.Run(0.5s);
  EXPECT_EQ(player->GameToken, 40);
  EXPECT_EQ(PlayerPrefsManager::GetString("SaveData_unreadable"), "{\"PlayerTok") << "what it was is kept";
}

TEST_F(NumberMerge, PurchasesDaysAndSkinsAreKept) {
  play.Run(0.2s);
  Saved().SaveCount("ShopData", 7, 2);
  Saved().SaveCount("ShopData", 12, 1);
  Saved().SavePlayerSkins({1, 3});
  play.Close();
  play.Restart();
  play.Run(0.2s);
  EXPECT_EQ(Saved().GetCount("ShopData", 7), 2);
  EXPECT_EQ(Saved().GetCount("ShopData", 8), 0);
  EXPECT_EQ(Saved().GetCount("SingleSignInCount", 7), 0);
  EXPECT_EQ(Saved().GetPlayerSkins(), (std::vector{1, 3}));
}

TEST_F(NumberMerge, WhatIsSavedKeepsItsOrder) {
  play.Run(0.2s);
  const std::string id = Saved().GetStringData("PlayerCode");
  EXPECT_EQ(Stored().GetText("mergeblock_SaveData"),
            "{\"FirstLogin\":0,\"PlayerCode\":\"" + id +
                "\",\"SoundOpen\":1,\"MusicOpen\":1,\"ShockOpen\":1,\"PlayerSkin\":1,\"PlayerToken\":40,"
                "\"GiveToken\":1,"
                "\"PlayerLevel\":1,\"PlayerExp\":0,\"PlayerMaxNumber\":5}");
  PlayerPrefsManager::SetString("SaveData", "{\"FirstLogin\":0,\"PlayerToken\":7,\"SoundOpen\":0}");
  play.Close();
  play.Restart();
  play.Run(0.2s);
  EXPECT_EQ(player->GameToken, 40) << "a player of earlier days gets the first tokens, once";
  EXPECT_EQ(Stored().GetText("mergeblock_SaveData"),
            "{\"FirstLogin\":0,\"PlayerCode\":\"\",\"SoundOpen\":0,\"MusicOpen\":1,\"ShockOpen\":1,"
            "\"PlayerSkin\":1,"
            "\"PlayerToken\":40,\"GiveToken\":1}");
}

TEST(FirstStart, NeedsNoRoomOnTheDisk) {
  struct FullDisk : FakeDevice {
    std::string Id() override { throw std::runtime_error("no room to keep it"); }
  };
  Play play(
      "number_merge", "",
      {.beforeScene = [](App& app) { app.device = std::make_shared<FullDisk>(); }, .failsOnErrors = false});
  play.Run(0.5s);
  EXPECT_TRUE(play.CanTap("Button_Start"));
  EXPECT_EQ(player->GameToken, 40);
}

TEST_F(NumberMerge, TheHubKnowsTheBestScore) {
  auto shown = [] { return Stored().GetInt("mergeblock_HIGHSCORE"); };
  Saved().SaveData("PlayerScore", 700);  // by an earlier version, which told nobody
  play.Close();
  play.Restart();
  EXPECT_EQ(shown(), 700);

  for (int score : {900, 800}) {
    Round last = RoundOf(kQuiet, {1});
    last.curScore = score;
    StartAgainWith(last, 2);
    Drop({2, 2});
    EXPECT_EQ(shown(), 900);
  }
}

TEST_F(NumberMerge, SwitchesStay) {
  play.Run(0.4s);
  play.Tap("Button_Settings");
  play.Run(0.4s);
  play.Shot("number_merge/settings");
  play.Tap("Button_MusicOpen");
  play.Tap("Button_ShockOpen");
  EXPECT_TRUE(play.IsVisible("Button_MusicClose"));
  const int clicks = play.app().audio->PlayedCount("sounds/key");
  play.Tap("Button_Black");
  EXPECT_EQ(play.app().audio->PlayedCount("sounds/key"), clicks);
  play.Close();
  play.Restart();
  play.Run(0.4s);
  play.Tap("Button_Settings");
  play.Run(0.4s);
  EXPECT_TRUE(play.IsVisible("Button_SoundOpen"));
  EXPECT_TRUE(play.IsVisible("Button_MusicClose"));
  EXPECT_TRUE(play.IsVisible("Button_ShockClose"));
  play.Tap("Button_MusicClose");
  EXPECT_EQ(play.app().audio->PlayedCount("sounds/toggle"), 1) << "the sounds are heard to come back";
}

TEST_F(NumberMerge, AdsWaitForQuiet) {
  auto shown = [&] { return play.Get<ScriptedAds>()->Count("show interstitial"); };
  StartWith(RoundOf(kQuiet));
  play.Run(180s);
  const int before = shown();
  Drop({0, 0});
  play.Run(0.5s);
  Drop({2, 0});
  play.Tap("Button_Hammer");
  play.Run(3s);
  EXPECT_EQ(shown(), before) << "a tool waits for its block";
  play.Tap("Button_Hammer");
  play.Run(1s);
  EXPECT_EQ(shown(), before);
  play.PressAt({270, 900});
  play.Run(2s);
  EXPECT_EQ(shown(), before) << "nor under a finger";
  play.Release();
  play.Run(0.5s);
  EXPECT_EQ(shown(), before + 1);
}

TEST_F(NumberMerge, GoodNewsComesOneByOneWhenTheBoardIsAtRest) {
  const Round nines = RoundOf({"13131", "31319", "13198", "31319", "13131"});
  struct Case {
    int level, ads;  // from the fifth level on, with ten minutes between them
  };
  for (const Case& c : {Case{1, 0}, {4, 1}, {5, 0}}) {
    play.Run(180s);  // since the last ad
    const int ads = play.Get<ScriptedAds>()->Count("show interstitial");
    Saved().SaveData("PlayerLevel", c.level);
    Saved().SaveData("PlayerExp", 1000 * c.level - 1);
    StartAgainWith(nines, 2);
    Drag({4, 2});
    play.RunUntil([&] { return play.IsVisible("UIGameLevelUp(Clone)"); });
    EXPECT_FALSE(Game().GetMergeItemsBaseStart()) << "nothing covers a chain";
    EXPECT_TRUE(IsShownAsItIs());
    play.Run(0.5s);
    play.Tap("UIGameLevelUp(Clone)/Scrim");
    play.Run(0.5s);
    EXPECT_EQ(play.Get<ScriptedAds>()->Count("show interstitial") - ads, c.ads) << "level " << c.level;
    EXPECT_FALSE(play.IsVisible("UIGameLevelUp(Clone)"));
    EXPECT_TRUE(play.IsVisible("UIGameMaxBox(Clone)"));
    WaitForRest();
  }
}

TEST_F(NumberMerge, TheEndOfARoundWaitsForThePauseToClose) {
  for (auto wait : {0.1s, 0.5s}) {  // while the last card still falls, and before the offer
    StartAgainWith(RoundOf(kQuiet, {1}), 2);
    Drag({2, 2});
    play.Run(wait);
    play.Tap("Anchors_Up/Button_Pause");
    play.Run(3s);
    EXPECT_FALSE(Game().isFinish);
    play.Tap("UIGamePause(Clone)/Button_Continue");
    play.Run(1.5s);
    EXPECT_TRUE(play.IsVisible("UIGameResurrection(Clone)"));
    play.Run(2s);
    play.Tap("UIGameResurrection(Clone)/Static_Image_Bg/Button_Close");
    play.Run(0.5s);
  }
}

TEST_F(NumberMerge, TheLastCardCantBeTakenBack) {
  StartWith(RoundOf(kQuiet, {1}));
  Drag({2, 2});
  play.Run(0.5s);
  play.Tap("Anchors_Up/Button_Pause");
  play.Run(0.4s);
  play.Tap("Button_Home");
  play.Run(0.4s);
  Start();
  EXPECT_EQ(Game().At({2, 2}).number, 2);
  EXPECT_TRUE(IsShownAsItIs());
  EXPECT_TRUE(play.IsVisible("UIGameResurrection(Clone)"));
}

// All along the end of a round, where one page opens over the keys of another.
TEST_F(NumberMerge, AHurriedFingerTapsTwice) {
  auto tapTwice = [&](const char* key, std::chrono::duration<double> between) {
    const engine::Vec2 place = play.ScreenPlace(key);
    play.TapAt(place);
    play.Run(between);
    play.TapAt(place);
    play.Run(1s);
  };
  for (auto between : {0.0s, 0.1s, 0.2s}) {
    Round last = RoundOf(kQuiet, {1});
    last.rewardDiamond = 2;
    StartAgainWith(last, 2);
    Drop({2, 2});
    play.Run(0.5s);
    tapTwice("Button_FirstBuyRes", between);
    EXPECT_EQ(player->GameToken, 25);
    EXPECT_EQ(Game().ReviveCount, 1);

    StartAgainWith(last, 1);
    Drop({2, 2});
    play.Run(2.5s);
    tapTwice("UIGameResurrection(Clone)/Static_Image_Bg/Button_Close", between);
    EXPECT_TRUE(play.IsVisible("UIGameMoreGems(Clone)"));
    tapTwice("UIGameMoreGems(Clone)/Static_Image_Bg/Button_Close", between);
    EXPECT_TRUE(play.IsVisible("UIGameResult(Clone)"));
    tapTwice("UIGameResult(Clone)/Static_Image_Bg/Button_Home", between);
    EXPECT_TRUE(play.IsVisible("UIGameStart(Clone)"));
  }
}

TEST_F(NumberMerge, DoubledDiamondsAreSeenBeforeTheNewBest) {
  Round last = RoundOf(kQuiet, {1});
  last.curScore = 500;
  last.rewardDiamond = 3;
  last.ReviveCount = 0;
  StartWith(last);
  Drop({2, 2});
  play.Run(0.5s);
  play.Tap("UIGameMoreGems(Clone)/Static_Image_Bg/Button_WatchAds");
  play.RunUntil([&] { return player->GameToken == 43; });
  play.Run(0.8s);
  EXPECT_TRUE(play.IsVisible("UIGameReward(Clone)"));
  EXPECT_FALSE(play.IsVisible("UIGameMoreGems(Clone)"));
  EXPECT_FALSE(play.IsVisible("UIGameNewRecord(Clone)"));
  play.Run(1s);
  EXPECT_TRUE(play.IsVisible("UIGameNewRecord(Clone)"));
}

TEST_F(NumberMerge, ANewBestIsCelebratedAlsoAfterAReviveAndAWayHome) {
  Round last = RoundOf(kQuiet, {1});
  last.curScore = 500;
  StartWith(last);
  Drop({2, 2});
  play.Run(0.5s);
  play.Tap("Button_FirstBuyRes");
  play.Run(1s);
  StartAgainWith(last, 0);
  Drop({2, 2});
  play.Run(0.6s);
  EXPECT_TRUE(play.IsVisible("UIGameNewRecord(Clone)"));
}

TEST_F(NumberMerge, EveryThirdRefusalBringsAnAd) {
  auto shown = [&] { return play.Get<ScriptedAds>()->Count("show interstitial"); };
  for (int visit = 0; visit < 3; ++visit) {
    play.Run(180s);
    const int before = shown();
    AdsControl::instance->object->Send("ShowAds");  // as a button of the scene would
    play.Run(1s);
    EXPECT_EQ(shown() - before, visit == 2) << visit;
    play.Close();
    play.Restart();
  }
}

TEST_F(NumberMerge, AnAdsRestCountsFromTheReturnToTheGame) {
  play.Run(0.2s);
  auto away = [&](double seconds) {
    const double before = Game().lastInterstitialDate;
    play.Pause();
    play.wallClock().Advance(seconds);
    play.Resume();
    return Game().lastInterstitialDate != before;
  };
  away(0);
  Game().lastInterstitialDate = play.wallClock().UtcNow();
  EXPECT_FALSE(away(100));
  EXPECT_TRUE(away(100));
  GameSdkManager::Instance()->SDKCallBack("FromType");
  EXPECT_FALSE(away(200)) << "back from an ad";
  EXPECT_TRUE(away(10)) << "only once";
}

TEST_F(NumberMerge, WordsFromAroundTheGame) {
  StartWith(RoundOf(kQuiet));
  struct Case {
    const char* words;
    int tokens;
    const char* page;
  };
  for (const Case& c : std::vector<Case>{{"Rewarded 0 TokenReward", 0, ""},
                                         {"Rewarded 1", 0, ""},
                                         {"Rewarded one TokenReward", 0, ""},
                                         {"Rewarded 1st TokenReward", 0, ""},
                                         {"Rewarded 1 FillCard", 0, ""},
                                         {"Interstitial", 0, ""},
                                         {"Interstitial LevelUp", 0, ""},
                                         {"", 0, ""},
                                         {"Rewarded 1 TokenReward", 1, "UIGameReward(Clone)"},
                                         {"Interstitial Pause", 0, "UIGamePause(Clone)"}}) {
    const int tokens = player->GameToken;
    play.Find("GameSdkManager")->Send("SDKCallBack", std::string(c.words));
    play.Frames(2);
    EXPECT_EQ(player->GameToken - tokens, c.tokens) << c.words;
    for (const char* page : {"UIGameReward(Clone)", "UIGamePause(Clone)", "UIGameResult(Clone)"}) {
      EXPECT_EQ(play.IsVisible(page), std::string_view(page) == c.page) << c.words << ": " << page;
    }
    play.Run(2.5s);
  }
}

}  // namespace
}  // namespace mergeblock
