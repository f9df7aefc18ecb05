// Pictures of every screen, to look at.
#include "games/keeper_dodge/tests/player.h"
#include "kits/arcade/tests/playing.h"

namespace keeper {
namespace {

TEST(Screens, AreShown) {
  arcade::OnBothScreens("keeper_dodge", [](Play& play, Vec2 size, const auto& shot) {
    play.Run(0.5s);
    play.Tap("Menu/More");
    play.Run(0.5s);
    shot("menu");
    play.Tap("Menu/Help");
    play.Run(0.5s);
    shot("tutorial");
    play.Tap("Tutorial/Sheet/GoOn");
    play.Run(0.3s);
    play.Tap("Menu/Play");
    play.Run(0.5s);
    shot("start");
    play.PressAt(play.ScreenPlace("Keeper"));
    Ref<CharacterHitManager> core = CharacterHitManager::instance;
    for (int i = 0; i < 10; ++i) {
      core->hasBeenHit = true;  // nothing can end this run
      play.MoveTo(play.ScreenPlace("Planet") + Vec2{i % 2 ? 90.f : -90.f, 0} + Vec2{0, size.y * 0.55f}, 0.6s);
      if (i > 3) shot(Join("run-", i));
    }
    play.Release();
    core->hasBeenHit = false;
    play.Tap("Game/Pause");
    play.Run(0.5s);
    shot("pause");
    play.Tap("Pause/Sheet/GoOn");
    play.Run(0.3s);
    play.Tap("Game/Help");
    play.Run(0.5s);
    shot("help");
    play.Tap("Tutorial/Sheet/GoOn");
    play.Run(0.3s);
    core->Hit();
    play.Run(0.15s);
    shot("hit");
    play.Run(0.4s);
    shot("lost-face");
    play.Run(1.8s);
    shot("revive");
    play.Tap("Revive/Panel/Sheet/Watch");
    play.Run(0.5s);
    shot("revived");
    play.Run(2s);
    core->Hit();
    play.Run(2s);
    shot("game-over");
  });
}

}  // namespace
}  // namespace keeper
