// The game as a player meets it.
#include "engine/play.h"

#include <gtest/gtest.h>

#include "engine/scene/data.h"
#include "framework/hub.h"
#include "games/move_lines/saved.h"
#include "games/move_lines/screens.h"
#include "games/move_lines/tutorial.h"
#include "hub_services/ads/scripted_ads.h"

namespace line {
namespace {

class Lines : public testing::Test {
 protected:
  GameControl& Board() { return *play.Get<GameControl>(); }
  GameManager& Manager() { return *play.Get<GameManager>(); }
  void Open(GameMode mode, int level) {
    Manager().StartLevel(mode, level);
    play.Run(2s);
  }
  Vec2 OnScreen(Vec2 place) { return Camera::Main()->ToScreen(Board().PlaceInWorld(place)); }
  Vec2 MiddleOf(line::Pull pull) { return OnScreen((PlaceOf(pull.a) + PlaceOf(pull.b)) / 2); }
  void Pull(line::Pull pull) {
    play.DragAt(MiddleOf(pull), OnScreen(PlaceOf(pull.to)), 0.1s);
    play.Run(0.5s);
  }
  void Solve() {
    const LevelModule& level = LevelsOf(Manager().Mode()).at(Manager().CurrentLevel());
    for (const line::Pull& tip : level.tips) Pull(tip);
    if (!level.tips_2.empty()) TapTwice();
    for (const line::Pull& tip : level.tips_2) Pull(tip);
    EXPECT_TRUE(Board().IsWon()) << Manager().CurrentLevel();
    play.RunUntil([&] { return Manager().State() == GameState::Win; });
  }
  void TapTwice(std::chrono::duration<double> pause = 0s) {
    play.TapAt(OnScreen({-3.8f, 3.8f}));
    play.Run(pause);
    play.TapAt(OnScreen({-3.8f, 3.8f}));
    play.Run(0.5s);
  }
  Play play{"move_lines", "Play"};
};

TEST_F(Lines, TeachTheFirstLevelAndGoOn) {
  EXPECT_LT(play.Find("Screen/Menu")->Position().y, -5) << "it comes from below the screen";
  play.Run(1s);
  play.Shot("lines-menu");
  play.Tap("Menu/Normal");
  play.Run(0.7s);
  play.Shot("lines-levels");
  play.Tap("Grid/Level 2");
  EXPECT_EQ(Manager().State(), GameState::SelectLevel) << "it is locked";
  play.Tap("Grid/Level 1");
  play.Run(2.6s);
  play.Shot("lines-tutorial");
  Pull({8, 18, 14});
  EXPECT_EQ(Board().Drawn().size(), 4u) << "not yet";
  for (line::Pull pull : {line::Pull{6, 8, 2}, {8, 18, 14}, {18, 16, 22}, {16, 6, 10}}) Pull(pull);
  EXPECT_TRUE(Board().IsWon());
  EXPECT_EQ(DataSave().levelMax[0], 2);
  play.Run(2s);
  play.Shot("lines-won");
  play.Tap("Win/Sheet/Next");
  play.Run(1.5s);
  EXPECT_EQ(play.TextOf("Top/Level"), "Level 2");
  play.Shot("lines-play");
  play.Resize({1600, 900});
  play.Run(0.1s);
  play.Shot("lines-wide");
  Pull(LevelsOf(GameMode::Normal).at(2).tips[0]);
  EXPECT_EQ(Board().Drawn().size(), 2u) << "it is larger now, and under the finger all the same";
  play.Restart();
  EXPECT_EQ(DataSave().levelMax[0], 2);
  EXPECT_EQ(DataSave().coinCount, 10);
}

TEST_F(Lines, SwitchColoursInTheDoubleMode) {
  Open(GameMode::Double, 1);
  Pull({6, 8, 12});
  TapTwice(0.6s);
  EXPECT_EQ(Board().MainLineType(), LineType::init_line_2) << "at a beginner's pace, too";
  play.Shot("lines-double");
  Pull({16, 18, 12});
  EXPECT_TRUE(Board().IsWon());
  play.Run(2s);
  play.Shot("lines-double-won");
  Open(GameMode::Double, 5);
  play.Shot("lines-double-5");
}

TEST_F(Lines, AreTakenBackAndHinted) {
  Open(GameMode::Normal, 2);
  const auto tips = LevelsOf(GameMode::Normal).at(2).tips;
  const Figure before = Board().Drawn();
  EXPECT_FALSE(Board().undoButton->interactable);
  Pull(tips[0]);
  EXPECT_NE(Board().Drawn(), before);
  EXPECT_TRUE(Board().undoButton->interactable);
  play.Tap("Bar/Undo");
  const int clicks = play.app().audio->PlayedCount("sounds/key");
  play.Tap("Bar/Undo");
  EXPECT_EQ(play.app().audio->PlayedCount("sounds/key"), clicks + 1) << "grey, and heard all the same";
  play.Run(1.2s);
  EXPECT_EQ(Board().Drawn(), before);
  EXPECT_FALSE(Board().undoButton->interactable);
  Pull(tips[0]);
  play.Tap("Bar/Hint");  // first the figure begins anew
  EXPECT_EQ(DataSave().hintCount, 2);
  play.Tap("Bar/Restart");
  EXPECT_EQ(DataSave().hintCount, 3) << "it was never seen";
  play.Run(1s);
  play.Tap("Bar/Hint");
  play.Run(1s);
  play.Shot("lines-hint");
  EXPECT_EQ(DataSave().hintCount, 2);
  for (const line::Pull& tip : tips) Pull(tip);
  EXPECT_TRUE(Board().IsWon());
}

TEST_F(Lines, ShineUntilATapBesideTheKeys) {
  int gameOvers = 0;
  framework::hub->onGameOver.Add([&] { ++gameOvers; });
  const auto pull = [&] {
    Open(GameMode::Normal, 2);
    for (const line::Pull& tip : LevelsOf(GameMode::Normal).at(2).tips)
      play.DragAt(MiddleOf(tip), OnScreen(PlaceOf(tip.to)), 0.1s);
    EXPECT_TRUE(Board().IsWon());
  };
  pull();
  play.Tap("Top/PauseKey");
  play.Run(0.5s);
  EXPECT_EQ(Manager().State(), GameState::Playing);
  EXPECT_EQ(gameOvers, 0);
  play.TapAt(OnScreen({}));
  EXPECT_EQ(Manager().State(), GameState::Win);
  EXPECT_EQ(gameOvers, 1);

  pull();
  framework::hub->onReturnBegins();
  EXPECT_EQ(gameOvers, 2) << "who leaves now has won all the same";
  play.Run(3s);
  EXPECT_EQ(gameOvers, 2);
}

TEST_F(Lines, SpringBackFromATapAndWhenADialogOpensUnderTheFinger) {
  Open(GameMode::Normal, 2);
  const line::Pull tip = LevelsOf(GameMode::Normal).at(2).tips[0];
  play.TapAt(MiddleOf(tip));
  play.Run(0.5s);
  EXPECT_EQ(Board().Drawn().size(), 1u);
  play.PressAt(MiddleOf(tip));
  play.MoveTo(OnScreen(PlaceOf(tip.to)));
  play.Key(Key::kEscape);
  play.Run(0.5s);
  play.Release();
  play.Tap("Pause/Sheet/Continue");
  play.Run(0.5s);
  EXPECT_EQ(Board().Drawn().size(), 1u);
}

TEST_F(Lines, CanBeTakenAgainAtOnce) {
  for (const auto& [mode, level] :
       {std::pair{GameMode::Normal, 2}, {GameMode::Copy, 1}, {GameMode::Double, 2}}) {
    Open(mode, level);
    const line::Pull tip = LevelsOf(mode).at(level).tips[0];
    const size_t before = Board().Drawn().size();
    play.DragAt(MiddleOf(tip), OnScreen(PlaceOf(tip.a)), 0.05s);
    EXPECT_EQ(Board().Drawn().size(), before) << "a line can't be pulled onto its own end";
    play.DragAt(MiddleOf(tip), OnScreen(PlaceOf(tip.to)), 0.05s);
    EXPECT_EQ(Board().Drawn().size(), before + 1) << "while it still springs back, mode " << int(mode);
    EXPECT_EQ(Board().MainLineType(), LineType::init_line_1) << "two quick pulls are no double tap";
  }
}

TEST_F(Lines, AreTaughtWithoutAPauseUntilThePlayerSkipsIt) {
  Open(GameMode::Normal, 1);
  EXPECT_FALSE(play.IsVisible("Top/PauseKey"));
  const Vec3 spot = play.Get<TutorialControl>()->mask->Position();
  EXPECT_LT(Distance(spot, Board().PlaceInWorld({})), 0.1f) << "the spotlight is on the middle point";
  play.Resize({1280, 720});
  play.Frames(2);
  EXPECT_LT(Distance(play.Get<TutorialControl>()->mask->Position(), Board().PlaceInWorld({})), 0.1f);
  play.Tap("Top/Skip");
  play.Run(0.1s);
  EXPECT_FALSE(play.Get<TutorialControl>()->IsRunning());
  Pull({8, 18, 14});
  EXPECT_EQ(Board().Drawn().size(), 5u) << "any line may be taken now";
  play.Tap("Top/PauseKey");
  EXPECT_EQ(Manager().State(), GameState::Pause);
}

TEST_F(Lines, LeaveTheScreenAlsoWhenThePlayerGoesBackTwice) {
  Open(GameMode::Normal, 1);
  for (int i = 0; i < 2; ++i) {
    play.Key(Key::kEscape);
    play.Run(0.2s);
  }
  EXPECT_EQ(Manager().State(), GameState::Menu);
  play.Run(1s);
  EXPECT_FALSE(play.Find("/Board")->IsActive());
}

TEST_F(Lines, SellAHintWhenNoneIsLeft) {
  Open(GameMode::Normal, 3);
  DataSave().hintCount = 0;
  play.Tap("Bar/Hint");
  play.Run(0.6s);
  play.Shot("lines-shop");
  EXPECT_EQ(Manager().State(), GameState::Shopping);
  const int clicks = play.app().audio->PlayedCount("sounds/key");
  play.Tap("Shop/Sheet/Buy");
  EXPECT_EQ(DataSave().hintCount, 0) << "too few coins";
  EXPECT_EQ(play.app().audio->PlayedCount("sounds/key"), clicks + 1);
  DataSave().coinCount = 110;
  play.Run(0.1s);
  play.Tap("Shop/Sheet/Buy");
  EXPECT_EQ(DataSave().hintCount, 1);
  EXPECT_EQ(DataSave().coinCount, 10);
  DataSave().hintCount = 0;
  play.Run(0.5s);
  play.Tap("Bar/Hint");
  play.Run(0.6s);
  play.Tap("Shop/Sheet/Close");
  play.Run(0.5s);
  play.Key(Key::kEscape);
  play.Run(0.5s);
  play.Shot("lines-pause");
  play.Tap("Pause/Sheet/Sound/Switch");
  EXPECT_FALSE(DataSave().isSoundOn);
  play.Tap("Pause/Sheet/Continue");
  EXPECT_EQ(Manager().State(), GameState::Playing);
}

TEST_F(Lines, LeadFromLevelToLevelAndToTheMenuAfterTheLast) {
  for (GameMode mode : {GameMode::Normal, GameMode::Copy, GameMode::Double}) {
    Open(mode, 35);
    Solve();
    play.Run(0.3s);
    play.Tap("Win/Sheet/Next");
    play.Run(2.5s);
    EXPECT_EQ(Manager().CurrentLevel(), 36);
    Solve();
    play.Run(0.3s);
    play.Tap("Win/Sheet/Next");
    EXPECT_EQ(Manager().State(), GameState::Menu);
  }
}

TEST_F(Lines, ComeQuicklyToWhoCannotWait) {
  Open(GameMode::Double, 2);
  Solve();
  play.Tap("Win/Sheet/Next");
  play.Run(0.2s);
  for (int i = 0; i < 2; ++i) play.TapAt(OnScreen({}));  // also in a hurry this is no switch of colours
  play.Run(0.3s);
  EXPECT_EQ(Board().MainLineType(), LineType::init_line_1);
  const LevelModule& level = LevelsOf(GameMode::Double).at(3);
  Pull(level.tips[0]);
  EXPECT_EQ(Board().Drawn(LineType::init_line_1).size(), level.init_line.size() + 1);
  play.Run(2s);
  EXPECT_EQ(Board().Drawn(LineType::init_line_1).size(), level.init_line.size() + 1) << "they come once";
}

TEST_F(Lines, OpenTheChooserWhereTheNewestLevelIs) {
  for (auto [newest, page] : {std::pair{1, "1/3"}, {12, "1/3"}, {13, "2/3"}, {37, "3/3"}}) {
    DataSave().levelMax[1] = newest;
    Manager().ChooseMode(1);
    play.Run(0.8s);
    EXPECT_EQ(play.TextOf("Levels/Page"), page) << newest;
    Manager().ShowMenu();
    play.Run(0.8s);
  }
}

TEST(LinesWithAds, ShowOneBetweenTwoLevelsOnly) {
  for (const bool isQuick : {false, true}) {
    Play play("move_lines", "Play", {.beforeScene = kivora::ScriptedAds::Start});
    play.Run(200s);  // ads rest between each other
    GameManager& manager = *play.Get<GameManager>();
    manager.StartLevel(GameMode::Copy, 1);
    manager.SetState(GameState::Win);
    play.Run(isQuick ? 0.9s : 1.5s);
    if (isQuick) play.Tap("Win/Sheet/Next");
    play.Run(3s);
    EXPECT_EQ(play.Get<kivora::ScriptedAds>()->Count("show interstitial"), isQuick ? 0 : 1);
  }
}

TEST(LinesWithAds, GiveAHintForAWatchedVideoOnly) {
  Play play("move_lines", "Play", {.beforeScene = kivora::ScriptedAds::Start});
  GameManager& manager = *play.Get<GameManager>();
  manager.StartLevel(GameMode::Copy, 1);
  DataSave().hintCount = 0;
  for (const bool isWatched : {false, true}) {
    play.Get<kivora::ScriptedAds>()->shows.push_back({.isRewarded = isWatched});
    play.Run(2s);
    play.Tap("Bar/Hint");
    play.Run(0.6s);
    play.Tap("Shop/Sheet/Watch");
    play.Run(1s);
    EXPECT_EQ(DataSave().hintCount, isWatched);
    EXPECT_EQ(manager.State(), GameState::Playing);
  }
}

TEST_F(Lines, KeepARecordAndSurviveADamagedOne) {
  EXPECT_EQ(PlayerPrefsManager::GetString("Data"),
            R"({"normalLevelMax":1,"copyLevelMax":1,"doubleLevelMax":1,"hintCount":3,"coinCount":0,)"
            R"("language":0,"isSoundOn":true,"isMusicOn":true})");
  for (const char* damaged : {"", "{", "[]", R"({"normalLevelMax":-5,"coinCount":-1})",
                              R"({"normalLevelMax":"7","coinCount":null,"isSoundOn":3})"}) {
    PlayerPrefsManager::SetString("Data", damaged);
    const DataSaveModule data = DataSaveModule::Load();
    EXPECT_EQ(data.levelMax[0], 1) << damaged;
    EXPECT_EQ(data.coinCount, 0) << damaged;
    EXPECT_TRUE(data.isSoundOn) << damaged;
  }
}

TEST_F(Lines, HaveColoursThatCanBeToldApart) {
  const std::vector<Color>& colors = Board().listLineColors;
  for (size_t i = 0; i < colors.size(); ++i) {
    for (size_t k = 0; k < i; ++k) {
      const Vec3 way{colors[i].r - colors[k].r, colors[i].g - colors[k].g, colors[i].b - colors[k].b};
      EXPECT_GT(Distance(way, Vec3()), 0.4f) << i << " and " << k;
    }
  }
}

TEST_F(Lines, HaveOnlyLevelsThatTheirHintsSolve) {
  for (GameMode mode : {GameMode::Normal, GameMode::Copy, GameMode::Double}) {
    EXPECT_EQ(LevelsOf(mode).size(), 36u);
    for (const auto& [number, level] : LevelsOf(mode))
      EXPECT_TRUE(IsSound(level)) << int(mode) << " " << number;
  }
}

}  // namespace
}  // namespace line
