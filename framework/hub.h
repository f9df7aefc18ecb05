// What a running game and the hub around it say to each other. A game that runs alone (./play duel) finds
// nobody here: it raises events that nobody hears, and hears none.
#pragma once

#include <memory>
#include <string>

#include "engine/core/event.h"
#include "engine/scene/object.h"
#include "engine/scene/per_app.h"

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

  // --- The hub and its services raise and set ---
  std::shared_ptr<AdService> ads;
  bool isDeveloper = false;  // keys and tools for developers work
  // The player goes back to the catalogue: save, let go of whatever outlives a scene, and unsubscribe. The
  // game's objects go about 1.5 s later.
  Event<> onReturnBegins;
  std::string gameId;           // of the running game
  std::string gamePackageName;  // under which it is counted, unless empty
  Ref<Object> root;             // what stands below it outlives every return
};
inline const PerApp<Hub> hub;

struct KivoraEvents {
  static void OnGameOver() { hub->onGameOver(); }
  static void AddCurrencyToUnlockGames(int valueToAdd) { hub->onUnlockCurrency(valueToAdd); }
};

}  // namespace framework
