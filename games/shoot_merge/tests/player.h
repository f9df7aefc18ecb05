// Opens the game with a stored board, shoots, and lets a bot play.
#pragma once

#include <gmock/gmock.h>

#include "engine/play.h"
#include "games/shoot_merge/bots.h"
#include "games/shoot_merge/game_manager.h"
#include "games/shoot_merge/run.h"
#include "games/shoot_merge/saved.h"
#include "games/shoot_merge/screens/windows.h"
#include "hub_services/ads/scripted_ads.h"

namespace merge2048 {

using kivora::ScriptedAds;
using testing::ElementsAre;

inline Ref<GamePlayManager> Game() { return GamePlayManager::instance; }
inline Ref<GameUIManager> Windows() { return GameUIManager::instance; }

// What a player has when the program starts. Whoever has no board meets the menu.
struct Belongings {
  Board board{};
  int coins = 0, best = 0, score = 0, mode = kClassicMode, level = 1;
  float depth = 0;
  bool isTaught = true, hasAds = false;
  bool buysLevels = false;                       // they don't open by themselves
  std::map<std::string, std::string> damaged{};  // texts in the place of what belongs there
};

inline PlayOptions With(const Belongings& own, PlayOptions options = {}) {
  options.beforeScene = [own](App& app) {
    if (own.hasAds) ScriptedAds::Start(app);
    if (own.buysLevels)
      app.scenes->onLoaded.Add([](const std::string&) { GameManager::instance->isUnlockLevelMode = false; });
    using Prefs = PlayerPrefsManager;
    if (Prefs::HasKey("PROCESSOPEN")) return;  // a later start: what the game has stored holds
    int bricks = 0;
    for (int column = 0; column < kColumns; ++column) {
      std::string text;
      for (int value : own.board[size_t(column)]) text += Join(text.empty() ? "" : ":", value);
      bricks += int(own.board[size_t(column)].size());
      Prefs::SetString(Join(column), text);
    }
    Prefs::SetInt("BRICKCOUNT", bricks);
    Prefs::SetInt("GAMEMODE", own.mode);
    Prefs::SetInt("GAMELEVEL", own.level);
    Prefs::SetInt("SCORE", own.score);
    Prefs::SetInt("MAXSCORE", own.best);
    Prefs::SetInt("MONEY", own.coins);
    Prefs::SetFloat("DOWNVALUE", own.depth);
    Prefs::SetBool("COURSE", own.isTaught);
    for (const auto& [key, text] : own.damaged) Prefs::SetString(key, text);
  };
  return options;
}

class Player {
 public:
  explicit Player(const Belongings& own = {}, PlayOptions options = {})
      : play("shoot_merge", "", With(own, std::move(options))) {
    Enter();
  }

  // Past the load screen; a stored game goes on.
  void Enter() {
    play.Run(0.2s);
    play.TapAt({20, 20});
    play.Run(1s);
    if (!play.IsVisible("Saved/Sheet")) return;
    play.Tap("Saved/Sheet/Continue");
    play.Run(0.5s);
  }
  // The process ends without notice; what the game has stored by then is on the disk a moment later.
  void Kill() {
    Stored().Save();
    play.Kill();
    play.Restart();
  }
  void Start() {
    play.Tap("Menu/Play");
    play.Run(0.5s);
  }

  void StartLevel(int level, std::chrono::duration<double> introduction = 3.5s) {
    Saved()->SelectLevel(level);
    GameLevelManger::instance->RefreshLevelData(level);
    Saved()->GameModeInit(kLevelMode);
    Saved()->InitCurLevelData();
    Game()->Show();
    Game()->RefreshInitInfo();
    Windows()->CloseCurrentPanel(Once([] { Game()->GameStartForWait(); }));
    play.Run(introduction);
  }

  Vec2 Place(int column) { return play.ScreenPlace(Join("Sheet/Lane ", column + 1)); }
  // A brick of this value, or the one that was drawn; until the board is still again.
  void Shoot(int column, int value = 0) {
    if (value > 0) Game()->m_Next->Init(kColumns / 2, value);
    play.TapAt(Place(column));
    Rest();
  }
  void Rest() {
    play.Run(0.1s);
    play.RunUntil([] { return Game()->State() != GameState::Tween && Game()->State() != GameState::Check; });
    if (Game()->IsPlaying()) ExpectBricksFollowTheRules();
  }
  void ExpectBricksFollowTheRules() {
    size_t count = 0;
    for (const std::vector<int>& column : Game()->Values()) count += column.size();
    const std::vector<Ref<Brick>> bricks = Stage().FindAll<Brick>();
    EXPECT_EQ(bricks.size(), count);
    for (const Ref<Brick>& brick : bricks)
      EXPECT_EQ(brick->m_Number, At(Game()->Values(), {brick->m_Array, brick->m_Index}));
  }
  // Plays as long as it may shoot, at most so often.
  int LetBotPlay(const Setup& setup, int shots, int (*choose)(const View&, engine::Random&) = Greedy) {
    int done = 0;
    for (; done < shots && Game()->IsPlaying(); ++done) {
      Shoot(choose({setup, Game()->GetRound(), Game()->m_Next->Value()}, random_));
    }
    return done;
  }

  Play play;

 private:
  engine::Random random_{5};
};

}  // namespace merge2048
