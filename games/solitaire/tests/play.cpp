// The real game, played by a player's hands.
#include "engine/play.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/draw/camera.h"
#include "engine/draw/particles.h"
#include "engine/draw/screen.h"
#include "games/solitaire/card_controller.h"
#include "games/solitaire/gameplay_controller.h"
#include "games/solitaire/settings.h"
#include "games/solitaire/sounds.h"
#include "games/solitaire/tests/table_checks.h"
#include "hub/host/loader.h"
#include "hub_services/ads/scripted_ads.h"

namespace SolitaireVelisk {
namespace {

using engine::Play;
using namespace std::chrono_literals;

class Solitaire : public testing::Test {
 protected:
  // Past the tutorial of the first start, with all cards dealt.
  static void Open(Play& play) {
    if (play.IsVisible("Panels/Tutorial")) play.Tap("Tutorial/Sheet/Play");
    play.RunUntil([&] {
      return GameplayController::instance->state() == GameState::PLAYING && !Table().isDealingCards();
    });
    play.Run(0.4s);
  }
  static CardController& Table() { return *CardController::instance; }
  static const SolitaireVelisk::Table& Cards() { return Table().game().Cards(); }
  static Ref<Object> ObjectOf(const std::string& name) { return Table().FindCard(Named(name))->object; }

  // A table with these cards; all others are in the stock.
  static SavedData TableOf(std::array<std::string, kPlaces> columns,
                           std::array<int, kFoundations> heights = {}) {
    SavedData table;
    table.handData = NewDeck();
    auto take = [&](const CardData& card) {
      std::erase_if(table.handData, [&](const CardData& other) { return other.Is(card); });
    };
    for (int i = 0; i < kFoundations; ++i)
      table.foundationsData[size_t(i)] = Founded(Suits(i + 1), heights[size_t(i)]);
    for (int i = 0; i < kPlaces; ++i)
      table.placesData[size_t(i)] = SolitaireVelisk::Cards(columns[size_t(i)]);
    for (const Pile& pile : table.foundationsData) std::for_each(pile.begin(), pile.end(), take);
    for (const Pile& pile : table.placesData) std::for_each(pile.begin(), pile.end(), take);
    return table;
  }

  // Begins with a stored table.
  static engine::PlayOptions With(const SavedData& table, engine::Vec2 screen = {540, 960}) {
    return {.screenSize = screen, .beforeScene = [table](engine::App&) {
              static const std::string kMark = "isTutorialShowed";
              if (PlayerPrefsManager::HasKey(kMark)) return;
              PlayerPrefsManager::SetInt(kMark, 1);
              DataManagerStore store;
              CardsSaver(store).Save(table);
            }};
  }
  static engine::PlayOptions WithAds(const SavedData& table) {
    engine::PlayOptions options = With(table);
    options.beforeScene = [store = options.beforeScene](engine::App& app) {
      store(app);
      kivora::ScriptedAds::Start(app);
    };
    return options;
  }
};

// Every card lies on the screen where the table says, on the right side, and inside the screen.
testing::AssertionResult IsShownAsItLies(Play& play) {
  const CardController& table = *CardController::instance;
  const engine::Vec2 size = play.app().screen->Size();
  for (const CardData& card : NewDeck()) {
    Ref<Card> shown = table.FindCard(card);
    const Table::Spot spot = table.game().Cards().Find(card);
    const CardData& lies = table.game().Cards().PileAt(spot)[size_t(spot.index)];
    if (shown->_cc->isOpenNow() != lies.isOpen)
      return testing::AssertionFailure() << shown->object->Name() << " shows the wrong side";
    if (Distance(shown->position(), shown->GetRest().at) > 1)
      return testing::AssertionFailure() << shown->object->Name() << " is not where it belongs";
    for (const engine::Vec3& corner : shown->object->Corners()) {
      const engine::Vec2 at = engine::Camera::Main()->ToScreen(corner);
      if (at.x < 0 || at.y < 0 || at.x > size.x || at.y > size.y)
        return testing::AssertionFailure() << shown->object->Name() << " leaves the screen";
    }
  }
  return IsSound(table.game().Cards());
}

TEST_F(Solitaire, DealsDrawsTurnsOverAndDrawsTheSameAgain) {
  Play play("solitaire");
  Open(play);
  play.Shot("solitaire/deal");
  EXPECT_TRUE(IsShownAsItLies(play));
  int open = 0;
  for (const CardData& card : NewDeck()) open += Table().FindCard(card)->_cc->isOpenNow();
  EXPECT_EQ(open, 7);
  EXPECT_EQ(Cards().Hand().size(), 24u);

  std::vector<CardData> rounds[2];
  for (auto& round : rounds) {
    while (!Cards().Hand().empty()) {
      play.Tap("Table/Stock");
      round.push_back(Cards().Waste().back());
    }
    play.Run(0.3s);
    play.Tap("Table/Stock");
    play.Run(1s);
    play.Tap("Table/Stock");
    EXPECT_TRUE(Cards().Waste().empty()) << "it draws none before all have been turned over";
    play.Run(0.3s);
    EXPECT_TRUE(IsShownAsItLies(play)) << "but brings the rest at once";
  }
  EXPECT_EQ(rounds[0].size(), 24u);
  EXPECT_EQ(rounds[0], rounds[1]);
  EXPECT_TRUE(IsShownAsItLies(play));
  EXPECT_EQ(play.TextOf("Counts/Moves"), "50");
}

TEST_F(Solitaire, TheFirstDealWaitsUntilTheLessonIsClosed) {
  Play play("solitaire");
  auto dealt = [&] { return play.app().audio->PlayedCount("sounds/deal"); };
  play.Run(3s);
  play.TapAt({270, 700});  // beside its buttons
  play.Resize({1280, 720});
  play.Run(3s);
  EXPECT_EQ(dealt(), 0);
  for (const CardData& card : NewDeck())
    EXPECT_LT(Distance(Table().FindCard(card)->position(), Table()._waste->position()), 1);
  play.Tap("Tutorial/Sheet/Play");
  play.Run(5.5s);
  EXPECT_TRUE(Table().isDealingCards());
  play.Run(0.5s);
  EXPECT_FALSE(Table().isDealingCards());
  EXPECT_EQ(dealt(), 1);
  EXPECT_TRUE(IsShownAsItLies(play));
}

TEST_F(Solitaire, ADealCanBeCutShort) {
  Play play("solitaire");
  play.Tap("Tutorial/Sheet/Play");
  play.Run(1s);
  play.Shot("solitaire/dealing");
  play.TapAt({270, 700});
  EXPECT_FALSE(Table().isDealingCards());
  play.Run(0.5s);
  EXPECT_TRUE(IsShownAsItLies(play));

  Table().GenerateNewLevel(true);
  play.Run(2s);
  play.Resize({1280, 720});
  const Vec2 stock = play.ScreenPlace("Table/Stock");
  play.Run(0.5s);
  EXPECT_LT(Distance(play.ScreenPlace("Table/Stock"), stock), 1) << "the table fits in the first frame";
  EXPECT_TRUE(IsShownAsItLies(play)) << "each card has found its new place";
}

TEST_F(Solitaire, TheTouchThatShortensADealMovesNoCardButMayDragOneOrPressAButton) {
  Play play("solitaire", {}, With(TableOf({"S8", "c5 H7", "D9"})));
  auto begin = [&] {
    play.Restart();
    play.Run(1s);
    EXPECT_TRUE(Table().isDealingCards());
  };
  begin();
  play.Tap(ObjectOf("H7"));
  EXPECT_FALSE(Table().isDealingCards());
  EXPECT_EQ(Table().moves().value(), 0);
  begin();
  play.Tap("Table/Stock");
  EXPECT_TRUE(Cards().Waste().empty());
  begin();
  play.DragAt(play.ScreenPlace(ObjectOf("H7")), play.ScreenPlace(ObjectOf("S8")));
  EXPECT_EQ(Cards().Place(0), SolitaireVelisk::Cards("S8 H7"));
  begin();
  play.Tap("Tools/Undo");
  EXPECT_EQ(Cards().Place(0), SolitaireVelisk::Cards("S8"));
  play.Run(0.5s);
  EXPECT_TRUE(IsShownAsItLies(play));
}

TEST_F(Solitaire, ATapFindsTheCardsPlaceAndUndoBringsItBack) {
  Play play("solitaire", {}, With(TableOf({"S8", "c5 H7", "H2", "D9", "D6"}, {1})));
  Open(play);
  auto canUndo = [&] { return play.Find("Tools/Undo")->Get<engine::Button>()->interactable; };
  EXPECT_FALSE(canUndo());
  auto expect = [&](const char* what, int points, int moves) {
    play.Run(0.5s);
    EXPECT_EQ(play.TextOf("Counts/Points"), std::to_string(points)) << what;
    EXPECT_EQ(play.TextOf("Counts/Moves"), std::to_string(moves)) << what;
    EXPECT_TRUE(IsShownAsItLies(play)) << what;
  };
  const engine::Vec2 seven = play.ScreenPlace(ObjectOf("H7"));
  play.TapAt(seven);
  play.Run(0.13s);
  play.TapAt(seven);
  expect("on a column; a double tap moves no second card", 5, 1);
  EXPECT_TRUE(Cards().Place(1).back().isOpen) << "the covered card turns up";
  play.Tap(ObjectOf("H2"));
  expect("on a foundation", 15, 2);
  EXPECT_TRUE(canUndo());
  play.Tap("Tools/Undo");
  expect("back from the foundation", 5, 3);
  play.Tap("Tools/Undo");
  expect("the points of a column stay", 5, 4);
  EXPECT_FALSE(Cards().Place(1)[0].isOpen);
  EXPECT_FALSE(canUndo());
  const int refused = play.app().audio->PlayedCount("sounds/cannot");
  play.Tap("Tools/Undo");
  expect("nothing is left to undo", 5, 4);
  EXPECT_EQ(play.app().audio->PlayedCount("sounds/cannot"), refused + 1) << "and it says so";
  play.Tap(ObjectOf("S8"));
  play.Tap(ObjectOf("H7"));
  expect("without waiting for the first card", 15, 6);
  EXPECT_EQ(Cards().Place(3), SolitaireVelisk::Cards("D9 S8 H7"));

  const engine::Vec2 six = play.ScreenPlace(ObjectOf("D6"));
  play.TapAt(six);
  play.TapAt(six);
  EXPECT_GT(ObjectOf("D6")->LocalScale().y, 1.15f) << "it goes on saying that it has no other place";
}

TEST_F(Solitaire, ACardHeldByItsEdgeGoesWhereItLies) {
  Play play("solitaire", {}, With(TableOf({"H7", "S8"}, {1})));
  Open(play);
  play.Tap(ObjectOf("HA"));  // has no better place than its foundation
  play.Run(0.5s);
  EXPECT_EQ(Table().moves().value(), 0);
  const engine::Vec2 seven = play.ScreenPlace(ObjectOf("H7")), eight = play.ScreenPlace(ObjectOf("S8"));
  const float width = eight.x - seven.x;
  play.DragAt(seven - engine::Vec2{width * 0.4f, 0}, seven + engine::Vec2{width * 0.35f, 0});
  play.Run(0.5s);
  EXPECT_EQ(Cards().Place(1), SolitaireVelisk::Cards("S8 H7"));
}

TEST_F(Solitaire, ACardIsInTheHandInTheNextFrame) {
  Play play("solitaire", {}, With(TableOf({"S8 H7", "D9", "d5 C4"}, {})));
  Open(play);
  const engine::Vec2 eight = play.ScreenPlace("Column 1") + engine::Vec2{0, 30},
                     nine = play.ScreenPlace("Column 2");
  auto sizeOf = [&](const char* name) { return ObjectOf(name)->LocalScale().x; };

  play.PressAt(eight);
  play.Frames(1);
  EXPECT_GT(sizeOf("S8"), 1) << "it rises at once";
  play.MoveTo(nine + engine::Vec2{0, -50}, 0.2s);
  play.Shot("solitaire/held");
  EXPECT_NEAR(ObjectOf("S8")->Position().x, ObjectOf("D9")->Position().x, 0.1f) << "and follows";
  play.Release();
  play.Run(0.5s);
  EXPECT_EQ(Cards().Place(1), SolitaireVelisk::Cards("D9 S8 H7")) << "with the card that lies on it";
  EXPECT_TRUE(IsShownAsItLies(play));

  const int moves = Table().moves().value();
  for (engine::Vec2 refused :
       {play.ScreenPlace("Column 2"), play.ScreenPlace("Table/Stock"), engine::Vec2{270, 300}, eight}) {
    play.DragAt(play.ScreenPlace(ObjectOf("C4")), refused);
    play.Run(0.5s);
    EXPECT_TRUE(IsShownAsItLies(play)) << "it goes back";
  }
  EXPECT_EQ(Table().moves().value(), moves);
  EXPECT_EQ(Cards().Place(2), SolitaireVelisk::Cards("d5 C4"));

  const engine::Vec2 before = ObjectOf("CK")->LocalPosition().xy();
  EXPECT_EQ(Cards().Hand().back(), Named("cK"));
  play.PressAt(play.ScreenPlace("Table/Stock"));
  play.Frames(1);
  EXPECT_NE(ObjectOf("CK")->LocalPosition().xy(), before) << "so does the stock";
  play.Release();

  Table().FindCard(Named("C4"))->_liftTime = 0;
  play.PressAt(play.ScreenPlace(ObjectOf("C4")));
  play.app().clock.scale = 0;  // as in the frame in which an ad ends
  play.Frames(1);
  play.app().clock.scale = 1;
  play.Frames(1);
  EXPECT_GT(sizeOf("C4"), 1);
}

TEST_F(Solitaire, WhatIsHeldGoesBackWhenADialogOrAnAdOpens) {
  Play play("solitaire", {}, With(TableOf({"H7", "S8"}, {})));
  Open(play);
  const auto before = Table().timeCounter().current();
  const Ref<Object> dialog = play.Find("Panels/Deal"), ad = Object::Create("Ad");
  const std::function<void()> interruptions[] = {[&] { dialog->SetActive(true); },
                                                 [&] { play.app().HoldAllBut(ad); }};
  for (const auto& interrupt : interruptions) {
    play.PressAt(play.ScreenPlace(ObjectOf("H7")));
    play.MoveTo(play.ScreenPlace(ObjectOf("S8")));
    interrupt();
    play.Run(20s);
    play.Release();
    dialog->SetActive(false);
    play.app().HoldAllBut(nullptr);
    play.Run(0.5s);
    EXPECT_EQ(Table().moves().value(), 0);
    EXPECT_TRUE(IsShownAsItLies(play));
  }
  EXPECT_LT(Table().timeCounter().current() - before, 25s) << "the time of an ad doesn't count";
}

TEST_F(Solitaire, AWonGameIsCountedOnceAndNeverComesBack) {
  Play play("solitaire", {}, With(TableOf({"HK", "SK", "DK", "C0", "CJ", "CQ", "CK"}, {12, 12, 12, 9})));
  Open(play);
  DataManager::instance->SetBool("_lastGameMode", true);  // of a deal of all cards
  play.RunUntil([&] { return play.IsVisible("Panels/Finish"); });
  play.Run(0.5s);
  play.Tap("Finish/Sheet/Yes");
  play.Run(0.5s);
  for (const char* key : {"Undo", "Hint"})
    EXPECT_FALSE(play.Find(engine::Join("Tools/", key))->Get<engine::Button>()->interactable)
        << key << " as long as cards go up";
  play.Run(2.7s);
  play.Shot("solitaire/win");
  play.Tap("Tools/Deal");
  play.Run(4s);
  EXPECT_FALSE(play.IsVisible("Panels/Results")) << "one window after the other";
  play.Tap("Deal/Sheet/Keep");
  play.RunUntil([&] { return play.IsVisible("Panels/Results"); });
  play.Run(0.8s);
  play.Shot("solitaire/results");
  for (const char* star : {"Left/On", "Middle/On", "Right/On"}) EXPECT_TRUE(play.IsVisible(star));
  EXPECT_EQ(play.TextOf("Results/Sheet/Title"), "YOU WON");
  EXPECT_EQ(play.TextOf("Results/Sheet/Score"), engine::Grouped(3070));
  EXPECT_TRUE(play.IsVisible("Results/Sheet/New best"));
  EXPECT_EQ(play.TextOf("Results/Sheet/Moves/Now"), "7");
  EXPECT_EQ(play.TextOf("Results/Sheet/Time/Best/Number"), play.TextOf("Results/Sheet/Time/Now"));

  play.Tap("Results/Sheet/Menu");
  play.Run(0.5s);
  play.Tap("Pause/Sheet/Go on");
  play.Run(0.5s);
  EXPECT_TRUE(play.IsVisible("Panels/Results")) << "there is no table to go back to";
  play.Close();
  play.Restart();
  Open(play);
  EXPECT_EQ(Cards().Hand().size(), 24u) << "a new deal";
  EXPECT_TRUE(Table()._lastGameModeIsRandom()) << "of the same kind";
  EXPECT_EQ(Table().points().value(), 0);
  EXPECT_EQ(Table().pointsBest().value(), 3070);
  EXPECT_EQ(PlayerPrefsManager::GetInt("pointsBest"), 3070) << "what the hub's tile shows";
  PlayerPrefsManager::DeleteKey("pointsBest");
  play.Restart();
  EXPECT_EQ(PlayerPrefsManager::GetInt("pointsBest"), 3070) << "also for who comes with an older save";
}

TEST_F(Solitaire, AWinCountsAlsoForWhoDealsAnewAtOnce) {
  Play play("solitaire", {}, With(TableOf({"HK"}, {12, 13, 13, 13})));
  Open(play);
  play.Tap(ObjectOf("HK"));
  play.Run(0.5s);
  EXPECT_FALSE(play.Find("Tools/Hint")->Get<engine::Button>()->interactable) << "nothing is left to be shown";
  play.Tap("Tools/Deal");
  play.Run(2s);
  EXPECT_FALSE(Table().isWon());
  play.Tap("Deal/Sheet/Shuffled");
  EXPECT_EQ(Table().pointsBest().value(), 3010);
  EXPECT_EQ(Table().points().value(), 0);
}

TEST_F(Solitaire, AWinKeepsItsTimeWhenThePlayerLeavesBeforeItIsCelebrated) {
  for (bool isForTheCatalogue : {true, false}) {
    Play play("solitaire", {}, With(TableOf({"HK", "SK"}, {12, 12, 13, 13})));
    Open(play);
    play.RunUntil([&] { return play.CanTap("Finish/Sheet/No"); });
    play.Run(0.3s);
    play.Tap("Finish/Sheet/No");
    play.Run(31s);
    for (const char* card : {"SK", "HK"}) {
      play.Tap(ObjectOf(card));
      play.Run(0.3s);
    }
    if (isForTheCatalogue) hub->onReturnBegins();
    play.Kill();
    play.wallClock().Advance(3600);
    play.Restart();
    play.RunUntil([&] { return play.IsVisible("Panels/Results"); });
    EXPECT_EQ(Table().pointsBest().value(), 3020);
    EXPECT_LT(Table().timeCounter().best(), 60s);
  }
}

TEST_F(Solitaire, TheResultsLeadToANewDeal) {
  Play play("solitaire", {}, With(TableOf({"HK"}, {12, 13, 13, 13})));
  Open(play);
  play.Tap(ObjectOf("HK"));
  play.RunUntil([&] { return play.CanTap("Results/Sheet/Again"); });
  play.Tap("Results/Sheet/Again");
  play.Run(8s);
  EXPECT_FALSE(play.IsVisible("Panels/Results"));
  play.Tap("Table/Stock");
  EXPECT_EQ(Cards().Hand().size(), 23u);
}

TEST_F(Solitaire, ANewDealEndsAllThatTheOldOneDid) {
  // In the middle of finishing by itself, and while the cards of a won game fly away.
  struct Case {
    SavedData table;
    std::function<bool()> when;
  };
  for (const Case& c :
       {Case{TableOf({"HK"}), [] { return Table().moves().value() == 3; }},
        Case{TableOf({"HK", "SK", "DK", "CK"}, {12, 12, 12, 12}), [] { return Table().isWon(); }}}) {
    Play play("solitaire", {}, With(c.table));
    Open(play);
    play.RunUntil([&] { return play.IsVisible("Panels/Finish"); });
    play.Run(0.3s);
    play.Tap("Finish/Sheet/Yes");
    play.RunUntil(c.when);
    play.Tap("Tools/Deal");
    play.Run(0.3s);
    play.Tap("Deal/Sheet/Shuffled");
    play.Run(8s);
    EXPECT_EQ(Table().moves().value(), 0);
    EXPECT_EQ(Cards().Hand().size(), 24u);
    EXPECT_FALSE(play.IsVisible("Panels/Results"));
    EXPECT_NE(play.TextOf("Head/Time"), "0:00") << "the clock runs";
  }
}

TEST_F(Solitaire, TheTableIsThereAgainAfterEveryWayToLeave) {
  Play play("solitaire", {}, With(TableOf({"S8", "c5 H7", "H2", "D9"}, {1})));
  Open(play);
  using Leave = void (*)(Play&);
  const Leave ways[] = {[](Play& p) { p.Close(); }, [](Play& p) { p.Kill(); },
                        [](Play&) { hub->onReturnBegins(); }};
  play.Tap(ObjectOf("H7"));
  for (Leave leave : ways) {
    play.Tap("Table/Stock");
    const SolitaireVelisk::Table before = Cards();
    const int moves = Table().moves().value(), points = Table().points().value();
    leave(play);
    play.Restart();
    Open(play);
    EXPECT_EQ(play.app().audio->PlayedCount("sounds/step-6"), 0) << "no card came home just now";
    EXPECT_EQ(Cards(), before);
    EXPECT_EQ(Table().moves().value(), moves);
    EXPECT_EQ(Table().points().value(), points);
    EXPECT_TRUE(IsShownAsItLies(play));
  }
  play.Tap("Tools/Undo");
  EXPECT_EQ(Cards().Place(1), SolitaireVelisk::Cards("c5 H7")) << "moves can still be taken back";

  play.Tap("Tools/Deal");
  play.Run(0.4s);
  play.Tap("Deal/Sheet/Shuffled");
  play.Run(0.3s);
  const SolitaireVelisk::Table dealt = Cards();
  play.Kill();
  play.Restart();
  Open(play);
  EXPECT_EQ(Cards(), dealt) << "even in the middle of a deal";
}

// Somebody who taps and drags about at random, and a program that ends at any moment.
TEST_F(Solitaire, NothingIsLostWheneverTheProgramIsKilled) {
  Play play("solitaire");
  Open(play);
  std::mt19937 chance(7);
  auto at = [&] { return engine::Vec2{float(chance() % 540), float(130 + chance() % 700)}; };
  for (int life = 0; life < 200; ++life) {
    if (Table().isDealingCards()) play.TapAt({270, 700});  // all lie at once
    for (int action = int(chance() % 8); action >= 0; --action) {
      switch (chance() % 6) {
        case 0:
          play.TapAt(play.ScreenPlace("Table/Stock"));
          break;
        case 1:
          play.DragAt(at(), at(), 0.1s);
          break;
        case 2:
          Table().Undo();
          break;
        default:
          if (auto moves = Table().FindMoves(); !moves.empty()) {
            const Ref<Card> card = Table().FindCard(moves[chance() % moves.size()].card);
            if (card->GetData().isOpen) play.TapAt(play.ScreenPlace(card->object));
          }
      }
      play.Frames(int(chance() % 20));
    }
    if (life % 50 == 49) Table().GenerateNewLevel(true);
    play.Frames(int(chance() % 10));
    const SolitaireVelisk::Table before = Cards();
    play.Kill();
    play.Restart();
    ASSERT_EQ(Cards(), before) << "life " << life;
    ASSERT_TRUE(IsSound(Cards())) << "life " << life;
    if (life % 20 == 0) {
      Open(play);
      ASSERT_TRUE(IsShownAsItLies(play)) << "life " << life;
    }
  }
}

TEST_F(Solitaire, DamagedFilesNeverKeepTheGameFromStarting) {
  Play play("solitaire");
  Open(play);
  play.Tap("Table/Stock");
  play.Close();
  const std::filesystem::path folder =
      std::filesystem::path(play.app().options.dataFolder) / "SolitaireVelisk_data";
  std::vector<std::filesystem::path> files;
  for (const auto& file : std::filesystem::directory_iterator(folder)) files.push_back(file.path());
  EXPECT_GT(files.size(), 15u);
  for (const auto& file : files) std::ofstream(file) << "damaged";
  play.ExpectError("begins anew");
  play.Restart();
  Open(play);
  EXPECT_TRUE(IsShownAsItLies(play));
  EXPECT_TRUE(std::filesystem::exists(files.front().string() + ".damaged"));
}

TEST_F(Solitaire, AFullDiskBringsNoOlderCards) {
  Play play("solitaire");
  Open(play);
  const std::string folder = play.app().options.dataFolder + "/SolitaireVelisk_data";
  std::filesystem::remove_all(folder);
  std::ofstream(folder) << "in the way";
  play.ExpectError("not saved");
  Table().GenerateNewLevelLastType();
  Open(play);
  const SolitaireVelisk::Table dealt = Cards();
  play.Tap("Table/Stock");
  play.Run(0.5s);
  DataManagerStore store;  // as after a visit to the catalogue
  Game game;
  ASSERT_TRUE(game.Restore(CardsSaver(store).LoadSaveData()));
  EXPECT_EQ(game.Cards(), Cards());
  Table().LoadLastDraw();
  Open(play);
  EXPECT_EQ(Cards(), dealt);
}

TEST_F(Solitaire, SettingsCountFromTheNextMoveOn) {
  Play play("solitaire", {}, With(TableOf({"S8", "c5 H7", "H2", "D9"}, {1})));
  Open(play);
  play.Tap("Screen/Pause");
  play.Run(0.4s);
  const std::string time = play.TextOf("Head/Time");
  play.Run(5s);
  EXPECT_EQ(play.TextOf("Head/Time"), time) << "the clock rests";
  play.Tap("Pause/Sheet/Settings");
  play.Run(0.4s);
  for (const char* row : {"Draw", "Drag", "Tap", "Hints", "Sound"})
    play.Tap(engine::Join("Rows/", row, "/Switch"));
  const Ref<SettingsController> settings = SettingsController::instance;
  EXPECT_FALSE(settings->sett_isAutoHints.value());
  EXPECT_FALSE(settings->sett_isSound.value());
  EXPECT_FALSE(settings->sett_isTapToMove.value());
  EXPECT_TRUE(settings->sett_isDragCard.value()) << "one way to move is left";
  play.Tap("Settings/Sheet/Done");
  play.Run(0.4s);

  play.Tap("Table/Stock");
  play.Run(0.5s);
  EXPECT_EQ(Cards().Waste().size(), 3u);
  play.Tap(ObjectOf("H7"));
  play.Run(0.5s);
  EXPECT_EQ(Cards().Place(1).size(), 2u) << "a tap does nothing now";

  play.Tap("Screen/Pause");
  play.Run(0.4s);
  play.Tap("Pause/Sheet/Cards");
  play.Run(0.4s);
  play.Tap("Row/Skin 1");
  const Ref<engine::Sprite> before = Table().FindCard(Named("HK"))->sprite();
  play.Tap("Skins/Sheet/Done");
  play.Run(0.4s);
  EXPECT_NE(Table().FindCard(Named("HK"))->sprite(), before);
  play.Shot("solitaire/woodland");
  DataManager::instance->SetInt("cardFacesIndex", 7);
  play.Restart();
  Open(play);
  EXPECT_EQ(Table().FindCard(Named("HK"))->sprite()->Name(), "pictures/cards/classic/hk") << "no such look";
}

TEST_F(Solitaire, TheFirstHintIsFreeAndTheNextCostsAVideo) {
  Play play("solitaire", {}, WithAds(TableOf({"S8", "c5 H7", "D9"})));
  Open(play);
  auto videos = [&] { return play.Get<kivora::ScriptedAds>()->Count("show rewarded"); };
  play.Tap("Tools/Hint");
  play.Run(0.5s);
  play.Shot("solitaire/hint");
  EXPECT_TRUE(Table().isHintShowing());
  EXPECT_EQ(play.TextOf("HintText/Label"), "<color=black>♠8</color> to <color=red>♦9</color>");
  EXPECT_EQ(videos(), 0);
  play.Run(4s);
  EXPECT_FALSE(Table().isHintShowing());
  EXPECT_FALSE(play.IsVisible("Panels/HintText"));
  EXPECT_TRUE(play.IsVisible("Hint/Video"));

  play.Tap("Tools/Hint");
  play.Run(1s);
  EXPECT_EQ(videos(), 1);
  EXPECT_TRUE(Table().isHintShowing());
}

TEST_F(Solitaire, AsksForAnAdWithEveryMove) {
  Play play("solitaire", {}, WithAds(TableOf({"S8", "c5 H7", "D9"})));
  Open(play);
  auto asked = [&] {
    return std::count_if(play.Logged().begin(), play.Logged().end(),
                         [](const engine::LogLine& line) { return line.text.starts_with("### ADSC inter"); });
  };
  const auto before = asked();
  play.Tap(ObjectOf("S8"));
  play.Run(3s);
  EXPECT_EQ(asked(), before + 1);
  SettingsController::instance->sett_isThreeCardMove.SetValue(true);
  play.Tap("Table/Stock");
  play.Run(3s);
  EXPECT_EQ(asked(), before + 4) << "one for each card";

  while (!Cards().Hand().empty()) {
    play.Tap("Table/Stock");
    play.Run(1s);
  }
  const auto drawn = asked();
  const int heard = play.app().audio->PlayedCount("sounds/card-place");
  play.Tap("Table/Stock");
  play.Run(1s);
  EXPECT_EQ(asked(), drawn + 2) << "for the move, and for turning the waste over";
  EXPECT_EQ(play.app().audio->PlayedCount("sounds/card-place"), heard + 1);
}

TEST_F(Solitaire, SoundsFollowTheSwitchAndShareSixSources) {
  Play play("solitaire", {}, With(TableOf({"S8", "c5 H7", "D9"})));
  Open(play);
  const Ref<AudioController> audio = AudioController::instance;
  for (int i = 0; i < 9; ++i) audio->PlayGameWin();
  const auto sources = audio->object->GetAll<engine::AudioSource>();
  EXPECT_EQ(sources.size(), AudioController::POOL_LIMIT + 1);
  EXPECT_TRUE(sources.front()->IsPlaying());
  SettingsController::instance->sett_isSound.SetValue(false);
  for (const Ref<engine::AudioSource>& source : sources) EXPECT_FALSE(source->IsPlaying());
  const int played = play.app().audio->PlayedCount("sounds/card-place");
  play.Tap("Table/Stock");
  EXPECT_EQ(play.app().audio->PlayedCount("sounds/card-place"), played);
}

TEST_F(Solitaire, TheClockCountsTheTimeInTheCatalogueButNotThatOfAClosedProgram) {
  Play play("hub", "EverythingOpen", With(TableOf({"S8", "c5 H7", "D9"})));
  auto enter = [&] {
    const Ref<kivora::Loader> host = kivora::Loader::instance;
    host->LoadGame(host->GetGameEntryByName("SolitaireVelisk"), true);
    play.RunUntil([&] { return host->isPlayingGame(); });
    Open(play);
    play.Run(1s);
  };
  enter();
  play.Close();
  play.wallClock().Advance(3600);
  play.Restart();
  enter();
  EXPECT_LT(Table().timeCounter().current(), 10s);
  kivora::Loader::instance->BackToMainMenu(1.5f);
  play.RunUntil([] { return !kivora::Loader::instance->isReturning(); });
  play.wallClock().Advance(3600);
  enter();
  EXPECT_GE(Table().timeCounter().current(), 3600s);
  EXPECT_EQ(play.TextOf("Head/Time").substr(0, 4), "1:0:");

  Table().timeCounter().Save();
  DataManager::instance->WriteFile("", "TimeCounter_timeMark");
  EXPECT_LT(TimeCounter(false, false, true).current(), 3700s) << "it is not known since when it ran";
}

TEST_F(Solitaire, TheClockRestsWhileAnotherWindowHasTheKeyboard) {
  Play play("solitaire", {}, WithAds(TableOf({"S8", "c5 H7", "D9"})));
  Open(play);
  play.Tap(ObjectOf("S8"));
  play.Run(1s);
  const SolitaireVelisk::Table left = Cards();
  auto leave = [&] {
    const auto before = Table().timeCounter().current();
    play.app().SetAway(true);
    play.Run(20s);
    EXPECT_LT(Table().timeCounter().current() - before, 1s);
  };
  leave();
  play.Kill();
  play.Restart();
  EXPECT_EQ(Cards(), left);
  EXPECT_LT(Table().timeCounter().current(), 5s) << "nor does it count after that";

  Table().GenerateNewLevel(true);
  play.Run(0.5s);
  const std::vector<std::string> adsBefore = play.Get<kivora::ScriptedAds>()->calls;
  leave();
  EXPECT_FALSE(Table().isDealingCards()) << "it was dealt meanwhile";
  play.app().SetAway(false);
  play.Run(3s);
  EXPECT_GE(Table().timeCounter().current(), 2900ms);
  EXPECT_EQ(play.Get<kivora::ScriptedAds>()->calls, adsBefore) << "no ad for coming back";
}

TEST_F(Solitaire, SaysWhenNoMoveIsLeftUnlessOneIsTakenBack) {
  // All open cards are red, but for the one that has a place to go.
  SavedData table = TableOf({"d9 S3", "H4", "H6", "H8", "H0", "HQ", "DK"});
  std::move(table.handData.begin(), table.handData.end(),
            std::inserter(table.placesData[6], table.placesData[6].begin()));
  table.handData.clear();
  Play play("solitaire", {}, With(table));
  Open(play);
  play.Tap(ObjectOf("S3"));
  play.Run(4s);
  play.Tap("Tools/Undo");
  play.Run(10s);
  EXPECT_FALSE(play.IsVisible("Panels/No more moves"));
  play.Tap(ObjectOf("S3"));
  play.Run(7s);
  EXPECT_TRUE(play.IsVisible("Panels/No more moves"));
  play.Tap("No more moves/Sheet/Look");
  play.Run(0.5s);
  play.Tap("Tools/Hint");
  play.Run(0.5s);
  EXPECT_TRUE(play.IsVisible("Panels/No more moves")) << "a hint says so at once";
  play.Tap("No more moves/Sheet/Deal");
  Open(play);
  EXPECT_EQ(Cards().Hand().size(), 24u);
}

TEST_F(Solitaire, WithThreeCardsDrawnAGameIsLostOnceNothingUsefulComesUp) {
  // The three of clubs could move, but comes up with two others on it.
  const SavedData table = AllRed("", "d5 d6 c3");
  Play play("solitaire", {}, With(table));
  Open(play);
  play.Run(8s);
  EXPECT_FALSE(play.IsVisible("Panels/No more moves"));
  SettingsController::instance->sett_isThreeCardMove.SetValue(true);
  play.Tap("Tools/Hint");
  play.Run(0.5s);
  EXPECT_TRUE(play.IsVisible("Panels/No more moves")) << "a hint doesn't send for that card";
  play.Tap("No more moves/Sheet/Look");
  play.Run(0.5s);
  play.Tap("Table/Stock");
  play.Run(7s);
  EXPECT_TRUE(play.IsVisible("Panels/No more moves"));
  play.Shot("solitaire/lost");
}

// Thirteen open cards on six covered ones: the longest column there is.
const std::string kLongest = "s2 s3 s4 s5 s6 s7 SK HQ SJ H0 S9 H8 C7 H6 C5 H4 C3 H2 CA";

TEST_F(Solitaire, EverythingIsSeenOnEveryScreen) {
  struct Size {
    const char* name;
    engine::Vec2 pixels;
  };
  for (const Size& size : {Size{"upright", {540, 960}}, Size{"tall", {540, 1170}}, Size{"square", {800, 800}},
                           Size{"wide", {1600, 900}}}) {
    SCOPED_TRACE(size.name);
    const std::string folder = std::string("solitaire/") + size.name;
    Play play("solitaire", {}, With(TableOf({kLongest, "d5 DK", "", "d6 d7 HK"}, {0, 0, 4, 0}), size.pixels));
    Open(play);
    for (int i = 0; i < 3; ++i) play.Tap("Table/Stock");
    play.Run(0.5s);
    EXPECT_TRUE(IsShownAsItLies(play));
    play.Shot(folder + "/long");
    play.Tap(ObjectOf("CA"));
    play.Run(0.35s);
    const Ref<engine::Particles> burst = play.app().scenes->Find<engine::Particles>();
    ASSERT_TRUE(burst);
    EXPECT_EQ(burst->object->LocalScale(), Table()._fitter->object->LocalScale()) << "or the card hides it";
    Ref<Object> panels = play.Find("Screen/Panels");
    for (const Ref<Object>& panel : panels->Children()) {
      if (!panel->Get<engine::Popup>()) continue;
      panel->SetActive(true);
      play.Run(1.2s);
      for (const Ref<engine::Text>& text : play.app().scenes->FindAll<engine::Text>())
        EXPECT_FALSE(text->IsCut()) << text->object->Path() << " \"" << text->text << "\"";
      play.Shot(folder + "/" + panel->Name());
      panel->SetActive(false);
    }
    play.Find("Panels/Tutorial")->SetActive(true);
    for (const char* step : {"2", "3", "4"}) {
      play.Tap("Tutorial/Sheet/Next");
      play.Run(2s);
      EXPECT_TRUE(play.IsVisible(std::string("Film/") + step));
      play.Shot(folder + "/Tutorial " + step);
    }
  }
}

}  // namespace
}  // namespace SolitaireVelisk
