// A banner and nothing else, for a program without the hub's ad units.
#pragma once

#include "framework/one_of_scene.h"
#include "hub_services/ads/ad_provider.h"

namespace kivora {

// The AdProvider on the same object brings the banner.
class AdNetworksSimple : public framework::OneOfScene<AdNetworksSimple> {
 public:
  std::string bannerId;
  bool isMediationDebugging = false;

  void Initialize(bool GDPRConsent) { Run(Start(GDPRConsent)); }
  bool IsInitialized() const { return isInitialized_; }
  void ShowBanner();

 private:
  Routine Start(bool isConsentGiven);
  void Complete();
  void Hear(const AdEvent& event);
  bool isInitialized_ = false;
};

}  // namespace kivora
