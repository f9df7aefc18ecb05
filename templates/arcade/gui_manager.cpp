#include "templates/arcade/gui_manager.h"

#include "hub_services/ads/ads.h"
#include "templates/arcade/game_manager.h"
#include "templates/arcade/saved.h"

namespace arcade {

namespace ads = kivora::ads;

constexpr std::string_view kTutorialShown = "TUTORIALSHOWN";

void GUIManager::Switch(const Ref<Object>& window, bool on) {
  if (window) window->SetActive(on);
}

void GUIManager::ShowMainMenuGUI() {
  if (Ref<PendryGameManager> game = PendryGameManager::instance) {
    game->gameState = PendryGameManager::GameState::kMenu;
  }
  ads::HideBanner();
  Switch(mainMenuGUI, true);
}
void GUIManager::ShowInGameGUI() {
  Switch(inGameGUI, true);
  ads::ShowBanner();
}
void GUIManager::ShowGameOverGUI() {
  ads::HideBanner();
  Switch(gameOverGUI, true);
}

void GUIManager::ShowTutorialGUI() {
  SaveInt(kTutorialShown, 1);
  Halt(tutorialGUI);
}
bool GUIManager::TutorialShown() { return SavedInt(kTutorialShown) != 0; }

void GUIManager::Halt(const Ref<Object>& window) {
  if (!window || window->IsActiveSelf()) return;
  halting_.push_back({window, Time().scale});
  Time().scale = 0;
  window->SetActive(true);
}
void GUIManager::GoOn(const Ref<Object>& window) {
  Switch(window, false);
  auto halt =
      std::find_if(halting_.begin(), halting_.end(), [&](const auto& one) { return one.first == window; });
  if (halt == halting_.end()) return;
  // A window opened over this one still halts the game, and later gives back what this one found.
  if (std::next(halt) == halting_.end()) Time().scale = halt->second;
  else std::next(halt)->second = halt->second;
  halting_.erase(halt);
}
void GUIManager::OnDisable() {
  if (!halting_.empty()) Time().scale = halting_.front().second;
  halting_.clear();
}

void GUIManager::GoHome() { Stage().Reload(); }

REGISTER(GUIManager, mainMenuGUI, inGameGUI, pauseGUI, tutorialGUI, gameOverGUI, shopGUI, oneMoreChanceGUI,
         ShowMainMenuGUI, HideMainMenuGUI, ShowInGameGUI, HideInGameGUI, ShowGameOverGUI, HideGameOverGUI,
         ShowOneMoreChanceGUI, HideOneMoreChanceGUI, ShowShopGUI, HideShopGUI, ShowPauseGUI, HidePauseGUI,
         ShowTutorialGUI, HideTutorialGUI, GoHome);

}  // namespace arcade
