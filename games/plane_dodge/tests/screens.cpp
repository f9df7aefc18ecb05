// Pictures of every screen, to look at.
#include "games/plane_dodge/tests/player.h"
#include "kits/arcade/tests/playing.h"

namespace plane {
namespace {

TEST(Screens, AreShown) {
  arcade::OnBothScreens("plane_dodge", [](Play& play, Vec2, const auto& shot) {
    play.Run(0.5s);
    shot("menu");
    play.Tap("Menu/Keys/Shop");
    play.Run(0.6s);
    shot("shop");
    play.Tap("Shop/Back");
    play.Tap("Menu/Play");
    play.Run(0.5s);
    shot("start");
    Plane::instance->isInvulnerable = true;  // nothing can end this run
    const Vec2 base = play.ScreenPlace("Stick/Sheet");
    play.PressAt(base);
    for (int i = 0; i < 8; ++i) {
      play.MoveTo(base + Vec2{0, 60}.Rotated(float(i) * 65), 1.6s);
      if (i % 2) shot(Join("run-", i));
    }
    Plane::instance->TriggerInvulnerability();
    play.Run(0.3s);
    shot("protected");
    play.Release();
    play.Tap("Game/Pause");
    play.Run(0.5s);
    shot("pause");
    play.Tap("Rows/Help");
    play.Run(0.5s);
    shot("tutorial");
    play.Tap("Tutorial/Sheet/GoOn");
    play.Run(0.3s);
    play.Tap("Pause/Sheet/GoOn");
    play.Run(0.3s);
    Plane::instance->Explode();
    play.Run(0.15s);
    shot("explosion");
    play.Run(1.5s);
    shot("revive");
    play.Tap("Revive/Panel/Sheet/No");
    play.Run(2s);
    shot("game-over");
  });
}

}  // namespace
}  // namespace plane
