// For developers: balance out of nothing. Nothing in the shipped scenes carries these.
#pragma once

#include "hub/host/loader.h"

namespace kivora {

class KivoraDebugButton : public Component {
 public:
  void IncrementCurrency() { framework::KivoraEvents::AddCurrencyToUnlockGames(150); }
};

class DebugKivora : public Component {
 public:
  void OnStart() override {
    if (Loader::instance) Loader::instance->SetBalanceToUnlockGames(9998);
  }
};

}  // namespace kivora
