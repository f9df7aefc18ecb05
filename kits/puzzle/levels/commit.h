// What must not get lost, and must not happen twice.
#pragma once

#include "kits/puzzle/settings.h"

namespace puzzle {

// Runs its action exactly once: at its moment, or when the player leaves first, be it to another scene, back
// to the hub, out of the program, or only to another one: the system may end a program that rests.
//
//   result_ = Commit::On(object, [moves] { RecordResult(moves); });
//   ...
//   result_->Now();      // the stars have landed
//
// The action must not need the object that it stands on: that one may be ending.
class Commit : public Component {
 public:
  static Ref<Commit> On(const Ref<Object>& object, std::function<void()> action);
  void Now();

  void OnDestroy() override { Now(); }
  void OnQuit() override { Now(); }
  void OnPause(bool paused) override {
    if (paused) Now();
  }

 private:
  std::function<void()> action_;
};

}  // namespace puzzle
