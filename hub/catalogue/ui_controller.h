// The menu of the hub: the catalogue of games with all that opens over it.
#pragma once

#include <string>
#include <vector>

#include "engine/ui/layout.h"
#include "framework/one_of_scene.h"
#include "hub/catalogue/game_entry_panel.h"
#include "hub/catalogue/stars.h"
#include "hub/catalogue/windows.h"

namespace kivora {

// Holds the tiles. A tile that the player shall see is brought to the middle.
class GameEntriePanelsContainer : public Component {
 public:
  static constexpr float kScrollSeconds = 0.6f;
  Event<> ScrollCompleted;

  void ScrollToGameEntry(const Ref<GameEntry>& entry);
  Ref<GameEntryPanel> GetGameEntryPanelFromGameEntry(const Ref<GameEntry>& entry) const;
  Ref<ScrollView> scrollRect() const { return object->GetAbove<ScrollView>(); }
  void OnStart() override;
};

// Stands on an object that is always active. It makes the tiles once; while a game runs the menu is hidden,
// and what belongs to the balance still shows over the game.
class UIController : public framework::OneOfScene<UIController> {
 public:
  // --- Set in the scene ---
  Ref<Object> kivoraMainMenu;  // all of it
  Ref<GameEntriePanelsContainer> gameEntryPanelsContainer;
  Ref<GameEntryPanel> seedEntryPanel;                          // the template of all tiles
  Ref<Object> parentUnlocked, parentLocked, parentComingSoon;  // the sections of tiles
  Ref<Object> comingSoonEntryPanel;                            // comes after all tiles
  Ref<Object> _objectLockedGamesText;                          // above the locked ones
  Ref<Object> _dailyGamesPanel;                                // may be none
  std::vector<Color> panelColors;
  Ref<MainMenuTop> mainMenuTop;
  Ref<Text> balanceToUnlockGamesText;
  Ref<Object> loadingPanel, backToMainMenuLoadingPanel;  // cover the menu while a game comes and goes
  Ref<Image> loadingBar;
  Ref<Text> loadingPercentage, loadingTitle;
  Ref<ContinuePlayingWindow> continuePlayingWindow;
  Ref<GameUnlockedWindow> gameUnlockedWindow;
  Ref<GameLockedWindow> gameLockedWindow;
  Ref<BeatHighscoreWindow> beatHighscoreWindow;
  Ref<RateUsWindow> rateUsWindow;
  Ref<StarsNotification> starsNotification;
  bool isDisableStarNotification = false;
  bool isNotifySecondLaunch = true;

  Event<const Ref<GameEntry>&> LockedGameClicked;
  std::vector<Ref<GameEntryPanel>> gameEntryPanels;
  Color lastUsedColor = kWhite;
  bool isDisableContinuePlaying = false;  // holds back the next offer to continue

  const Ref<Object>& ParentUnlocked() const { return parentUnlocked; }
  const Ref<Object>& ParentLocked() const { return parentLocked; }
  bool isHand() const;
  bool isMainMenuActive() const { return kivoraMainMenu->IsActive(); }

  void UpdateBalanceToUnlockGamesText(int value);
  void UpdatePanels();
  void AddPromotedGamesToScrollView();
  void ContinuePlayingDisableOnce();
  void ShowLoadingPanel() { loadingPanel->SetActive(true); }

  void OnStart() override;

 private:
  void FollowTheHost();
  void LiftVeil();  // that lies over the menu on the way back
  void FillScrollView();
  void AddTile(const Ref<GameEntry>& entry);
  Color NextColor();
  void OfferToContinue();
  void OfferBeatingTheBest(const Ref<GameEntry>& entry);
  void ShowProgress(float part);
  Routine CheckLockedGames();
  void AdvertiseOpenGames();  // in the collection's own ads
};

}  // namespace kivora
