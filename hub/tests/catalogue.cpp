#include "hub/catalogue/ui_controller.h"
#include "hub/tests/trial.h"
#include "hub_services/analytics/consent_dialog.h"

namespace kivora {
namespace {

// The whole hub as the program opens it, for a player who has answered the first question.
struct Menu : Play {
  explicit Menu(PlayOptions options = {}, const std::string& scene = {})
      : Play("hub", scene, Answered(std::move(options))) {
    RunUntil([] { return bool(UIController::instance); });
    Run(0.3s);
  }
  static PlayOptions Answered(PlayOptions options) {
    options.beforeScene = [](App&) { ConsentAnswer{}.Save(); };
    return options;
  }
  Loader& host() { return *Ref<Loader>(Loader::instance); }
  UIController& menu() { return *Ref<UIController>(UIController::instance); }
  Ref<GameEntryPanel> Tile(const std::string& id) {
    for (const Ref<GameEntryPanel>& tile : menu().gameEntryPanels) {
      if (tile->entry->gameID == id) return tile;
    }
    return nullptr;
  }
};

TEST(Catalogue, LeadsToAGameAndBack) {
  Menu menu({}, "CatalogueTrial");
  menu.Tap(menu.Tile("bell")->object);
  menu.Frames(2);
  menu.Shot("hub/loading");
  menu.RunUntil([&] { return menu.host().isPlayingGame(); });
  EXPECT_FALSE(menu.menu().isMainMenuActive());
  menu.Key(Key::kEscape);
  menu.Frames(2);
  menu.Shot("hub/returning");
  menu.RunUntil([&] { return !menu.host().isReturning(); });
  menu.Run(0.2s);
  menu.Shot("hub/trial");
  EXPECT_TRUE(menu.CanTap("Content/Open/tile(Clone)/Play"));
}

TEST(Catalogue, ShowsAllGames) {
  for (Vec2 size : {Vec2{540, 960}, Vec2{1600, 900}}) {
    Menu menu({.screenSize = size});
    EXPECT_EQ(menu.menu().gameEntryPanels.size(), 25u);
    menu.Shot(Join("hub/catalogue-", size.x));
    for (const Ref<GameEntryPanel>& tile : menu.menu().gameEntryPanels) {
      tile->entry->loadFromStreamingAssets = false;  // as if it had been made
      tile->CheckUnlocked();
    }
    menu.Run(0.3s);
    menu.Shot(Join("hub/catalogue-full-", size.x));
  }
}

}  // namespace
}  // namespace kivora
