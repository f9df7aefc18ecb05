// Pictures of every screen, to look at.
#include "games/basketball/tests/player.h"
#include "kits/arcade/tests/playing.h"

namespace Dunk {
namespace {

TEST(Screens, AreShown) {
  arcade::OnBothScreens("basketball", [](Play& play, Vec2, const auto& shot) {
    Ref<GameplayController> game = GameplayController::instance;
    auto drop = [&] {
      const Vec3 ring = game->activeBasket()->object->Child("Ring/High")->Position();
      game->_ball->object->SetPosition(ring + Vec3{0.05f, 0.5f});
      game->_ball->Get<Body>()->SetVelocity({});
    };
    play.Run(0.5s);
    shot("menu");
    play.Tap("Menu/Play");
    play.Run(0.4s);
    shot("start");
    play.TapWorld({0, -2});
    play.Run(0.4s);
    shot("jump");
    for (int dunk = 0; dunk < 9; ++dunk) {
      drop();
      play.Run(0.28s);
      if (dunk == 8) shot("in-net");
      play.RunUntil([&] { return game->activeBasket()->IsSliding(); }, 3s);
      play.Run(0.15s);
      if (dunk == 0 || dunk == 8) shot(dunk ? "combo" : "dunk");
      play.Run(0.6s);
    }
    play.Tap("Game/Pause");
    play.Run(0.5s);
    shot("pause");
    play.Tap("Pause/Sheet/GoOn");
    play.RunUntil([&] { return game->timer() < 0.5f; });
    shot("hurry");
    play.RunUntil([&] { return game->state() == GameStates::LOSE; });
    play.Run(2.2s);
    shot("lose");
  });
}

}  // namespace
}  // namespace Dunk
