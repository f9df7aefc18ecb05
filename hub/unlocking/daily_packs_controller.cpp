#include "hub/unlocking/daily_packs_controller.h"

#include <algorithm>

#include "engine/device/wall_clock.h"
#include "engine/store/preferences.h"
#include "framework/data_manager.h"
#include "hub/catalogue/ui_controller.h"
#include "hub/host/loader.h"
#include "hub_services/ads/ad_networks_manager.h"
#include "hub_services/analytics/notifications.h"

namespace kivora {

using framework::DataManager;

namespace {

// In the store of the hub
constexpr const char* kNextUnlock = "nextPackUnlockTime";
constexpr const char* kGamesUnlocked = "gamesUnlocked";
constexpr const char* kPacksUnlocked = "packsUnlocked";
constexpr const char* kIsUpdateChecked = "isUnlockChecked";
// Preferences
constexpr const char* kIsTimeChecked = "_isTimeFixChecked";
constexpr const char* kFirstLaunch = "FIRST_LAUNCH_DATE";

constexpr int kNewPlayerSeconds = 4;  // a first launch longer ago than this was an earlier one

double Now() { return App::Current().wallClock->UtcNow(); }

bool Contains(const std::vector<std::string>& ids, const std::string& id) {
  return std::find(ids.begin(), ids.end(), id) != ids.end();
}

}  // namespace

void DailyPacksController::OnStart() {
  RepairOverdueTime();
  if (_isUnlockForUpdatedUsers) CheckIsUpdated();
  PassMissingGames();
  if (AreAllUnlocked()) SetNotification(nextUnlockTime());  // cancels one that still waits
  if (_dailyPanelGames) _dailyPanelGames->SetActive(_isUseGameUnlocking && !_isUsePacks);
  if (_dailyButtonPacks) _dailyButtonPacks->SetActive(_isUseGameUnlocking && _isUsePacks);
}

// Once per installation: a time from before games waited one by one says nothing about the first of them.
void DailyPacksController::RepairOverdueTime() {
  if (Stored().GetInt(kIsTimeChecked) != 1 && isCanUnlockNewGame() && !_gamesToUnlockOrder.empty()) {
    const int seconds = TimeForUnlockGame(_gamesToUnlockOrder.front());
    Log("DAILY_ FIX UNLOCK TIME! ");
    Log("DAILY_ FIX:  Add seconds to unlock time: ", seconds);
    SetNextUnlockTime(Now() + seconds);
    Log("DAILY_ FIX:  Set to: ", DateText(nextUnlockTime()));
  }
  Stored().SetInt(kIsTimeChecked, 1);
}

void DailyPacksController::CheckIsUpdated() {
  const int now = AdNetworksManager::CurrentTime();
  if (Stored().GetInt(kFirstLaunch) == 0) Stored().SetInt(kFirstLaunch, now);
  if (DataManager::instance->GetBool(kIsUpdateChecked)) return;
  DataManager::instance->SetBool(kIsUpdateChecked, true);
  if (now - Stored().GetInt(kFirstLaunch) < kNewPlayerSeconds) return;
  for (size_t i = 0; i < _gamesToUnlockOrder.size(); ++i) UnlockNewGame(true);
}

// A game that has not been made yet holds up none of those behind it: it will be open once it exists.
void DailyPacksController::PassMissingGames() {
  const auto next =
      _gamesToUnlockOrder.begin() + std::clamp(gamesUnlocked(), 0, int(_gamesToUnlockOrder.size()));
  const auto made = std::find_if(next, _gamesToUnlockOrder.end(), [](const std::string& id) {
    Ref<GameEntry> entry = Loader::instance->GetGameEntryByName(id);
    return entry && Loader::IsAvailable(*entry);
  });
  if (made == next || made == _gamesToUnlockOrder.end()) return;
  DataManager::instance->SetInt(kGamesUnlocked, int(made - _gamesToUnlockOrder.begin()));
}

// --- Which games are open ---

int DailyPacksController::gamesUnlocked() const { return DataManager::instance->GetInt(kGamesUnlocked); }
int DailyPacksController::packsUnlocked() const { return DataManager::instance->GetInt(kPacksUnlocked); }

bool DailyPacksController::IsOpenFromStart(const std::string& gameId) const {
  return !_isUseGameUnlocking || Contains(_unlockedByDefault, gameId);
}

bool DailyPacksController::IsGameUnlocked(const std::string& gameId) const {
  if (IsOpenFromStart(gameId)) return true;
  if (_isUsePacks) {
    auto claimed = _gamePacks.begin() + std::clamp(packsUnlocked(), 0, int(_gamePacks.size()));
    return std::any_of(_gamePacks.begin(), claimed,
                       [&](const GamesPack& pack) { return Contains(pack.gameIds, gameId); });
  }
  auto place = std::find(_gamesToUnlockOrder.begin(), _gamesToUnlockOrder.end(), gameId);
  return place != _gamesToUnlockOrder.end() && place - _gamesToUnlockOrder.begin() < gamesUnlocked();
}

// --- The timer ---

double DailyPacksController::nextUnlockTime() {
  const Date stored = DataManager::instance->LoadDateTime(kNextUnlock);
  // A clock that was set back must not make the wait longer than it ever was.
  const double latest = Now() + LongestWait();
  if (stored.year > 1 && stored.Seconds() <= latest) return stored.Seconds();
  const double first = Now() + (_gamesToUnlockOrder.empty() ? SECONDS_TO_OPEN_GAME()
                                                            : TimeForUnlockGame(_gamesToUnlockOrder.front()));
  const double next = stored.year > 1 ? latest : first;
  SetNextUnlockTime(next);
  return next;
}

int DailyPacksController::LongestWait() const {
  const size_t next = size_t(std::max(0, gamesUnlocked()));
  const int own = _isUsePacks || next >= _gamesToUnlockOrder.size()
                      ? SECONDS_TO_OPEN_GAME()
                      : TimeForUnlockGame(_gamesToUnlockOrder[next]);
  // On a grid, what a video has cut short is waited for with the next one.
  return _isTimerWaitUnlocking ? own : own + SECONDS_TO_ALLOW_REWARDED();
}

TimeSpan DailyPacksController::TimeToUnlock(const std::string& gameId) {
  TimeSpan span = timeToNextUnlock();
  if (_isTimerWaitUnlocking) span = std::max(span, TimeSpan(0));  // nothing waits while one is due
  if (_isUsePacks) {
    for (size_t i = size_t(std::max(0, packsUnlocked())); i + 1 < _gamePacks.size(); ++i) {
      if (Contains(_gamePacks[i].gameIds, gameId)) break;
      span += std::chrono::seconds(SECONDS_TO_OPEN_GAME());
    }
    return span;
  }
  for (size_t i = size_t(std::max(0, gamesUnlocked())) + 1; i < _gamesToUnlockOrder.size(); ++i) {
    if (_gamesToUnlockOrder[i - 1] == gameId) break;
    span += std::chrono::seconds(TimeForUnlockGame(_gamesToUnlockOrder[i]));
  }
  return span;
}

void DailyPacksController::SetNextUnlockTime(double utc) {
  Guarded("the next unlock time", [&] { DataManager::instance->Save(Date::At(utc), kNextUnlock); });
  SetNotification(utc);
}

TimeSpan DailyPacksController::timeToNextUnlock() { return framework::SpanOf(nextUnlockTime() - Now()); }

int DailyPacksController::TimeForUnlockGame(const std::string& gameId) const {
  Ref<GameEntry> entry = Loader::instance ? Loader::instance->GetGameEntryByName(gameId) : nullptr;
  if (!entry) return SECONDS_TO_OPEN_GAME();
  return _isDebugTimings ? entry->minutesToUnlock : entry->minutesToUnlock * 60;
}

int DailyPacksController::TimeForUnlockGame() const {
  const size_t next = size_t(gamesUnlocked());
  Log(_gamesToUnlockOrder.size(), "  ", next);
  return next < _gamesToUnlockOrder.size() ? TimeForUnlockGame(_gamesToUnlockOrder[next])
                                           : SECONDS_TO_OPEN_GAME();
}

// It comes again and again, so none may wait once all games are open.
void DailyPacksController::SetNotification(double unlockTime) {
  const Ref<NotificationsController> notifications = NotificationsController::instance;
  if (!notifications) return;
  if (AreAllUnlocked()) notifications->CancelDaily();
  else notifications->SchedulleDaily(framework::SpanOf(unlockTime - Now()));
}

std::string DailyPacksController::FormatTimeSpan(TimeSpan span) {
  return span > TimeSpan(0) ? framework::CountdownText(framework::SecondsOf(span)) : "00:00";
}

// --- Unlocking ---

bool DailyPacksController::UnlockNewGame(bool isForce) {
  if (!isForce && !isCanUnlockNewGame()) {
    Log("DAILY_ Can't unlock!");
    return false;
  }
  DataManager::instance->SetInt(kGamesUnlocked, gamesUnlocked() + 1);
  Log("DAILY_ GAME UNLOCKED!!!11 ");
  PassMissingGames();
  BeginNextWait(TimeForUnlockGame());
  return true;
}

bool DailyPacksController::UnlockNewPack() {
  if (packsUnlocked() >= int(_gamePacks.size())) return false;
  if (!isCanUnlockNewGame()) {
    Log("Can't unlock!");
    return false;
  }
  DataManager::instance->SetInt(kPacksUnlocked, packsUnlocked() + 1);
  BeginNextWait(SECONDS_TO_OPEN_GAME());
  return true;
}

void DailyPacksController::BeginNextWait(int seconds) {
  SetNextUnlockTime((_isTimerWaitUnlocking ? Now() : nextUnlockTime()) + seconds);
  onUnlockPack();
  if (UIController::instance) UIController::instance->UpdatePanels();
}

void DailyPacksController::ShowUnlockedWindow(const std::string& gameId, std::function<void()> onUnlock) {
  if (!isGameUnlockedWindowActive()) {
    Ref<GameEntry> entry = Loader::instance->GetGameEntryByName(gameId);
    if (!entry || !_gameUnlockedWindow) return;
    _lastShowedGame = gameId;
    return _gameUnlockedWindow->Show(entry, std::move(onUnlock));
  }
  bool isKnown = gameId == _lastShowedGame || std::find(_gameUnlockedQueue.begin(), _gameUnlockedQueue.end(),
                                                        gameId) != _gameUnlockedQueue.end();
  if (isKnown) return;
  _gameUnlockedQueue.push_back(gameId);
  if (!_isGamesUnlockedQueue) Run(_GamesUnlockedQueue());
}

bool DailyPacksController::OfferIfDue(const std::string& gameId) {
  const auto next = std::find_if(_gamesToUnlockOrder.begin(), _gamesToUnlockOrder.end(),
                                 [this](const std::string& id) { return !IsGameUnlocked(id); });
  const bool isNext = next != _gamesToUnlockOrder.end() && *next == gameId;
  if (_isUsePacks || !isNext || !isCanUnlockNewGame()) return false;
  ShowUnlockedWindow(gameId, [] { instance->UnlockNewGame(false); });
  return true;
}

Routine DailyPacksController::_GamesUnlockedQueue() {
  _isGamesUnlockedQueue = true;
  while (!_gameUnlockedQueue.empty()) {
    while (isGameUnlockedWindowActive()) co_await NextFrame();
    co_await NextFrame();
    co_await NextFrame();
    const Loader& host = *Loader::instance;
    while (host.isLaunchingGame() || host.isPlayingGame() || UIController::instance->isHand())
      co_await Seconds(1);
    Log(host.isLaunchingGame(), "  ", host.isPlayingGame());
    const std::string gameId = _gameUnlockedQueue.front();
    _gameUnlockedQueue.pop_front();
    Log("ShowUnlockedWindow ", gameId);
    ShowUnlockedWindow(gameId);
    co_await NextFrame();
  }
  _isGamesUnlockedQueue = false;
}

// --- Looks of packs ---

GamePackTypeData DailyPacksController::GetPackTypeData(GamesPackType type) const {
  for (const GamePackTypeData& look : _colors) {
    if (look.type == type) return look;
  }
  return {};
}

Color DailyPacksController::GetColorOfPack(GamesPackType type) const {
  for (const GamePackTypeData& look : _colors) {
    if (look.type == type) return look.color;
  }
  return kWhite;
}

REGISTER_ENUM(GamesPackType, kSmall, kMedium, kLarge);
REGISTER_RECORD(GamesPack, type, name, gameIds);
REGISTER_RECORD(GamePackTypeData, type, color, sprite);
REGISTER(DailyPacksController, _isUseGameUnlocking, _isUsePacks, _singleAutoUnlock, _isTimerWaitUnlocking,
         _isUnlockForUpdatedUsers, _unlockedByDefault, _gamesToUnlockOrder, _gamePacks, _colors,
         _dailyButtonPacks, _dailyPanelGames, _gameUnlockedWindow, _isDebugTimings, _secondsToGameOpen,
         _secondsToGameOpenDebug, _secondsToAllowRewarded, _secondsToAllowRewardedDebug, onUnlockPack);

}  // namespace kivora
