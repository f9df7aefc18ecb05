// The one component of its class that a scene brings. It is never made on demand; a later one ends with its
// object. What reads as none has not been created yet.
//
//   class Board : public OneOfScene<Board> { ... };
//   if (Board::instance) Board::instance->Clear();
#pragma once

#include "engine/app.h"

namespace framework {
using namespace engine;

// `Base` is what it is besides.
template <class T, class Base = Component>
class OneOfScene : public Base {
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
      this->object->SetActive(false);  // so that it never starts
      this->object->Destroy();
      return;
    }
    registered_ = Ref<T>(static_cast<T*>(this));
    Base::OnCreate();
    OnRegistered();
  }

 protected:
  virtual void OnRegistered() {}

 private:
  static inline const PerApp<Ref<T>> registered_;
};

}  // namespace framework
