// The home screen, the settings and the shop.
#include "engine/device/wall_clock.h"
#include "games/target_throw/background.h"
#include "games/target_throw/tests/player.h"

namespace arrows {
namespace {

class Visitor : public testing::Test {
 protected:
  Visitor() { play.Run(0.6s); }
  static KnifeShop& Shop() { return *KnifeShop::instance; }
  void OpenShop(int apples) {
    GameManager::SetApple(apples);
    play.Tap("Screen/Shop");
    play.Run(0.3s);
  }
  Play play{"target_throw", "HomeScene", WithAds()};
};

TEST_F(Visitor, TakesAGiftEveryEightHours) {
  EXPECT_EQ(play.TextOf("Gift/Face/Row/Label"), "READY!");
  play.Tap("Screen/Gift");
  const int gift = GameManager::Apple();
  EXPECT_GE(gift, 40);
  EXPECT_LT(gift, 70);
  EXPECT_EQ(play.TextOf("Apples/Counter/Label"), Join(gift));
  play.Run(1.1s);
  EXPECT_EQ(play.TextOf("Gift/Face/Row/Label"), "07:59:59");
  play.Run(1.5s);
  play.Tap("Screen/Gift");
  EXPECT_EQ(GameManager::Apple(), gift);

  play.Restart();
  play.wallClock().Advance(8 * 3600);
  play.Run(1.2s);
  play.Tap("Screen/Gift");
  EXPECT_GT(GameManager::Apple(), gift);

  play.wallClock().Advance(-240 * 3600);  // the clock was wrong
  play.Run(2.1s);
  EXPECT_EQ(play.TextOf("Gift/Face/Row/Label"), "07:59:59");
}

TEST(Gift, WaitsForANewPlayer) {
  PlayOptions options = WithAds();
  options.beforeScene = [start = options.beforeScene](App& app) {
    start(app);
    app.wallClock = std::make_shared<SystemClock>();  // goes on between two looks at it
  };
  Play play("target_throw", "HomeScene", options);
  play.Run(1.5s);
  EXPECT_EQ(play.TextOf("Gift/Face/Row/Label"), "READY!");
  EXPECT_TRUE(play.Get<MainMenu>()->giftButton->interactable);
}

TEST_F(Visitor, CanReadHowManyApplesThereAre) {
  GameManager::SetApple(123'456);
  EXPECT_EQ(play.TextOf("Apples/Counter/Label"), "123K") << "six digits don't fit";
}

TEST_F(Visitor, EarnsApplesWithAVideo) {
  auto& ads = *play.Get<kivora::ScriptedAds>();
  EXPECT_EQ(play.TextOf("Watch/Face/Row/Label"), "AND GET + 30");
  ads.shows.push_back({.isRewarded = false});
  play.Tap("Video/Watch");
  play.Run(1.5s);
  EXPECT_EQ(GameManager::Apple(), 0);
  play.Tap("Video/Watch");
  play.Run(1.5s);
  EXPECT_EQ(GameManager::Apple(), 30);
  EXPECT_FALSE(play.IsVisible("Video/Watch"));
  EXPECT_TRUE(play.IsVisible("Video/Rest"));
}

TEST_F(Visitor, SwitchesSoundAndVibration) {
  play.Tap("Screen/Settings");
  play.Run(0.4s);
  play.Tap("Setting/Window/Sheet/Sound/Switch");
  play.Tap("Setting/Window/Sheet/Vibration/Switch");
  play.Tap("Setting/Window/Sheet/Done");
  play.Restart();
  play.Run(0.5s);
  EXPECT_FALSE(GameManager::Sound());
  EXPECT_FALSE(play.app().audio->effectsOn);
  SoundManager::playVibrate();
  EXPECT_TRUE(play.device().vibrations.empty());
  play.Tap("Screen/Settings");
  play.Run(0.4s);
  play.Tap("Setting/Window/Sheet/Sound/Switch");
  EXPECT_TRUE(play.app().audio->effectsOn);
}

TEST_F(Visitor, AsksBeforeTheBackKeyLeaves) {
  play.Tap("Screen/Settings");
  play.Run(0.4s);
  play.Key(Key::kEscape);
  play.Run(0.4s);
  EXPECT_FALSE(play.IsVisible("Setting/Window"));
  EXPECT_FALSE(Toast::instance->IsShowing()) << "that press was the window's";
  play.Key(Key::kEscape);
  play.Run(0.2s);
  EXPECT_EQ(play.TextOf("Toast/Background/Message"), "Press again to exit game");
}

TEST_F(Visitor, AKnifeThatIsNotInTheShopReadsAsTheFirst) {
  for (int stored : {99, -1}) {
    GameManager::SetSelectedKnifeIndex(stored);
    Stage().Reload();
    play.Run(0.5s);
    EXPECT_EQ(KnifeShop::instance->KnifeInUse(), KnifeShop::instance->shopKnifeList[0]) << stored;
  }
}

TEST_F(Visitor, BuysTheKnifeThatIsShown) {
  OpenShop(250);
  EXPECT_EQ(play.TextOf("Shopping/Sheet/Count"), "1/9");
  play.Tap("Items/3");
  EXPECT_EQ(GameManager::SelectedKnifeIndex(), 0) << "a locked one can only be looked at";
  EXPECT_TRUE(play.IsVisible("Chosen/Locked"));
  EXPECT_FALSE(play.IsVisible("Chosen/Glow"));
  for (int i = 0; i < 2; ++i) play.Tap("Sheet/Buy");
  play.Run(0.1s);
  EXPECT_EQ(GameManager::Apple(), 0);
  EXPECT_FALSE(Toast::instance->IsShowing()) << "a double click is no second purchase";
  EXPECT_EQ(GameManager::SelectedKnifeIndex(), 3);
  EXPECT_EQ(play.TextOf("Shopping/Sheet/Count"), "2/9");
  play.Tap("Items/4");
  play.Tap("Sheet/Buy");
  play.Run(0.3s);
  EXPECT_EQ(play.TextOf("Toast/Background/Message"), "Opps! Don't have enough apples");
  play.Tap("Sheet/Back");
  play.Run(0.2s);

  play.Tap("Screen/Play");
  play.Run(1.5s);
  const Ref<GamePlayManager> game = GamePlayManager::instance;
  EXPECT_EQ(game->currentKnife->Get<SpriteView>()->sprite,
            Shop().shopKnifeList[3]->Get<SpriteView>()->sprite);
}

TEST_F(Visitor, IsSurprisedByTheLastKnife) {
  for (int i = 1; i < 8; ++i) PlayerPrefsManager::SetInt(Join("KnifeUnlock_", i), 1);
  play.Restart();
  play.Run(0.5s);
  OpenShop(600);
  play.Tap("Sheet/Random");
  play.Tap("Sheet/Random");
  play.Tap("Sheet/Buy");
  play.Run(0.6s);
  EXPECT_EQ(GameManager::Apple(), 350) << "once";
  EXPECT_EQ(GameManager::SelectedKnifeIndex(), 8);
  EXPECT_EQ(play.TextOf("Shopping/Sheet/Count"), "9/9");
  EXPECT_FALSE(Shop().unlockNowBtn->interactable || Shop().unlockRandomBtn->interactable);
}

TEST_F(Visitor, SeesNewBackgroundsWhereTheyAreWanted) {
  play.app().scenes->Load("GameScene");
  play.Run(0.5s);
  const Ref<Image> field = play.Find("Backdrop/Field")->Get<Image>();
  const Ref<BackgroundSwitcherController> backgrounds = BackgroundSwitcherController::instance;
  const Ref<Circle> target = GamePlayManager::instance->currentCircle;
  backgrounds->_backgrounds = {target->woodSprite};
  backgrounds->OnLevelChange();
  EXPECT_FALSE(field->sprite);

  backgrounds->isChangeBackgrounds = true;
  backgrounds->OnLevelChange();
  backgrounds->_backgrounds = {target->blueWoodSprite};
  backgrounds->OnLevelChange();
  EXPECT_EQ(field->sprite, target->blueWoodSprite);
  EXPECT_TRUE(play.IsVisible("Field/fader"));
  play.Run(0.6s);
  EXPECT_FALSE(play.IsVisible("Field/fader"));
}

}  // namespace
}  // namespace arrows
