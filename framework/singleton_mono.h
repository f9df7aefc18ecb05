// Managers that are reached by their class instead of a reference in the scene:
//
//   class AudioController : public SingletonMono<AudioController> { ... };
//   AudioController::instance->PlaySound("tap");
//   if (AudioController::instance) ...
#pragma once

#include "engine/app.h"
#include "framework/hub.h"

namespace framework {
using namespace engine;

// How the singletons of a game differ from the usual ones.
struct SingletonRules {
  bool copiesLoaded = true;           // an inactive one, or a template, is copied before a new one is made
  bool keepsCopies = true;            // and such a copy outlives its scene even while it is switched off
  bool deactivatesDuplicates = true;  // they end with the frame either way
  bool logsEnd = false;               // and forgets the instance even when only a duplicate ends
  bool belongsToHub = false;          // one that is made on demand stands below the hub's root
};

// What SingletonMono keeps, and says, of its class. Searching for the instance is compiled once for all
// classes.
struct SingletonState {
  static constexpr uint64_t kNever = ~uint64_t(0);
  Ref<Component> instance;
  uint64_t destroyedIn = kNever;  // frame
};
struct SingletonKind {
  Scenes::Kind isOfKind;
  const Type& (*type)();
  SingletonRules rules;
};
Ref<Component> InstanceOf(SingletonState& state, const SingletonKind& kind);

// A component with one instance. The first to be created registers itself and outlives its scene; later ones
// destroy their object. Reading `instance` finds one in the scene or makes it on a new object named after the
// class; in the frame in which one was destroyed it reads as none, so that nothing comes back to life during
// a tear-down.
//
// A class that overrides OnCreate calls SingletonMono::OnCreate first; AwakeSingleton needs no such care.
// `Base` is what it is besides, when several games have a manager of that kind.
template <class T, SingletonRules rules = SingletonRules{}, class Base = Component>
class SingletonMono : public Base {
  struct Access {
    Ref<T> operator->() const { return Instance(); }
    T& operator*() const { return *Instance(); }
    operator Ref<T>() const { return Instance(); }
    explicit operator bool() const { return bool(Instance()); }
  };

 public:
  using Base::Base;
  static constexpr Access instance{};

  void OnCreate() override {
    const Ref<Object>& home = this->object;
    if (!state_->instance) {
      state_ = {home->template Get<T>(), SingletonState::kNever};
      home->KeepAcrossScenes();
    } else if (state_->instance.Memory() != this) {
      if (rules.deactivatesDuplicates) home->SetActive(false);
      home->Destroy();
      return;
    }
    AwakeSingleton();
  }
  void OnDestroy() override {
    if (rules.logsEnd) Log("Singleton destroy");
    if (rules.logsEnd || state_->instance.Memory() == this) state_->instance = nullptr;
    state_->destroyedIn = Time().frame;
  }

 protected:
  virtual void AwakeSingleton() {}  // of the one that is registered; never of a duplicate

 private:
  static inline const PerApp<SingletonState> state_;

  static Ref<T> Instance() {
    static constexpr SingletonKind kKind{engine::detail::IsA<T>, engine::detail::TypeOf<T>, rules};
    return static_cast<T*>(InstanceOf(*state_, kKind).Get());
  }
};

// For the hub and its services.
template <class T>
using HubSingleton = SingletonMono<T, SingletonRules{.belongsToHub = true}>;

}  // namespace framework
