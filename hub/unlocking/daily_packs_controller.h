// Opens games as time goes by.
#pragma once

#include <deque>
#include <functional>
#include <string>
#include <vector>

#include "framework/singleton_mono.h"
#include "framework/time_span.h"
#include "hub/catalogue/windows.h"

namespace kivora {
using framework::TimeSpan;

enum class GamesPackType { kSmall, kMedium, kLarge };

struct GamesPack {
  GamesPackType type = GamesPackType::kSmall;
  std::string name;
  std::vector<std::string> gameIds;  // that it opens
};

// How the packs of one kind look.
struct GamePackTypeData {
  GamesPackType type = GamesPackType::kSmall;
  Color color{0, 0, 0, 0};
  Ref<Sprite> sprite;
};

// Holds one timer. When it is due the player may open the next game of a fixed order, or, in pack mode, claim
// the next pack of games. A game that costs stars must not wait for its day as well: it stands among those
// that are open from the start.
class DailyPacksController : public framework::HubSingleton<DailyPacksController> {
 public:
  // --- Set in the scene ---
  bool _isUseGameUnlocking = true;               // off: no game waits for its day
  bool _isUsePacks = false;                      // packs instead of single games
  bool _singleAutoUnlock = true;                 // a game that is due is offered without a tap
  bool _isTimerWaitUnlocking = true;             // the next wait begins when the player unlocks, not when
                                                 // the last one was over
  bool _isUnlockForUpdatedUsers = true;          // who played before games had to be unlocked gets them all
  std::vector<std::string> _unlockedByDefault;   // gameIDs
  std::vector<std::string> _gamesToUnlockOrder;  // gameIDs
  std::vector<GamesPack> _gamePacks;             // in the order of claiming
  std::vector<GamePackTypeData> _colors;         // a look for each kind of pack
  Ref<Object> _dailyButtonPacks;                 // shown in pack mode
  Ref<Object> _dailyPanelGames;                  // shown otherwise
  Ref<GameUnlockedWindow> _gameUnlockedWindow;
  bool _isDebugTimings = false;                                   // a minute of waiting lasts a second
  int _secondsToGameOpen = 86400, _secondsToGameOpenDebug = 180;  // packs; games beyond the order
  int _secondsToAllowRewarded = 3600, _secondsToAllowRewardedDebug = 120;  // the last of a wait, which a
                                                                           // video can cut short

  Event<> onUnlockPack;  // a game or a pack has been unlocked

  // --- Which games are open ---
  bool IsGameUnlocked(const std::string& gameId) const;
  bool IsOpenFromStart(const std::string& gameId) const;
  const std::vector<std::string>& UnlockedByDefault() const { return _unlockedByDefault; }
  const std::vector<std::string>& gamesToUnlock() const { return _gamesToUnlockOrder; }
  const std::vector<GamesPack>& gamePacks() const { return _gamePacks; }
  int gamesUnlocked() const;  // how many of the order
  int packsUnlocked() const;
  bool singleAutoUnlock() const { return _singleAutoUnlock; }
  bool isUseGamesUnlocking() const { return _isUseGameUnlocking; }
  bool isDebugTimings() const { return _isDebugTimings; }

  // --- The timer ---
  double nextUnlockTime();  // UTC, as WallClock gives it; begins the first wait when there is none
  void SetNextUnlockTime(double utc);
  TimeSpan timeToNextUnlock();                       // negative when it is overdue
  TimeSpan TimeToUnlock(const std::string& gameId);  // when all before it are opened as soon as they can be
  bool isCanUnlockNewGame() { return timeToNextUnlock() <= TimeSpan(0); }
  int TimeForUnlockGame(
      const std::string& gameId) const;  // how long that game makes the player wait; seconds
  int TimeForUnlockGame() const;         // the next one
  int SECONDS_TO_OPEN_GAME() const { return _isDebugTimings ? _secondsToGameOpenDebug : _secondsToGameOpen; }
  int SECONDS_TO_ALLOW_REWARDED() const {
    return _isDebugTimings ? _secondsToAllowRewardedDebug : _secondsToAllowRewarded;
  }
  // "26:03:09"; nothing left is "00:00".
  static std::string FormatTimeSpan(TimeSpan span);
  std::string timeToNextPackString() { return FormatTimeSpan(timeToNextUnlock()); }

  // --- Unlocking; false when it is not due ---
  bool UnlockNewGame(bool isForce);  // forced: also before its time
  bool UnlockNewPack();

  // Offers the game in its window. While another one is offered there, it waits until the player is back in
  // the catalogue and has seen that one. `onUnlock` is called when the player accepts at once.
  void ShowUnlockedWindow(const std::string& gameId, std::function<void()> onUnlock = {});
  // Offers it so if it is the next one and its time is up.
  bool OfferIfDue(const std::string& gameId);
  bool isGameUnlockedWindowActive() const { return _gameUnlockedWindow && _gameUnlockedWindow->IsShown(); }

  // --- Looks of packs ---
  GamePackTypeData GetPackTypeData(GamesPackType type) const;
  Color GetColorOfPack(GamesPackType type) const;

  void OnStart() override;

 private:
  bool AreAllUnlocked() const {
    return _isUsePacks ? packsUnlocked() >= int(_gamePacks.size())
                       : gamesUnlocked() >= int(_gamesToUnlockOrder.size());
  }
  int LongestWait() const;  // for the next game, in seconds
  void RepairOverdueTime();
  void CheckIsUpdated();
  void PassMissingGames();
  void BeginNextWait(int seconds);
  void SetNotification(double unlockTime);
  Routine _GamesUnlockedQueue();

  std::deque<std::string> _gameUnlockedQueue;
  std::string _lastShowedGame;
  bool _isGamesUnlockedQueue = false;  // its routine runs
};

}  // namespace kivora
