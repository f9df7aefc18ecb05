// Pictures of every screen, to look at.
#include "games/tunnel_runner/tests/player.h"
#include "kits/arcade/tests/playing.h"

namespace vortex {
namespace {

TEST(Screens, AreShown) {
  arcade::OnBothScreens("tunnel_runner", [](Play& play, Vec2 size, const auto& shot) {
    play.RunUntil([&] { return play.IsVisible("Menu/Play"); }, 5s);
    play.Run(0.5s);
    shot("menu");
    play.Tap("Menu/Night/Switch");
    play.Run(0.5s);
    shot("menu-light");
    play.Tap("Menu/Skins");
    play.Run(0.5s);
    shot("skins");
    play.Tap("Skins/Sheet/Back");
    play.Run(0.3s);
    play.Tap("Menu/Play");
    PlayerController::instance->radius = -1;  // nothing can end this run
    play.Run(3s);
    shot("run-light");
    play.Tap("Game/Pause");
    play.Run(0.5s);
    shot("pause");
    play.Tap("Pause/Sheet/GoOn");
    play.Run(0.3s);
    shot("resumed");
    GameplayController::instance->SetNightMode(true);
    for (int i = 0; i < 6; ++i) {
      play.DragAt(size * 0.5f, size * 0.5f + Vec2{60, 0}, 0.3s);
      play.Run(1.7s);
      shot(Join("run-", i));
    }
    PlayerController::instance->Hit();
    play.Run(2s);
    shot("revive");
    play.Tap("Revive/Panel/Sheet/Watch");
    play.Run(0.5s);
    shot("revived");
    play.PressAt({270, 480});
    play.Run(1.2s);
    PlayerController::instance->Hit();
    play.Run(1s);
    shot("end");
  });
}

}  // namespace
}  // namespace vortex
