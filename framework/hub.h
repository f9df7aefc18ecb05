// What a running game and the hub around it say to each other. A game that runs alone (./play duel) finds
// nobody here: it raises events that nobody hears, and hears none.
#pragma once

#include <memory>
#include <string>

#include "engine/app.h"

namespace framework {
using namespace engine;

// What the framework itself needs of the hub's advertising.
class AdService {
 public:
  virtual ~AdService() = default;
  virtual void ShowInterstitial() = 0;        // if enough time has passed since the last
  virtual bool HasRewardedVideo() const = 0;  // its default unit stands, loaded or not
};

struct Hub {
  // --- The game raises ---
  Event<> onGameOver;
  Event<int> onUnlockCurrency;  // paid into the balance that unlocks games
  Event<> onBackPressed;        // the player wants to leave the game
  Event<const Ref<Object>&> onBackButtonShown;
  Event<const Ref<Shared>&> onCached;  // made at run time: ends when the player has returned

  // --- The hub and its services raise and set ---
  std::shared_ptr<AdService> ads;
  bool isDeveloper = false;  // keys and tools for developers work
  // The player goes back to the catalogue: save, let go of whatever outlives a scene, and unsubscribe. The
  // game's objects go about 1.5 s later.
  Event<> onReturnBegins;
  std::string gameId;              // of the running game
  std::string gamePackageName;     // under which it is counted, unless empty
  Ref<Package> gameResources;      // of the running game, when they have a package of their own
  bool isBackButtonKnown = false;  // the player has left games by it: it need not draw attention to itself
  Ref<Object> root;                // what stands below it outlives every return
};
inline const PerApp<Hub> hub;

struct KivoraEvents {
  static void OnGameOver() { hub->onGameOver(); }
  static void AddCurrencyToUnlockGames(int valueToAdd) { hub->onUnlockCurrency(valueToAdd); }
  static void Reset() { hub->onGameOver.Clear(); }
};

// For what a game makes at run time and no scene owns, such as pictures of the screen: when the player has
// returned to the hub it is destroyed, whoever still holds it.
struct CacheResourcesExt {
  static void Cache(const Ref<Shared>& thing) { hub->onCached(thing); }
};

// The package with the running game's templates, levels and texts.
inline Ref<Package> LoadedResources() { return hub->gameResources ? hub->gameResources : Stage().Home(); }

// Moments that are only noted in the log.
struct KivoraScoreChecker {
  static void OnPlayerDie() { Log("Player die"); }
  static void OnLevelComplete() { Log("Level complete"); }
};

}  // namespace framework
