// Other ways to have one object of a class. A game's framework.h says which of them it calls Singleton.
#pragma once

#include "framework/singleton_mono.h"

namespace framework {
using namespace engine;

// A plain object, made at its first use: class Prices : public Singleton<Prices> {...}; Prices::instance->...
template <class T>
class Singleton {
  struct Access {
    std::shared_ptr<T> operator->() const {
      if (!*theOne_) Initialize();
      return *theOne_;
    }
  };

 public:
  static constexpr Access instance{};
  static void Initialize() { theOne_ = std::make_shared<T>(); }

  virtual ~Singleton() = default;
  virtual void Dispose() { theOne_ = nullptr; }  // the next use makes a new one
  virtual std::string GetName() const {
    std::string name = detail::ReadableName(typeid(*this));
    return name.substr(name.rfind('.') + 1);
  }

 private:
  static inline const PerApp<std::shared_ptr<T>> theOne_;
};

// A plain object that lasts for one visit to the game: it goes when the player returns to the hub, and the
// next visit begins with a new one.
template <class T>
class VisitSingleton {
 public:
  static std::shared_ptr<T> Instance() {
    if (*theOne_) return *theOne_;
    auto made = std::make_shared<T>();
    made->Init();
    hub->onReturnBegins.Add(&Dispose);
    return *theOne_ = made;
  }
  static void Dispose() {
    hub->onReturnBegins.Remove(&Dispose);
    theOne_ = nullptr;
  }

  virtual ~VisitSingleton() = default;
  virtual void Init() {}  // before anybody else can reach it

 private:
  static inline const PerApp<std::shared_ptr<T>> theOne_;
};

// A component that always makes an object of its own and never looks for one in the scene.
template <class T>
class OwnObjectSingleton : public Component {
 public:
  static Ref<T> Instance() {
    if (!*theOne_) {
      Ref<Object> home = Object::Create(std::string(detail::TypeOf<T>().SimpleName()));
      home->KeepAcrossScenes();
      theOne_ = home->Add<T>();
    }
    return *theOne_;
  }

 private:
  static inline const PerApp<Ref<T>> theOne_;
};

// A component that only a scene brings: it is looked for when it is first asked for, and never made. Later
// ones leave their objects.
template <class T>
class SceneSingleton : public Component {
 public:
  static Ref<T> Instance() {
    if (!*theOne_) theOne_ = Stage().Find<T>();
    if (!*theOne_) LogError(detail::TypeOf<T>().SimpleName(), " is nothing");
    return *theOne_;
  }
  void OnCreate() override { CheckInstance(); }

 protected:
  bool CheckInstance() {  // whether it is the one that stays
    if (!*theOne_) theOne_ = object->Get<T>();
    if (theOne_->Memory() == this) return true;
    Destroy();
    return false;
  }

 private:
  static inline const PerApp<Ref<T>> theOne_;
};

// One component or several of a class, of which one is the current. Their objects are named after the class,
// with a number when there are several.
template <class T>
class Multiton : public Component {
 public:
  static inline const PerApp<bool> IsMultiton{false};
  static inline const PerApp<int> CurrentActive{0};

  static Ref<T> mInstance() { return mInstanceList().at(size_t(*CurrentActive)); }
  static void AddInstance(const Ref<T>& instance) { list_->push_back(instance); }
  static const std::vector<Ref<T>>& mInstanceList() {
    std::erase_if(*list_, [](const Ref<T>& one) { return !one; });
    if (list_->empty()) Gather();
    return *list_;
  }

 private:
  static void Gather() {
    std::string name(detail::TypeOf<T>().SimpleName());
    list_ = Stage().FindAll<T>();
    IsMultiton = list_->size() > 1;
    CurrentActive = 0;
    for (size_t i = 0; i < list_->size(); ++i) {
      (*list_)[i]->object->SetName(*IsMultiton ? Join(name, "_", i) : name);
    }
    if (!list_->empty()) return;
    Ref<Object> home = Object::Create(name);
    home->KeepAcrossScenes();
    list_->push_back(home->Add<T>());
  }
  static inline const PerApp<std::vector<Ref<T>>> list_;
};

// Ends all the managers that it knows when it ends itself.
class DisposeHelper : public Component {
 public:
  static inline const PerApp<Ref<DisposeHelper>> instance;
  static inline const PerApp<Event<>> OnDispose;

  void Init() {
    instance = this;
    object->KeepAcrossScenes();
  }
  void OnDestroy() override {
    (*OnDispose)();
    instance = nullptr;
  }
};

// A manager that a scene holds. It ends with its scene, or, when persistent, with the DisposeHelper.
class DisposedManager : public Component {
 public:
  bool isPersistent = false;  // set in the scene
};
template <class T>
class DisposedSingleton : public DisposedManager {
 public:
  static Ref<T> InstanceAwake() {
    if (!*theOne_) theOne_ = Stage().Find<T>();
    return *theOne_;
  }

  void OnCreate() override {
    if (!*theOne_) theOne_ = object->Get<T>();
    if (theOne_->Memory() != this) return object->Destroy();
    if (isPersistent) object->KeepAcrossScenes();
    if (!*DisposeHelper::instance) Object::Create("[X] DisposeHelper")->Add<DisposeHelper>()->Init();
    DisposeHelper::OnDispose->Add(this, &DisposedSingleton::Dispose);
  }
  void OnDestroy() override {
    if (!isPersistent) Dispose();
  }
  void Dispose() {
    Log("DISPOSE ", object->Name());
    object->Destroy();
    if (theOne_->Memory() == this) theOne_ = nullptr;
    DisposeHelper::OnDispose->Remove(this, &DisposedSingleton::Dispose);
  }

 private:
  static inline const PerApp<Ref<T>> theOne_;
};

}  // namespace framework
