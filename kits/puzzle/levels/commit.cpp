#include "kits/puzzle/levels/commit.h"

#include "framework/hub.h"

namespace puzzle {

Ref<Commit> Commit::On(const Ref<Object>& object, std::function<void()> action) {
  Ref<Commit> commit = object->Add<Commit>();
  commit->action_ = std::move(action);
  framework::hub->onReturnBegins.Add(commit, &Commit::Now);
  return commit;
}

void Commit::Now() {
  if (std::function<void()> action = std::exchange(action_, nullptr)) action();
}

REGISTER(Commit);

}  // namespace puzzle
