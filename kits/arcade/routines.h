// Routines side by side, and a vector on its way.
#pragma once

#include "kits/arcade/framework.h"

namespace arcade {

// Runs a group of routines on a component and tells when all of them have ended.
class CoroutineExecutor {
 public:
  explicit CoroutineExecutor(Ref<Component> caller) : caller_(std::move(caller)) {}
  void ExecuteCoroutines(std::vector<Routine> routines);  // in place of an earlier group
  bool AllCoroutinesFinishedExecution() const;
  // Inside the call when the group has ended already.
  Ref<Task> WaitForAllCoroutines(std::function<void()> onCompletion);

 private:
  Ref<Component> caller_;
  std::vector<Ref<Task>> group_;
};

struct PendryTweener {
  // Hands over a value a frame, the first one a frame on the way, the last one exactly `endVector`.
  static Routine LerpVector(float time, Vec3 startVector, Vec3 endVector,
                            std::function<void(Vec3)> onVectorChanged);
};

}  // namespace arcade
