// The shared classes as this game knows them: all of the framework, and its own settings.
#pragma once

#include "engine/engine.h"
#include "framework/coroutines.h"
#include "framework/one_of_scene.h"
#include "framework/player_prefs.h"
#include "framework/pool.h"
#include "framework/singleton_kinds.h"

namespace duvovorarevuvuvi {
using namespace framework;
using PlayerPrefsManager = PlayerPrefsOf<"duvovorarevuvuvi">;

inline constexpr SingletonRules kSingletons{
    .copiesLoaded = false, .deactivatesDuplicates = false, .logsEnd = true};
template <class T>
using SingletonMono = framework::SingletonMono<T, kSingletons>;

// A manager that every scene brings, so that any of them can be the first: the one of the first scene stays,
// and answers what later scenes call.
template <class T>
class Lasting : public OneOfScene<T> {
 public:
  Ref<Component> WhoAnswers() final { return this->instance ? Ref<Component>(Ref<T>(this->instance)) : this; }

 protected:
  void OnRegistered() final {
    this->object->Root()->KeepAcrossScenes();
    OnFirst();
  }
  virtual void OnFirst() {}
};

using PoolManager = PoolManagerOf<true>;  // they outlive the change of scenes
}  // namespace duvovorarevuvuvi
