// The shared classes as this game knows them: all of the framework, and its own settings.
#pragma once

#include "engine/engine.h"
#include "framework/coroutines.h"
#include "framework/player_prefs.h"
#include "framework/pool.h"
#include "framework/singleton_kinds.h"

namespace duvovorarevuvuvi {
using namespace framework;

inline constexpr SingletonRules kSingletons{
    .copiesLoaded = false, .deactivatesDuplicates = false, .logsEnd = true};
template <class T>
using SingletonMono = framework::SingletonMono<T, kSingletons>;

// A manager that every scene brings, so that any of them can be the first: the one of the first scene stays,
// and those of later scenes end with their object. It is never made on demand.
template <class T>
class Lasting : public Component {
  struct Access {
    Ref<T> operator->() const { return *theOne_; }
    T& operator*() const { return **theOne_; }
    operator Ref<T>() const { return *theOne_; }
    explicit operator bool() const { return bool(*theOne_); }
  };

 public:
  static constexpr Access instance{};
  void OnCreate() final {
    if (*theOne_) return object->Destroy();
    theOne_ = Ref<T>(static_cast<T*>(this));
    object->Root()->KeepAcrossScenes();
    OnFirst();
  }

 protected:
  virtual void OnFirst() {}

 private:
  static inline const PerApp<Ref<T>> theOne_;
};

using PoolManager = PoolManagerOf<true>;  // they outlive the change of scenes
}  // namespace duvovorarevuvuvi
