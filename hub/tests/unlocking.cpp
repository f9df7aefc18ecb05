#include "engine/store/preferences.h"
#include "hub/catalogue/ui_controller.h"
#include "hub/tests/trial.h"
#include "hub/unlocking/daily_packs_controller.h"
#include "hub_services/analytics/consent_dialog.h"

namespace kivora {
namespace {

// The whole catalogue, as if all games had been made.
struct Day : Play {
  explicit Day(PlayOptions options = {}, const std::string& scene = "Catalogue")
      : Play("hub", scene, Answered(std::move(options))) {
    Run(0.3s);
    for (const Ref<GameEntry>& game : Loader::instance->games) game->loadFromStreamingAssets = false;
    daily().onUnlockPack();
    UIController::instance->UpdatePanels();
    Run(0.3s);
  }
  static PlayOptions Answered(PlayOptions options) {
    auto before = options.beforeScene;
    options.beforeScene = [before](App& app) {
      ConsentAnswer{}.Save();
      if (before) before(app);
    };
    return options;
  }
  DailyPacksController& daily() { return *Ref<DailyPacksController>(DailyPacksController::instance); }
};

TEST(Daily, Looks) {
  for (Vec2 size : {Vec2{540, 960}, Vec2{1600, 900}}) {
    Day day({.screenSize = size});
    day.wallClock().Advance(1000);
    day.Run(70s);
    day.Shot(Join("unlocking/counting-", size.x));
    day.wallClock().Advance(2600);
    day.Run(0.5s);
    day.Shot(Join("unlocking/due-", size.x));
  }
}

TEST(Packs, Looks) {
  for (Vec2 size : {Vec2{540, 960}, Vec2{1600, 900}}) {
    Day day({.screenSize = size}, "PacksTrial");
    day.Shot(Join("unlocking/packs-menu-", size.x));
    day.Tap("PacksButton/Card");
    day.Run(0.5s);
    day.Shot(Join("unlocking/packs-", size.x));
    day.wallClock().Advance(90000);
    day.Run(0.5s);
    day.Tap("Packs/Sheet/Claim");
    day.Run(0.5s);
    day.Shot(Join("unlocking/packs-opened-", size.x));
    day.Tap("Packs/Opened/Sheet/Yes");
    day.Run(0.5s);
    day.Shot(Join("unlocking/packs-claimed-", size.x));
  }
}

}  // namespace
}  // namespace kivora
