#include "games/brick_volley/spare/second_shelf.h"
#include "games/brick_volley/tests/player.h"

namespace ballhit {
namespace {

TEST_F(Player, BuysSkinsAndWearsThem) {
  ScoreHandler::instance->SetSpecialPoints(1000);
  play.Tap("Menu/Keys/Shop");
  play.Run(0.2s);
  const struct {
    const char* skin;
    int coinsAfter;
    const char* worn;
  } taps[] = {{"Tiles/berry", 800, "berry"}, {"Tiles/ring", 400, "ring"},   {"Tiles/star", 400, "ring"},
              {"Tiles/berry", 400, "berry"}, {"Tiles/berry", 400, "berry"}, {"Tiles/ball", 400, "ball"},
              {"Tiles/ring", 400, "ring"}};
  for (const auto& tap : taps) {
    play.Tap(tap.skin);
    play.Run(0.1s);
    EXPECT_EQ(ScoreHandler::instance->SpecialPoints(), tap.coinsAfter) << tap.skin;
    EXPECT_EQ(Skin::SkinCurrentName(), tap.worn) << tap.skin;
    EXPECT_EQ(play.IsVisible("Shop/NotEnough"), std::string(tap.skin) == "Tiles/star");
    play.Run(2s);
  }
  play.Tap("Shop/Video");
  play.Run(0.5s);
  EXPECT_EQ(ScoreHandler::instance->SpecialPoints(), 420);
  play.Resize({1600, 900});
  play.Frames(2);
  EXPECT_NEAR(play.Find("Shop/Band")->Size().x, play.Find("Screen/Shop")->Size().Length(), 1)
      << "from corner to corner";

  play.Close();
  play.Restart();
  StartGame();
  EXPECT_EQ(play.Get<Ball>()->currentBallSpriteName, "ring");
  EXPECT_EQ(ShopHandler::GetBoughtItemsNames(), (std::vector<std::string>{"berry", "ring"}));

  Stage().onLoaded.Add([](const std::string&) { ShopHandler::instance->skins.resize(1); });
  Stage().Reload();
  play.Frames(5);
  EXPECT_EQ(play.Get<Ball>()->currentBallSpriteName, "ball") << "the only look needs no choice";
}

TEST_F(Player, FindsMoreSkinsOnASecondShelf) {
  const auto addShelf = [this] {
    const Ref<ShopHandler> shop = ShopHandler::instance;
    const Ref<Object> home = play.Find("Screen/Shop");
    const Ref<ShopManager> shelf = home->Add<ShopManager>();
    for (const char* picture : {"common/icons/coin", "common/icons/heart", "common/icons/crown"})
      shelf->skins.push_back(Stage().Home()->Load<Sprite>(picture));
    shelf->tileContainer = Object::Create("Shelf", home);
    shelf->tile = shop->tile;
    ScoreHandler::instance->SetSpecialPoints(250);
    play.Tap("Menu/Keys/Shop");
    play.Run(0.3s);
  };
  addShelf();
  const struct {
    const char* skin;
    int coinsAfter;
  } taps[] = {{"heart", 250}, {"crown", 50}};
  for (const auto& tap : taps) {
    play.Find("Shelf")->Child(tap.skin)->Get<Skin>()->BuySkin();
    EXPECT_EQ(ScoreHandler::instance->SpecialPoints(), tap.coinsAfter) << tap.skin;
    EXPECT_EQ(Skin::SkinCurrentName(), tap.skin);
  }
  play.Close();
  play.Restart();
  addShelf();
  EXPECT_EQ(ShopHandler::instance->shopItemToUse->object->Name(), "crown") << "it is still worn";

  PlayerPrefsManager::DeleteKey("SHOPITEMTOUSE");
  Stage().onLoaded.Add([](const std::string&) { ShopHandler::instance->skins.clear(); });
  Stage().Reload();
  play.Frames(2);
  addShelf();
  EXPECT_EQ(play.Get<Ball>()->currentBallSpriteName, "coin") << "the only shelf has a look for the balls";
}

TEST_F(Player, CanPlayAtOnceAfterTheShop) {
  play.Tap("Menu/Keys/Shop");
  play.Run(0.5s);
  play.Key(Key::kEscape);
  play.Tap("Menu/Play");
  play.Key(Key::kEscape);  // the shop still fades away
  play.Run(1s);
  Shoot(10);
  EXPECT_EQ(BallsInFlight(), 1);
}

TEST_F(Player, KeepsTheSoundSwitchAndSeesTheTutorialOnce) {
  Tamrook::Scripts::PlayerPrefsManager::SetInt("TUTORIALSHOWN", 0);
  play.Tap("Menu/Play");
  play.Run(0.5s);
  const double halted = Time().now;
  play.Run(0.5s);
  EXPECT_EQ(Time().now, halted);
  play.Tap("Tutorial/Sheet/GoOn");
  play.Run(0.5s);
  play.Tap("Game/Pause");
  play.Run(0.5s);
  play.Tap("Pause/Sheet/Rows/Sound/Switch");
  play.Run(0.5s);
  play.Tap("Pause/Sheet/Leave");
  play.Run(0.5s);
  play.Close();
  play.Restart();
  play.Tap("Menu/Play");
  play.Run(0.5s);
  EXPECT_FALSE(play.IsVisible("Tutorial/Sheet/GoOn"));
  EXPECT_FALSE(play.app().audio->effectsOn);
}

}  // namespace
}  // namespace ballhit
