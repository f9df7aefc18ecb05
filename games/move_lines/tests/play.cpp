// The game as a player meets it.
#include "engine/play.h"

#include <gtest/gtest.h>

#include "games/move_lines/screens.h"
#include "games/move_lines/tutorial.h"

namespace line {
namespace {

class Lines : public testing::Test {
 protected:
  GameControl& Board() { return *play.Get<GameControl>(); }
  GameManager& Manager() { return *play.Get<GameManager>(); }
  void Open(GameMode mode, int level) {
    Manager().StartLevel(mode, level);
    play.Run(1.5s);
  }
  Vec2 OnScreen(Vec2 place) { return Camera::Main()->ToScreen(Board().PlaceInWorld(place)); }
  void Pull(line::Pull pull) {
    play.DragAt(OnScreen((PlaceOf(pull.a) + PlaceOf(pull.b)) / 2), OnScreen(PlaceOf(pull.to)), 0.1s);
    play.Run(0.5s);
  }
  void TapTwice() {
    play.TapAt(OnScreen({-3.8f, 3.8f}));
    play.TapAt(OnScreen({-3.8f, 3.8f}));
    play.Run(0.5s);
  }
  Play play{"move_lines"};
};

TEST_F(Lines, TeachTheFirstLevelAndGoOn) {
  play.Run(1s);
  play.Shot("lines-menu");
  play.Tap("Menu/Normal");
  play.Run(0.3s);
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
  EXPECT_EQ(Manager().Data().levelMax[0], 2);
  play.Run(2s);
  play.Shot("lines-won");
  play.Tap("Win/Sheet/Next");
  play.Run(1.5s);
  EXPECT_EQ(play.TextOf("Play/Level"), "Level 2");
  play.Shot("lines-play");
  play.Resize({1600, 900});
  play.Run(0.1s);
  play.Shot("lines-wide");
  play.Restart();
  EXPECT_EQ(Manager().Data().levelMax[0], 2);
  EXPECT_EQ(Manager().Data().coinCount, 10);
}

TEST_F(Lines, SwitchColoursInTheDoubleMode) {
  Open(GameMode::Double, 1);
  Pull({6, 8, 12});
  TapTwice();
  EXPECT_EQ(Board().MainLineType(), LineType::init_line_2);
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
  const auto tips = Manager().Levels(GameMode::Normal).at(2).tips;
  const Figure before = Board().Drawn();
  Pull(tips[0]);
  EXPECT_NE(Board().Drawn(), before);
  play.Tap("Bar/Undo");
  play.Tap("Bar/Undo");
  play.Run(1.2s);
  EXPECT_EQ(Board().Drawn(), before);
  play.Tap("Bar/Hint");
  play.Run(1s);
  play.Shot("lines-hint");
  EXPECT_EQ(Manager().Data().hintCount, 2);
  for (const line::Pull& tip : tips) Pull(tip);
  EXPECT_TRUE(Board().IsWon());
}

TEST_F(Lines, SpringBackFromATapAndWhenADialogOpensUnderTheFinger) {
  Open(GameMode::Normal, 2);
  const line::Pull tip = Manager().Levels(GameMode::Normal).at(2).tips[0];
  play.TapAt(OnScreen((PlaceOf(tip.a) + PlaceOf(tip.b)) / 2));
  play.Run(0.5s);
  EXPECT_EQ(Board().Drawn().size(), 1u);
  play.PressAt(OnScreen((PlaceOf(tip.a) + PlaceOf(tip.b)) / 2));
  play.MoveTo(OnScreen(PlaceOf(tip.to)));
  play.Key(Key::kEscape);
  play.Run(0.5s);
  play.Release();
  play.Tap("Pause/Sheet/Continue");
  play.Run(0.5s);
  EXPECT_EQ(Board().Drawn().size(), 1u);
}

TEST_F(Lines, SellAHintWhenNoneIsLeft) {
  Open(GameMode::Normal, 3);
  for (int i = 0; i < 3; ++i) Manager().TakeHint();
  play.Tap("Bar/Hint");
  play.Run(0.6s);
  play.Shot("lines-shop");
  EXPECT_EQ(Manager().State(), GameState::Shopping);
  play.Tap("Shop/Sheet/Buy");
  EXPECT_EQ(Manager().Data().hintCount, 0) << "too few coins";
  play.Tap("Shop/Sheet/Close");
  play.Run(0.5s);
  play.Key(Key::kEscape);
  play.Run(0.5s);
  play.Shot("lines-pause");
  play.Tap("Pause/Sheet/Sound/Switch");
  EXPECT_FALSE(Manager().Data().isSoundOn);
  play.Tap("Pause/Sheet/Continue");
  EXPECT_EQ(Manager().State(), GameState::Playing);
}

TEST_F(Lines, HaveOnlyLevelsThatTheirHintsSolve) {
  for (GameMode mode : {GameMode::Normal, GameMode::Copy, GameMode::Double}) {
    EXPECT_EQ(Manager().Levels(mode).size(), 36u);
    for (const auto& [number, level] : Manager().Levels(mode))
      EXPECT_TRUE(IsSound(level)) << int(mode) << " " << number;
  }
}

}  // namespace
}  // namespace line
