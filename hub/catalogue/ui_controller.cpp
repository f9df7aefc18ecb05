#include "hub/catalogue/ui_controller.h"

#include <cmath>

#include "engine/core/strings.h"
#include "engine/motion/tween.h"
#include "engine/ui/canvas.h"
#include "hub/host/kivora_data_manager.h"
#include "hub/host/loader.h"
#include "hub/host/promoted_games_controller.h"
#include "hub/unlocking/daily_packs_controller.h"
#include "hub_services/ads/ad_unit.h"
#include "hub_services/ads/house_ads.h"
#include "hub_services/hub_events.h"

namespace kivora {

namespace {
constexpr float kFadeSeconds = 0.18f;  // from the tiles to the loading panel, and from the menu to the game
}

void UIController::OnStart() {
  FollowTheHost();
  LockedGameClicked.Add(this, [this](const Ref<GameEntry>& game) {
    if (!DailyPacksController::instance->OfferIfDue(game->gameID)) gameLockedWindow->Show(game);
  });
  gameLockedWindow->WindowShow.Add(this, [this] {
    StarsBadge& badge = *mainMenuTop->starsBadge;
    gameLockedWindow->isForStars ? badge.ShowDescription() : badge.HideDescription();
  });
  gameLockedWindow->WindowHide.Add(mainMenuTop->starsBadge, &StarsBadge::HideDescription);
  continuePlayingWindow->onYesPressed.Add(
      this, [](const Ref<GameEntry>& game) { hubEvents->onYesPressed(game->gameID); });
  continuePlayingWindow->onNoPressed.Add(
      this, [](const Ref<GameEntry>& game) { hubEvents->onNoPressed(game->gameID); });

  UpdateBalanceToUnlockGamesText(Loader::instance->balanceToUnlockGames());
  FillScrollView();
  OfferToContinue();
  if (RateUsWindow::hasToShow()) rateUsWindow->Show();
  UpdatePanels();
}

void UIController::FollowTheHost() {
  Loader& host = *Loader::instance;
  host.LoadGameStarted.Add(this, [this](const Ref<GameEntry>& game) {
    // An ad may lead past a window that is still open.
    gameLockedWindow->Hide();
    for (const Ref<Popup>& window : kivoraMainMenu->GetAllBelow<Popup>()) window->Close();
    loadingTitle->text = UpperCase(game->displayName);
    ShowLoadingPanel();
    After(kFadeSeconds, [this] {
      if (loadingPanel->IsActiveSelf()) gameEntryPanelsContainer->object->SetActive(false);
    });
  });
  host.DownloadProgressChanged.Add(this, &UIController::ShowProgress);
  host.DownloadSuccess.Add(this, [this](const Ref<GameEntry>&) { ShowProgress(1); });
  host.GameSuccesfullyLaunched.Add(this, [this](const Ref<GameEntry>&) {
    kivoraMainMenu->Get<Canvas>()->layer = Layer::kFader;  // over the page with which many games begin
    Ref<Group> menu = kivoraMainMenu->Get<Group>();
    Tween::FadeTo(menu, 0, kFadeSeconds)->With(Ease::kInCubic)->InRealTime()->Then([this] {
      kivoraMainMenu->SetActive(false);
      loadingPanel->SetActive(false);
    });
  });
  host.MainMenuReloadBegin.Add(this, [this, &host] {
    Tween::StopAll(kivoraMainMenu->Get<Group>());
    kivoraMainMenu->Get<Group>()->alpha = 1;
    kivoraMainMenu->Get<Canvas>()->layer = Layer::kHubWindow;
    kivoraMainMenu->SetActive(true);
    loadingPanel->SetActive(false);
    gameEntryPanelsContainer->object->SetActive(true);  // it shines through while the game ends
    // After a failed launch, or on the way to another game, the menu is back in a moment: a veil would only
    // flicker.
    const Ref<Group> veil = backToMainMenuLoadingPanel->Get<Group>();
    Tween::StopAll(veil);
    veil->alpha = 1;
    veil->takesTouches = true;
    veil->object->SetActive(host.isPlayingGame() && !host.isSwitching());
  });
  AdUnit::OnAdsTypeShowed->Add(this, [this](AdUnitType type) {
    // When an ad on the way back has closed, too, the menu is there in a moment.
    if (type != AdUnitType::kBanner) LiftVeil();
  });
  host.MainMenuReloaded.Add(this, [this] {
    kivoraMainMenu->SetActive(true);
    gameEntryPanelsContainer->object->SetActive(true);
    loadingPanel->SetActive(false);
    LiftVeil();
    UpdatePanels();
  });
  host.BalanceToUnlockGamesChanged.Add(this, &UIController::UpdateBalanceToUnlockGamesText);
  if (isNotifySecondLaunch) host.GamePlayedSecondTime.Add(this, &UIController::OfferBeatingTheBest);
  host.GamesBecomeAvailable.Add(this, [](const std::vector<Ref<GameEntry>>& games) {
    for (const Ref<GameEntry>& game : games) {
      if (Loader::IsAvailable(*game)) return DailyPacksController::instance->ShowUnlockedWindow(game->gameID);
    }
  });
  PromotedGamesController::instance->PromotedGamesReady.Add(this,
                                                            &UIController::AddPromotedGamesToScrollView);
  if (!isDisableStarNotification)
    host.BalanceToUnlockGamesIncreased.Add(starsNotification, &StarsNotification::Show);
}

void UIController::LiftVeil() {
  const Ref<Group> veil = backToMainMenuLoadingPanel->Get<Group>();
  veil->takesTouches = false;
  Tween::FadeTo(veil, 0, kFadeSeconds)->InRealTime()->Then([veil] { veil->object->SetActive(false); });
}

// --- The tiles ---

void UIController::FillScrollView() {
  lastUsedColor = kWhite;
  gameEntryPanels.clear();
  const DailyPacksController& daily = *DailyPacksController::instance;
  std::vector<std::string> ids = daily.UnlockedByDefault();
  ids.insert(ids.end(), daily.gamesToUnlock().begin(), daily.gamesToUnlock().end());
  for (const std::string& id : ids) {
    for (const Ref<GameEntry>& entry : Loader::instance->games) {
      if (entry->gameID == id) AddTile(entry);
    }
  }
  for (const Ref<GameEntry>& entry : Loader::instance->games) {
    if (std::find(ids.begin(), ids.end(), entry->gameID) == ids.end())
      LogWarning(entry->gameID, " has no tile: no list of unlocking/controller names it");
  }
  comingSoonEntryPanel->SetParent(gameEntryPanelsContainer->object, false);
  comingSoonEntryPanel->MoveToFront();
  if (!seedEntryPanel->object->IsTemplate()) seedEntryPanel->object->SetActive(false);
}

void UIController::AddTile(const Ref<GameEntry>& entry) {
  Ref<GameEntryPanel> tile =
      seedEntryPanel->object->Copy(gameEntryPanelsContainer->object)->Get<GameEntryPanel>();
  tile->object->SetActive(true);  // an object of the scene is switched off after the first tiles
  tile->Initialize(entry, NextColor());
  gameEntryPanels.push_back(tile);
}

void UIController::AddPromotedGamesToScrollView() {
  for (const PromotedGameEntry& promoted : PromotedGamesController::instance->promotedGames) {
    if (!promoted.canShow) continue;
    AddTile(promoted.gameEntry);
    const Ref<Object>& tile = gameEntryPanels.back()->object;
    const int first = tile->Parent()->GetBelow<GameEntryPanel>()->object->SiblingIndex();
    tile->SetSiblingIndex(first + promoted.indexInGameList - 1);
  }
}

// Neighbours differ, as far as the palette allows.
Color UIController::NextColor() {
  std::vector<Color> others;
  for (Color color : panelColors) {
    if (color != lastUsedColor) others.push_back(color);
  }
  if (others.empty()) others = panelColors;
  if (!others.empty()) lastUsedColor = others[size_t(Dice().Below(int(others.size())))];
  return lastUsedColor;
}

bool UIController::isHand() const {
  return std::any_of(gameEntryPanels.begin(), gameEntryPanels.end(),
                     [](const Ref<GameEntryPanel>& tile) { return tile->isHand(); });
}

void UIController::UpdateBalanceToUnlockGamesText(int value) {
  balanceToUnlockGamesText->text = std::to_string(value);
  UpdatePanels();
}

void UIController::UpdatePanels() { Run(CheckLockedGames()); }

void UIController::AdvertiseOpenGames() {
  advertisedGames->games.clear();
  for (const Ref<GameEntryPanel>& tile : gameEntryPanels) {
    const GameEntry& game = *tile->entry;
    if (tile->isLocked() || game.promotedGameSettings.isPromotedGame) continue;
    advertisedGames->games.push_back(
        {game.gameID, game.displayName, "Ready to play in your collection", game.icon});
  }
}

// Shows the caption above the locked games only while there are any.
Routine UIController::CheckLockedGames() {
  co_await NextFrame();  // the tiles have changed by then
  AdvertiseOpenGames();
  const Ref<Object>& section = _dailyGamesPanel ? _dailyGamesPanel : parentLocked;
  const std::vector<Ref<Object>>& games = section->Children();
  bool hasAny = _dailyGamesPanel
                    ? std::any_of(games.begin(), games.end(), [](const auto& g) { return g->IsActive(); })
                    : !games.empty();
  _objectLockedGamesText->SetActive(section->IsActive() && hasAny);
}

// --- Windows ---

void UIController::OfferToContinue() {
  const Ref<DailyPacksController> daily = DailyPacksController::instance;
  if (KivoraDataManager::lastLoadedGameName.Get().empty() || RateUsWindow::hasToShow()) return;
  Ref<GameEntry> game = ContinuePlayingWindow::gameToLoad();
  if (!game || !Loader::IsAvailable(*game)) {
    KivoraDataManager::lastLoadedGameName = "";
  } else if (isDisableContinuePlaying) {
    isDisableContinuePlaying = false;
  } else if (!daily->singleAutoUnlock() || daily->timeToNextUnlock() > std::chrono::seconds(5)) {
    continuePlayingWindow->Show();  // otherwise a window for the new game opens in a moment
  }
}

void UIController::ContinuePlayingDisableOnce() {
  isDisableContinuePlaying = true;
  if (continuePlayingWindow->IsShown()) continuePlayingWindow->Hide();
}

void UIController::OfferBeatingTheBest(const Ref<GameEntry>& entry) {
  beatHighscoreWindow->WindowHide.RemoveAll(this);
  beatHighscoreWindow->WindowHide.Add(this, [entry] { Loader::instance->LoadGame(entry); });
  beatHighscoreWindow->Show(entry);
}

void UIController::ShowProgress(float part) {
  loadingBar->fill = part;
  loadingPercentage->text = Join(int(std::nearbyint(part * 100)), "%");
}

// --- The container ---

void GameEntriePanelsContainer::OnStart() {
  Loader::instance->ReloadedFromGameUnlockedWindow.Add(this, &GameEntriePanelsContainer::ScrollToGameEntry);
}

Ref<GameEntryPanel> GameEntriePanelsContainer::GetGameEntryPanelFromGameEntry(
    const Ref<GameEntry>& entry) const {
  for (const Ref<GameEntryPanel>& tile : object->GetAllBelow<GameEntryPanel>()) {
    if (tile->entry && tile->entry->displayName == entry->displayName) return tile;
  }
  return nullptr;
}

void GameEntriePanelsContainer::ScrollToGameEntry(const Ref<GameEntry>& entry) {
  Ref<GameEntryPanel> tile = GetGameEntryPanelFromGameEntry(entry);
  if (!tile) return;
  scrollRect()->ScrollTo(tile->object, kScrollSeconds);
  After(kScrollSeconds, [this] { ScrollCompleted(); });
}

REGISTER(GameEntriePanelsContainer, ScrollCompleted);
REGISTER(UIController, kivoraMainMenu, gameEntryPanelsContainer, seedEntryPanel, parentUnlocked, parentLocked,
         parentComingSoon, comingSoonEntryPanel, _objectLockedGamesText, _dailyGamesPanel, panelColors,
         mainMenuTop, balanceToUnlockGamesText, loadingPanel, backToMainMenuLoadingPanel, loadingBar,
         loadingPercentage, loadingTitle, continuePlayingWindow, gameUnlockedWindow, gameLockedWindow,
         beatHighscoreWindow, rateUsWindow, starsNotification, isDisableStarNotification,
         isNotifySecondLaunch, LockedGameClicked);

}  // namespace kivora
