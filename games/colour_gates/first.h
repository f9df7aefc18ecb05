// Parts of a scene of which only one may stand, reached by their class:
//
//   class GameController : public First<GameController> { ... };
//   GameController::Instance->ChangeScore(1);
#pragma once

#include "games/colour_gates/framework.h"

namespace zorvane {

// The first to be created counts until it is gone; a further one destroys its object.
template <class Part, class Base = Component>
class First : public Base {
  struct Access {
    operator Ref<Part>() const { return *first_; }
    Ref<Part> operator->() const { return *first_; }
    explicit operator bool() const { return bool(*first_); }
  };

 public:
  static constexpr Access Instance{};

  void OnCreate() final {
    if (*first_) return this->object->Destroy();
    first_ = Ref<Part>(static_cast<Part*>(this));
    OnFirst();
  }

 protected:
  virtual void OnFirst() {}  // in place of OnCreate

 private:
  static inline const PerApp<Ref<Part>> first_;
};

}  // namespace zorvane
