// An advertising network, as the ad units see it. The scene picks one: the provider that stands on the object
// of the AdNetworksManager brings all ads.
#pragma once

#include <string>

#include "engine/core/event.h"
#include "engine/scene/component.h"

namespace kivora {
using namespace engine;

enum class AdUnitType { kNone, kBanner, kInterstitial, kRewardedVideo };
enum class BannerPosition { kTop, kBottom };

struct AdEvent {
  enum What {
    kLoaded,
    kLoadFailed,
    kDisplayed,
    kDisplayFailed,
    kRewardReceived,  // before the video is hidden
    kHidden,
    kClicked,
    kExpanded,
    kCollapsed
  } what;
  AdUnitType type;
  std::string adUnitId;
  int errorCode = 0;
};

// What it promises: each load ends in kLoaded or kLoadFailed, several for one slot may end together; a
// full-screen ad ends in kHidden or kDisplayFailed. Events come on the main thread.
class AdProvider : public Component {
 public:
  Event<const std::string&>
      onInitialized;  // once per call; with the state of its consent dialog, for the log
  Event<const AdEvent&> onEvent;

  virtual void SetUserConsent(bool isGiven) = 0;  // for the ads that are loaded from now on
  virtual void Initialize() = 0;
  virtual void ShowMediationDebugger() {}
  virtual bool IsReachable() const;  // whether it can bring ads now; as a rule, whether there is a network

  // A banner may be shown and hidden before it is there, and then comes as it was last asked for.
  virtual void CreateBanner(const std::string& id, BannerPosition position) = 0;  // and loads it
  virtual void SetBannerPlacement(const std::string& id, const std::string& placement) = 0;
  virtual void SetBannerBackground(const std::string& id, Color color) = 0;
  virtual void ShowBanner(const std::string& id) = 0;
  virtual void HideBanner(const std::string& id) = 0;
  virtual void DestroyBanner(const std::string& id) = 0;

  // Interstitials and rewarded videos.
  virtual void LoadAd(AdUnitType type, const std::string& id) = 0;
  virtual void ShowAd(AdUnitType type, const std::string& id, const std::string& placement) = 0;
};

}  // namespace kivora
