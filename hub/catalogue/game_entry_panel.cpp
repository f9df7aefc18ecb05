#include "hub/catalogue/game_entry_panel.h"

#include "engine/core/strings.h"
#include "engine/store/preferences.h"
#include "hub/catalogue/ui_controller.h"
#include "hub/host/kivora_data_manager.h"
#include "hub/host/loader.h"
#include "hub/unlocking/daily_packs_controller.h"

namespace kivora {

namespace {

void Switch(const Ref<Object>& thing, bool isOn) {
  if (thing) thing->SetActive(isOn);
}

}  // namespace

void GameEntryPanel::Initialize(const Ref<GameEntry>& game, Color color) {
  entry = game;
  titleText->Get<Text>()->text = UpperCase(entry->displayName);
  icon->sprite = entry->icon;
  icon->object->SetActive(bool(entry->icon));  // without a picture the coloured ground is seen
  background->object->SetActive(!entry->icon);
  if (_isColored) background->color = color;
  Refresh();

  const int price = entry->balanceRequiredToUnlock;
  unlocksAtText->text = Replaced(unlocksAtText->text, "__STARS__", std::to_string(price));
  CheckUnlocked();

  Loader::instance->ReloadedFromGameUnlockedWindow.Add(this,
                                                       &GameEntryPanel::HandleReturnFromGameUnlockedWindow);
  Loader::instance->BalanceToUnlockGamesChanged.Add(this, &GameEntryPanel::CheckUnlocked);
  Loader::instance->MainMenuReloadBegin.Add(this, &GameEntryPanel::Refresh);
  Loader::instance->MainMenuReloaded.Add(this, &GameEntryPanel::Refresh);
  DailyPacksController::instance->onUnlockPack.Add(this, &GameEntryPanel::CheckUnlocked);
}

void GameEntryPanel::Refresh() {
  Switch(newBadge, IsNew());
  if (entry->recordPrefName.empty() || !IsMade()) recordText->text.clear();
  else recordText->text = Join(entry->recordLabel, " ", Stored().GetInt(entry->recordPrefName));
}

// --- Locked, open, coming soon ---

void GameEntryPanel::CheckUnlocked() {
  const bool isPaid = KivoraDataManager::balanceToUnlockGames >= entry->balanceRequiredToUnlock;
  Lock(!IsMade() || !isPaid || !DailyPacksController::instance->IsGameUnlocked(entry->gameID));
  Switch(newBadge, IsNew());
  if (!isLocked()) return;
  Switch(starIcon, !isPaid);
  Switch(waitsIcon, isPaid);
  unlocksAtText->object->SetActive(!isPaid);
}

void GameEntryPanel::Lock(bool value) {
  lockedOverlay->SetActive(value);
  Switch(lockIcon, value && IsMade());
  unlocksAtText->object->SetActive(value);
  Switch(playButton, !value);
  Switch(wholePanelPlayButton, !value);
  Switch(downloadBadge, !value && entry->promotedGameSettings.isPromotedGame);

  const UIController& menu = *UIController::instance;
  Ref<Object> section = !value     ? menu.ParentUnlocked()
                        : IsMade() ? menu.ParentLocked()
                                   : menu.parentComingSoon;
  if (object->Parent() != section) object->SetParent(section, false);
}

bool GameEntryPanel::IsMade() const { return Loader::IsAvailable(*entry); }

bool GameEntryPanel::IsNew() const {
  if (isLocked() || entry->promotedGameSettings.isPromotedGame) return false;
  const bool wasLocked =
      entry->balanceRequiredToUnlock > 0 || !DailyPacksController::instance->IsOpenFromStart(entry->gameID);
  return wasLocked && !PlayedGameIds().Contains(entry->gameID);
}

// --- Taps ---

void GameEntryPanel::OnPlayButtonClick() { Loader::instance->LoadGame(entry); }

void GameEntryPanel::OnLockedOverlayClick() {
  if (IsMade()) UIController::instance->LockedGameClicked(entry);
}

void GameEntryPanel::HandleReturnFromGameUnlockedWindow(const Ref<GameEntry>& game) {
  if (game == entry) Switch(hand, true);
}

void GameEntryPanel::OnFrame() {
  if (isHand() && Touches().IsDown()) hand->SetActive(false);
}

REGISTER(GameEntryPanel, titleText, icon, background, playButton, wholePanelPlayButton, recordText,
         lockedOverlay, lockIcon, unlocksAtText, waitsIcon, starIcon, hand, downloadBadge, newBadge,
         _isColored, OnPlayButtonClick, OnLockedOverlayClick, Pulsate, StopAnimator);
REGISTER(LockedGameEntryPanel);

}  // namespace kivora
