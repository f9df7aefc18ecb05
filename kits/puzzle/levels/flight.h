// What was earned flies to where it is counted.
#pragma once

#include "kits/puzzle/settings.h"

namespace puzzle {

// Stands on the counter.
//
//   counter->Fly(chest->Position(), 5, [] { CurrencyController::CreditBalance(2); });
class FlightTarget : public Component {
 public:
  Ref<Object> thing;      // the template of what flies: a ruby, a star
  float seconds = 0.6f;   // for each
  float apart = 0.07f;    // between their starts
  float sideways = 0.5f;  // world units: how far their way bends

  // `onArrival` runs once for each, also when the player leaves before it has landed.
  void Fly(Vec3 from, int count, const std::function<void()>& onArrival);
};

}  // namespace puzzle
