// Which ad units there are: of each kind a default one, and others that are asked for by name.
#pragma once

#include <vector>

#include "hub_services/ads/mediation_units.h"

namespace kivora {

template <class Unit>
struct AdUnits {
  Ref<Unit> adUnit;  // the default; must have an identifier
  std::vector<Ref<Unit>> adUnitsCustom;

  // The default one for an empty or unknown name.
  Ref<Unit> GetAdUnit(const std::string& name) const {
    for (const Ref<Unit>& unit : adUnitsCustom) {
      if (!name.empty() && unit->name == name) return unit;
    }
    return adUnit;
  }
  std::vector<Ref<Unit>> All() const {
    std::vector<Ref<Unit>> all;
    if (adUnit) all.push_back(adUnit);
    all.insert(all.end(), adUnitsCustom.begin(), adUnitsCustom.end());
    return all;
  }
  bool IsShowing() const {
    for (const Ref<Unit>& unit : All()) {
      if (unit->IsShowing()) return true;
    }
    return false;
  }

  // Of all its units together; in this run, or since the installation.
  int countersShow() const {
    return Sum([](const Unit& unit) { return unit.counterShow; });
  }
  int countersShowTotal() const {
    return Sum([](const Unit& unit) { return unit.CounterShowTotal(); });
  }
  int countersClick() const {
    return Sum([](const Unit& unit) { return unit.counterClick; });
  }
  int countersClickTotal() const {
    return Sum([](const Unit& unit) { return unit.CounterClickTotal(); });
  }
  int countersReward() const {
    return Sum([](const Unit& unit) { return unit.counterReward; });
  }
  void CountersReset(bool isTotal) {
    for (const Ref<Unit>& unit : All()) unit->CountersReset(isTotal);
  }

 private:
  template <class Count>
  int Sum(Count count) const {
    int sum = 0;
    for (const Ref<Unit>& unit : All()) sum += count(*unit);
    return sum;
  }
};

struct AdsSettings {
  AdUnits<MediationBannerUnit> bannerUnits;
  AdUnits<MediationInterstitialAdUnit> interstitialUnits;
  AdUnits<MediationRewardedAdUnit> rewardedVideoUnits;

  std::vector<Ref<AdUnit>> All() const;
};

}  // namespace kivora
