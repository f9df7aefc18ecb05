// What was earned flies to where it is counted.
#pragma once

#include "kits/puzzle/settings.h"

namespace puzzle {

// Stands on the counter, wherever that is. What flies there lies over dialogs.
//
//   counter->Fly(chest, 5, [] { CurrencyController::CreditBalance(2); });
class FlightTarget : public Component {
 public:
  Ref<Object> thing;     // the template of what flies: a ruby, a star
  float seconds = 0.6f;  // for each
  float apart = 0.07f;   // between their starts
  float sideways = 50;   // canvas units: how far their way bends

  // `onArrival` runs once for each, also when the player leaves before it has landed.
  void Fly(const Ref<Object>& from, int count, const std::function<void()>& onArrival);
  void OnDestroy() override;  // nothing flies on to a counter that is gone

 private:
  Ref<Canvas> sheet_;  // while something flies
};

}  // namespace puzzle
