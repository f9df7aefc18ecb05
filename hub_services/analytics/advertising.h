// Who advertises with Kivora may want to know: the name of this device among advertisers, and where a player
// came from.
#pragma once

#include <functional>
#include <string>

#include "engine/scene/component.h"

namespace kivora {

// Asks for the device's advertising identifier when somebody first needs it, and once only.
class GAIDGetter {
 public:
  static std::string gaid();  // empty until it is known
  static bool isGaidSet();
  // Runs when the identifier is known: now, or later in the order of the calls.
  static void ExecuteOnGaid(std::function<void()> task);
  static void ExecuteOnGaid(std::function<void(const std::string& gaid)> task);

 private:
  static void Check();
};

// Reports each start and each return from the background.
class TenjinController : public engine::Component {
 public:
  std::string apiKey;

  void TenjinConnect();
  void OnStart() override { TenjinConnect(); }
  void OnPause(bool paused) override {
    if (!paused) TenjinConnect();
  }
};

}  // namespace kivora
