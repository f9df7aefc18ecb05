// Menus: levels, characters, the wheel, lives, sounds.
#include "games/colour_gates/screens.h"

#include <filesystem>

#include "engine/device/desktop.h"
#include "engine/device/wall_clock.h"
#include "games/colour_gates/sounds.h"
#include "games/colour_gates/tests/player.h"
#include "games/colour_gates/wheel.h"

namespace zorvane {
namespace {

class Menus : public Player {
 protected:
  void Go(const std::string& button) {
    play.Tap(button);
    play.Run(0.5s);
  }
};

TEST_F(Menus, OpenTheNextLevel) {
  for (int level = 1; level <= 12; ++level) {
    SaveLoad::SaveCurrentLevel("Challenge", level);
    SaveLoad::UnlockLevel("Challenge", level);
  }
  SaveLoad::SaveCurrentLevel("Cave", 25);
  SaveLoad::SaveCurrentLevel("Split", 101);  // played on after the last one
  Go("Screen/Modes");
  const std::pair<const char*, const char*> texts[] = {
      {"ChallengePercentText", "12%"}, {"ChallengeLevelText", "12/100"}, {"CavePercentText", "25%"},
      {"FlyLevelText", "0/100"},       {"SplitLevelText", "100/100"},    {"StatText", "TOTAL: 137/500"}};
  for (auto [name, text] : texts) EXPECT_EQ(play.TextOf(name), text);
  Go("Cards/Challenge");
  EXPECT_EQ(play.TextOf("Screen/Title"), "CHALLENGE");
  EXPECT_EQ(play.TextOf("Screen/Count"), "12/100");
  const Ref<Object> list = Find<LevelManager>()->object;
  EXPECT_TRUE(list->Child(11)->Child("Checked")->IsActive());
  EXPECT_FALSE(list->Child(12)->Child("Checked")->IsActive());
  EXPECT_FALSE(play.IsVisible("Screen/Skip"));
  play.Tap(list->Child(13));  // locked
  play.Run(0.5s);
  ASSERT_TRUE(Find<LevelManager>());
  play.Tap(list->Child(12));
  play.Run(0.5s);
  EXPECT_EQ(Run()->gameMode, GameMode::kChallengeMode);
  EXPECT_EQ(SaveLoad::GetActiveLevel(), 13);
  Open("Qelt_SelectGameLevel");
  play.Shot("gates/levels");
  play.Tap("Screen/Skip");
  play.Run(0.5s);
  EXPECT_EQ(play.TextOf("Screen/Count"), "13/100");
  EXPECT_FALSE(play.IsVisible("Screen/Skip")) << "level 14 has not been tried";
}

TEST_F(Menus, SellCharacters) {
  SaveLoad::Earn(19);
  Go("Keys/Characters");
  auto card = [](int index) { return Find<LevelManager>()->object->Child(index); };
  play.Tap(card(1));
  EXPECT_EQ(SaveLoad::GetCoin(), 19) << "it costs 25";
  SaveLoad::Earn(11);
  play.Run(0.4s);
  for (int click = 0; click < 2; ++click) play.Tap(card(1));  // a double click leads nowhere else
  play.Run(0.4s);
  EXPECT_EQ(SaveLoad::GetCoin(), 5);
  EXPECT_EQ(play.app().audio->PlayedCount("sounds/unlock"), 1);
  EXPECT_EQ(play.TextOf("CoinText"), "5");
  EXPECT_FALSE(card(1)->Child("LockPanel")->IsActive());
  EXPECT_TRUE(SaveLoad::CheckIsCharacterUnlocked("2"));
  play.Tap(card(0));
  play.Run(0.5s);
  ASSERT_TRUE(Find<StartManager>()) << "choosing one leads back";
  Go("Keys/Characters");
  play.Tap(card(1));
  play.Run(0.5s);
  Go("Screen/Play");
  EXPECT_EQ(TheBall()->object->Child("Base")->Get<SpriteView>()->sprite->Name(), "characters/02-eyes");
}

TEST_F(Menus, LeadFromTheEndOfARunToTheCharacters) {
  Open("Qelt_Game");
  Run()->ChangeScore(40);
  Tap();
  TheBall()->Die();
  play.Run(1s);
  Go("Revive/Panel/Sheet/No");
  play.Run(1s);
  play.Shot("gates/end");
  Go("Panel/ButtonShop");
  EXPECT_EQ(play.TextOf("CoinText"), "40");
  play.Key(Key::kEscape);
  play.Run(0.5s);
  EXPECT_TRUE(Find<StartManager>());
}

TEST_F(Menus, SpinTheWheelEverySixHours) {
  SaveLoad::Earn(44'444);
  Go("Keys/Wheel");
  EXPECT_FALSE(play.Find("Coins/Label")->Get<Text>()->IsCut()) << "whoever has saved up much sees it";
  play.Tap("Panel/Spin");
  Go("Screen/Back");  // before anybody can see what it will be
  play.wallClock().Advance(2 * 3600);
  Go("Keys/Wheel");
  EXPECT_THAT(play.TextOf("Lock/Hour"), testing::MatchesRegex("0[34]:[05][0-9]:[0-5][0-9]"));
  EXPECT_FALSE(play.CanTap("Panel/Spin"));
  play.wallClock().Advance(4 * 3600);
  play.Run(1s);
  play.Tap("Panel/Spin");  // without leaving the screen
  play.RunUntil([] { return Find<WheelManager>()->spinState == SpinState::kFinished; });
  EXPECT_TRUE(play.IsVisible("Result/Prize"));
  play.Run(0.3s);
  Go("Result/Home");
  play.wallClock().Advance(-365 * 24 * 3600);  // it was a year ahead
  Go("Keys/Wheel");
  EXPECT_THAT(play.TextOf("Lock/Hour"), testing::MatchesRegex("0[56]:[05][0-9]:[0-5][0-9]"));
}

TEST_F(Menus, PayWhatTheWheelShows) {
  struct Slice {
    const char* prize;
    int coins;
  };
  Slice slices[] = {{"Lucky! You have unlock new character.", 0},
                    {"10 STARS", 10},
                    {"25 STARS", 25},
                    {"0 STARS", 0},
                    {"99 STARS", 99},
                    {"50 STARS", 50},
                    {"25 STARS", 25},
                    {"0 STARS", 0}};
  auto spin = [&](float angle, float speed, int moreSpeed) {
    SaveLoad::SaveLastPrizeDate(0);
    Open("Qelt_WheelPrize");
    Ref<WheelManager> wheel = Find<WheelManager>();
    wheel->wheelGO->SetLocalAngle(angle);
    wheel->currentSpeed = speed;
    wheel->randomSpeed = moreSpeed;
    const int before = SaveLoad::GetCoin();
    wheel->ButtonSpinStart();
    const int paid = SaveLoad::GetCoin() - before;
    play.RunUntil([&] { return wheel->spinState == SpinState::kFinished; });
    const Slice& shown = slices[size_t(Wrap(wheel->wheelGO->LocalAngle(), 360) / 45)];
    EXPECT_EQ(play.TextOf("Result/Prize"), shown.prize) << angle << " " << moreSpeed;
    EXPECT_EQ(paid, shown.coins) << "at once: nothing is lost by leaving now";
    EXPECT_EQ(SaveLoad::GetCoin() - before, shown.coins);
  };
  for (float angle : {44.9f, 45.1f, 100.f, 140.f, 224.f, 226.f, 300.f, 359.9f}) spin(angle, 0, -10);  // rests
  for (int moreSpeed = 1; moreSpeed < 20; ++moreSpeed) spin(0, 10, moreSpeed);
  EXPECT_TRUE(SaveLoad::CheckIsCharacterUnlocked("2"));
  while (CharacterInfo* locked = SaveLoad::GetFirstLockCharacter())
    SaveLoad::UnlockCharacter(std::string(locked->id));
  slices[0] = {"99 STARS", 99};
  spin(10, 0, -10);
}

TEST_F(Menus, AskForAShareWhenNoLifeIsLeft) {
  Ref<StartManager> start = Find<StartManager>();
  GameInfo& info = SaveLoad::SavedGame();
  info.normalLives = 3, info.levelLives = 0;
  start->isSetLivesEngine = true;
  start->OnStart();
  for (const char* button : {"Screen/Play", "Screen/Modes"}) {
    Go(button);
    ASSERT_TRUE(play.IsVisible("Lives/Sheet")) << button;
    if (button == std::string("Screen/Play")) Go("Lives/Sheet/Close");
  }
  // Twice: the first picture can't be written, since something stands in its place.
  const std::string folder = play.app().options.dataFolder;
  for (int second = 0; second < 3; ++second) {
    const Date at = Date::At(Now() + second);
    const std::string time = Join(at.hour * 10000 + at.minute * 100 + at.second);
    std::filesystem::create_directory(folder + "/2025-01-01-" + time + ".png");
  }
  play.ExpectError("picture of the screen");
  Go("Lives/Sheet/Share");
  EXPECT_EQ(info.levelLives, 1);
  info.levelLives = 0;
  play.wallClock().Advance(60);
  Go("Screen/Play");
  Go("Lives/Sheet/Share");
  EXPECT_EQ(info.normalLives, 5);
  EXPECT_EQ(info.levelLives, 1);
  int pictures = 0;
  for (const auto& file : std::filesystem::directory_iterator(folder))
    pictures += file.is_regular_file() && file.path().extension() == ".png";
  EXPECT_EQ(pictures, 1);
  Go("Screen/Play");
  ASSERT_TRUE(Run());
  info.normalLives = 1;
  TheBall()->object->Send("DieForGood");
  play.Run(1.5s);
  Go("Keys/ButtonReplay");
  EXPECT_TRUE(play.IsVisible("Lives/Sheet")) << "as well after a run";

  SaveLoad::SaveLimitedLivesDate(Now());
  play.wallClock().Advance(24 * 3600);
  Open("HomeScene");
  start = Find<StartManager>();
  start->isSetLivesEngine = true;
  start->OnStart();
  EXPECT_EQ(info.normalLives, 12) << "two more, each day";
  EXPECT_EQ(info.levelLives, 7);
}

TEST_F(Menus, LeadToTheStore) {
  Go("Screen/About");
  play.Shot("gates/about");
  Go("About/Rate");
  EXPECT_EQ(play.device().openedLinks.size(), 1u);
  EXPECT_TRUE(SaveLoad::CheckIsRate());
}

TEST_F(Menus, LeadToMoreGamesWhereThereIsAnAddress) {
  EXPECT_FALSE(play.IsVisible("Screen/MoreGames"));
  const Ref<GUIManager> menus = Find<GUIManager>();
  menus->urlMoreGames = "https://games.example";
  menus->OnStart();
  play.Shot("gates/menu");
  Go("Screen/MoreGames");
  EXPECT_THAT(play.device().openedLinks, testing::ElementsAre("https://games.example"));
  Go("Screen/About");  // nothing covers the menu now
}

TEST_F(Menus, KeepSoundsAsThePlayerWantsThem) {
  auto volume = [](const char* tag) { return TagManager::FindWithTag(tag)->Get<AudioSource>()->volume; };
  Go("Screen/About");
  Go("About/Music/Switch");
  play.Key(Key::kEscape);
  play.Run(0.3s);
  EXPECT_EQ(volume("Music"), 0);
  EXPECT_EQ(volume("GameController"), 1);
  Go("Screen/Play");
  Go("Game/Pause");
  Go("Pause/Sheet/Sound/Switch");
  EXPECT_EQ(volume("GameController"), 0);
  Go("Pause/Sheet/Home");
  EXPECT_EQ(volume("GameController"), 0);
  EXPECT_EQ(volume("Music"), 0);
  EXPECT_EQ(TagManager::FindObjectsWithTag("Music").size(), 1u);

  Ref<Object> key = play.Find("Screen/About");  // a plain key shows it by its picture
  Ref<Image> picture = key->Get<Button>()->tinted.As<Image>();
  const Ref<Sprite> on = picture->sprite;
  key->Get<Button>()->disabledSprite = Stage().Home()->Load<Sprite>("levels/lock");
  Ref<ToggleSoundScript> script = key->Add<ToggleSoundScript>();
  for (const Ref<Sprite>& shown : {key->Get<Button>()->disabledSprite, on}) {
    play.Frames(1);
    EXPECT_EQ(picture->sprite, shown);
    script->ToggleSound();
  }
}

}  // namespace
}  // namespace zorvane
