// A network that does what a test tells it.
//
//   Play play("duel", "", {.beforeScene = ScriptedAds::Start});  // everything is loaded from the start
//   play.Get<ScriptedAds>()->shows.push_back({.isRewarded = false});
//   play.Tap("Watch");
#pragma once

#include <deque>
#include <set>
#include <string>
#include <vector>

#include "engine/app.h"
#include "hub_services/ads/ad_provider.h"

namespace kivora {

class AdNetworksManager;

class ScriptedAds : public AdProvider {
 public:
  // What becomes of a request, after so many real seconds.
  struct Load {
    bool succeeds = true;
    float seconds = 0;
    bool isAnswered = true;
  };
  struct Show {
    bool succeeds = true;
    bool isRewarded = true;  // of a rewarded video
    float seconds = 0;       // on the screen
  };
  // Used up one by one, each by the next full-screen ad; then these hold.
  std::deque<Load> loads;
  std::deque<Show> shows;
  Load usualLoad;
  Show usualShow;
  bool isReachable = true, isStarting = true;  // false: never reports its start
  std::vector<std::string> calls;              // all that was asked of it, such as "load rewarded"

  // Advertising for an app without the hub: one unit of each kind and an ad break, all scripted.
  static Ref<AdNetworksManager> Create();
  static void Start(App& app);  // the same, and waits until every ad is loaded
  int Count(const std::string& call) const;

  void SetUserConsent(bool isGiven) override;
  void Initialize() override;
  void ShowMediationDebugger() override { calls.push_back("debugger"); }
  bool IsReachable() const override { return isReachable; }
  void CreateBanner(const std::string& id, BannerPosition position) override;
  void SetBannerPlacement(const std::string&, const std::string&) override {}
  void SetBannerBackground(const std::string&, Color) override {}
  void ShowBanner(const std::string& id) override { calls.push_back("show " + id); }
  void HideBanner(const std::string& id) override { calls.push_back("hide " + id); }
  void DestroyBanner(const std::string& id) override { calls.push_back("destroy " + id); }
  void LoadAd(AdUnitType type, const std::string& id) override;
  void ShowAd(AdUnitType type, const std::string& id, const std::string& placement) override;

 private:
  Routine Answer(Load load, AdUnitType type, std::string id);
  Routine Play(Show show, AdUnitType type, std::string id);
  std::set<std::string> loading_;
};

}  // namespace kivora
