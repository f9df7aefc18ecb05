// How a game ends without a trace: everything that is not the hub's goes, and what it changed is put back.
#pragma once

#include <vector>

#include "engine/physics/physics.h"
#include "framework/singleton_mono.h"

namespace kivora {
using namespace engine;

// Marks the root of all that belongs to the hub. Nothing else outlives a return. A second one ends with its
// object.
class KivoraPersistentObjectsContainer : public Component {
 public:
  static constexpr const char* kName = "kivora_persistent_objects";
  bool hasServices = true;  // set in the scene: advertising, reports and the like start with it
  static inline const PerApp<Ref<KivoraPersistentObjectsContainer>> instance;
  void OnCreate() override;
};

// Tears the running game down, over a few frames.
class KivoraReloader {
 public:
  static void Reload();
  static bool isReloading() { return *isReloading_; }

 private:
  static Routine Reloading();
  static inline const PerApp<bool> isReloading_{false};
};

// What games may change of the program as a whole.
class SettingsSaver {
 public:
  void Save();
  void Restore();

 private:
  static constexpr int layerMax = 7;  // higher layers keep what the game made of them
  Physics::Settings physics_;
  int framesPerSecond_ = 60;
};

// Destroys, after each return, what games have made at run time. They hand it over with
// framework::CacheResourcesExt::Cache.
class CacheResourcesManager : public framework::HubSingleton<CacheResourcesManager> {
 public:
  void AddToCache(const Ref<Shared>& thing) { cached_.push_back(thing); }
  void ClearCache();

 private:
  std::vector<Ref<Shared>> cached_;
};

}  // namespace kivora
