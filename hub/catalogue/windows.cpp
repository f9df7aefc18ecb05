#include "hub/catalogue/windows.h"

#include "engine/core/strings.h"
#include "engine/device/desktop.h"
#include "engine/store/preferences.h"
#include "engine/ui/widgets.h"
#include "hub/catalogue/ui_controller.h"
#include "hub/host/kivora_data_manager.h"
#include "hub/host/loader.h"
#include "hub/unlocking/daily_packs_controller.h"

namespace kivora {

void MenuWindow::Open() {
  if (Ref<Popup> popup = Get<Popup>()) popup->Open();
  else object->SetActive(true);
}

void MenuWindow::Close() {
  if (Ref<Popup> popup = Get<Popup>()) popup->Close();
  else object->SetActive(false);
}

// --- Locked ---

namespace {
constexpr const char* kForFree = "<color=#0482d1>FOR FREE!</color>";
}

void GameLockedWindow::Show(const Ref<GameEntry>& entry) {
  StopRoutines();
  icon->sprite = entry->icon;
  Open();
  const int price = entry->balanceRequiredToUnlock;
  isForStars = price > KivoraDataManager::balanceToUnlockGames;
  if (isForStars) {
    mainText->text = Join("YOU NEED ", price, " <sprite=star> TO UNLOCK THIS GAME ", kForFree);
  } else {
    ShowTimeLeft(entry->gameID);
    Every(0.25, [this, gameId = entry->gameID] { ShowTimeLeft(gameId); });  // ends when it is hidden
  }
  WindowShow();
}

void GameLockedWindow::ShowTimeLeft(const std::string& gameId) {
  const framework::TimeSpan left = DailyPacksController::instance->TimeToUnlock(gameId);
  mainText->text =
      Join("SOON THIS GAME OPENS BY ITSELF ", kForFree, "\nIn ", DailyPacksController::FormatTimeSpan(left));
}

void GameLockedWindow::Hide() {
  if (!IsShown()) return;
  Close();
  WindowHide();
}

// --- Unlocked ---

void GameUnlockedWindow::Show(const Ref<GameEntry>& entry, std::function<void()> onUnlock) {
  unlockedEntry = entry;
  onUnlock_ = std::move(onUnlock);
  icon->sprite = entry->icon;
  gameTitleText->text = UpperCase(entry->displayName);
  Open();
  if (Ref<Group> group = Get<Group>(); group && Loader::instance->isPlayingGame()) PassFirstTaps(group);
  Play(sound);
  UIController::instance->ContinuePlayingDisableOnce();
}

// The back key may have been meant for the game, too.
void GameUnlockedWindow::OnNoClick() {
  if (Ref<Group> group = Get<Group>(); !group || group->isInteractable) Close();
}

void GameUnlockedWindow::OnYesClick() {
  Close();
  if (auto onUnlock = std::exchange(onUnlock_, nullptr)) onUnlock();
  if (isLoadGameDirectly) return Loader::instance->LoadGame(unlockedEntry);
  auto showTile = [entry = unlockedEntry] { Loader::instance->ReloadedFromGameUnlockedWindow(entry); };
  if (UIController::instance->isMainMenuActive()) showTile();
  else Loader::instance->BackToMainMenu(1.5f, showTile);
}

// --- Continue ---

Ref<GameEntry> ContinuePlayingWindow::gameToLoad() {
  return Loader::instance->GetGameEntryByName(KivoraDataManager::lastLoadedGameName);
}

void ContinuePlayingWindow::Show() {
  Ref<GameEntry> game = gameToLoad();
  icon->sprite = game->icon;
  text->text = Replaced(text->text, kPlaceholder, UpperCase(game->displayName));
  Open();
}

void ContinuePlayingWindow::OnYesClick() {
  Ref<GameEntry> game = gameToLoad();
  onYesPressed(game);
  Loader::instance->LoadGame(game, true);
  Close();
}

void ContinuePlayingWindow::OnNoClick() {
  onNoPressed(gameToLoad());
  KivoraDataManager::lastLoadedGameName = "";
  Close();
}

// --- Beat your best ---

void BeatHighscoreWindow::Show(const Ref<GameEntry>& entry) {
  icon->sprite = entry->icon;
  Open();
  WindowShow();
}

void BeatHighscoreWindow::OnOkButtonClick() {
  if (Ref<Popup> popup = Get<Popup>(); popup && popup->IsClosing()) return;
  KivoraDataManager::highscoreWindowShowCount.Increase();
  Hide();
}

void BeatHighscoreWindow::Hide() {
  Close();
  WindowHide();
}

// --- Rate ---

namespace {
constexpr const char* kRateShownKey = "rate_us_popup_shown";
}

bool RateUsWindow::shown() { return Stored().GetInt(kRateShownKey) == 1; }
void RateUsWindow::SetShown(bool shown) { Stored().SetInt(kRateShownKey, shown ? 1 : 0); }
bool RateUsWindow::hasToShow() { return KivoraDataManager::gameLaunches >= kLaunches && !shown(); }

void RateUsWindow::Show() {
  SetShown(true);
  Open();
}

void RateUsWindow::OnYesClick() {
  Close();
  App::Current().device->OpenLink(storePage + packageName);
}

REGISTER(GameLockedWindow, icon, mainText, WindowShow, WindowHide, Hide, OnOkButtonClick);
REGISTER(GameUnlockedWindow, icon, isLoadGameDirectly, gameTitleText, sound, OnYesClick, OnNoClick);
REGISTER(ContinuePlayingWindow, icon, text, onYesPressed, onNoPressed, OnYesClick, OnNoClick, Hide);
REGISTER(BeatHighscoreWindow, icon, WindowShow, WindowHide, OnOkButtonClick, Hide);
REGISTER(RateUsWindow, icon, storePage, packageName, Show, OnYesClick, OnNoClick, Hide);

}  // namespace kivora
