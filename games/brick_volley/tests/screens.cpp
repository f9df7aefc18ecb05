// Pictures of every screen, to look at.
#include "games/brick_volley/tests/player.h"
#include "kits/arcade/tests/playing.h"

namespace ballhit {
namespace {

TEST(Screens, AreShown) {
  arcade::OnBothScreens("brick_volley", [](Play& play, Vec2, const auto& shot) {
    play.Run(0.5s);
    shot("menu");
    play.Tap("Menu/Play");
    play.Run(0.6s);
    shot("tutorial");
    play.Tap("Tutorial/Sheet/GoOn");
    play.Run(1s);
    shot("first-turn");
    ShootHandler::instance->ammos = 24;
    ScoreHandler::instance->SetScore(8);
    for (int turn = 0; turn < 6; ++turn) {
      play.PressAt(play.ScreenPlace("Launcher") + Vec2{turn % 2 ? 190.f : -80.f, 300});
      play.Run(0.5s);
      if (turn == 5) shot("aiming");
      play.Release();
      play.Run(1.2s);
      if (turn == 5) shot("volley");
      play.Run(0.6s);
      if (turn == 5) shot("hurry");
      play.RunUntil([] { return BallsContainer::instance->ChildCount() == 0; }, 60s);
      play.Run(1s);
    }
    play.Tap("Game/Pause");
    play.Run(0.5s);
    shot("pause");
    play.Tap("Pause/Sheet/GoOn");
    play.Run(0.5s);
    GameManager::instance->GameOver();
    play.Run(2s);
    shot("revive");
    play.Tap("Revive/Panel/Sheet/No");
    play.Run(1s);
    shot("game-over");
    play.Tap("GameOver/Sheet/Balls");
    play.Run(0.5s);
    shot("shop");
    play.Tap("Tiles/crown");
    play.Run(0.2s);
    shot("shop-poor");
  });
}

}  // namespace
}  // namespace ballhit
