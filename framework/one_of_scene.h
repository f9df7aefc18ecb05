// The one component of its class that a scene of the hub brings. It is never made on demand; a later one ends
// with its object. What reads as none has not been created yet.
//
//   if (ExperimentsController::instance) ...
//   ExperimentsController::instance->notificatioHours.Get()
#pragma once

#include "engine/app.h"

namespace framework {
using namespace engine;

template <class T>
class OneOfScene : public Component {
  struct Access {
    Ref<T> operator->() const { return *registered_; }
    T& operator*() const { return **registered_; }
    operator Ref<T>() const { return *registered_; }
    explicit operator bool() const { return bool(*registered_); }
  };

 public:
  static constexpr Access instance{};

  void OnCreate() final {
    if (*registered_) {
      object->SetActive(false);  // so that it never starts
      object->Destroy();
      return;
    }
    registered_ = Ref<T>(static_cast<T*>(this));
    OnRegistered();
  }

 protected:
  virtual void OnRegistered() {}

 private:
  static inline const PerApp<Ref<T>> registered_;
};

}  // namespace framework
