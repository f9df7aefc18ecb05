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

TEST(Screens, ShowTheWholePipeAtOnceWhenTheNightEnds) {
  Play play("tunnel_runner", "Play", {.beforeScene = kivora::ScriptedAds::Start});
  play.Run(1s);
  GameplayController::instance->SetNightMode(false);
  const Picture first = play.Look().Cut(300, 430, 30, 30);
  play.Frames(3);
  EXPECT_TRUE(first.pixels == play.Look().Cut(300, 430, 30, 30).pixels);
}

// The hub tells over the game what a run has earned; the game's own star is a purple skin.
TEST(Screens, KeepTheHubsStarYellow) {
  Play play("tunnel_runner", "Play");
  Ref<Object> sheet = Object::Create("Sheet");
  sheet->Add<Canvas>()->layer = Layer::kHubWindow;
  Ref<Text> text = Object::Create("Earned", sheet)->Add<Text>();
  text->text = "<sprite=star>";
  text->size = 400;
  text->object->SetSize({1000, 1000});
  play.Frames(2);
  const Color middle = play.Look().At(270, 480);
  EXPECT_GT(middle.g, middle.b);
}

}  // namespace
}  // namespace vortex
