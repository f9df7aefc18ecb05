// Ends the program when it is left in the background.
#pragma once

#include <atomic>
#include <functional>
#include <memory>

#include "engine/scene/component.h"
#include "engine/scene/per_app.h"

namespace kivora {
using namespace engine;

// After some launches in one run, a program that stays minimised ends itself: the next start is a fresh one.
// The pause has saved everything by then. Whether it does so is an experiment; never while a full-screen ad
// shows.
class AppReloader : public Component {
 public:
  int _launchesToKill = 5, _secondsToKill = 60;
  // Called on another thread, while the app stands still.
  static inline const PerApp<std::function<void()>> endProcess{[] { std::_Exit(0); }};

  void OnPause(bool paused) override;
  void OnDestroy() override { *isKill_ = false; }

 private:
  bool IsEndWanted() const;
  std::shared_ptr<std::atomic<bool>> isKill_ = std::make_shared<std::atomic<bool>>(false);
};

}  // namespace kivora
