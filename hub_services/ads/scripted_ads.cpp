#include "hub_services/ads/scripted_ads.h"

#include <algorithm>

#include "hub_services/ads/ad_networks_manager.h"

namespace kivora {

namespace {

template <class Step>
Step Next(std::deque<Step>& script, const Step& usual) {
  if (script.empty()) return usual;
  Step next = script.front();
  script.pop_front();
  return next;
}

template <class Unit>
Ref<Unit> AddUnit(const Ref<Object>& ads, const std::string& name) {
  Ref<Unit> unit = Object::Create(name, ads)->Add<Unit>();
  unit->name = unit->identifier = name;
  return unit;
}

}  // namespace

Ref<AdNetworksManager> ScriptedAds::Create() {
  Ref<Object> ads = Object::Create("Ads");
  ads->SetActive(false);
  ads->KeepAcrossScenes();
  ads->Add<ScriptedAds>();
  Ref<AdNetworksManager> manager = ads->Add<AdNetworksManager>();
  manager->isLog = manager->isShowBannerOverlay = false;
  manager->settingsDefault = {{AddUnit<MediationBannerUnit>(ads, "banner"), {}},
                              {AddUnit<MediationInterstitialAdUnit>(ads, "interstitial"), {}},
                              {AddUnit<MediationRewardedAdUnit>(ads, "rewarded"), {}}};
  Ref<LoadingScreenPopup> popup = Object::Create("AdBreak", ads)->Add<LoadingScreenPopup>();
  popup->panel = Object::Create("Panel", popup->object);
  popup->panel->SetActive(false);
  ads->SetActive(true);
  return manager;
}

void ScriptedAds::Start(App& app) {
  Ref<AdNetworksManager> manager = Create();
  constexpr int kMostFrames = 120;
  for (int i = 0; i < kMostFrames && !manager->IsInterstitialLoaded(); ++i) app.RunFrame();
}

int ScriptedAds::Count(const std::string& call) const {
  return int(std::count(calls.begin(), calls.end(), call));
}

void ScriptedAds::SetUserConsent(bool isGiven) { calls.push_back(isGiven ? "consent" : "no consent"); }

void ScriptedAds::Initialize() {
  calls.push_back("start");
  if (isStarting) After(0, [this] { onInitialized("Unknown"); });
}

void ScriptedAds::CreateBanner(const std::string& id, BannerPosition) {
  calls.push_back("create " + id);
  Run(Answer({}, AdUnitType::kBanner, id));
}

void ScriptedAds::LoadAd(AdUnitType type, const std::string& id) {
  calls.push_back("load " + id);
  if (loading_.insert(id).second) Run(Answer(Next(loads, usualLoad), type, id));
}
Routine ScriptedAds::Answer(Load load, AdUnitType type, std::string id) {
  co_await RealSeconds(load.seconds);
  if (!load.isAnswered) co_return;
  loading_.erase(id);
  onEvent({load.succeeds ? AdEvent::kLoaded : AdEvent::kLoadFailed, type, id});
}

void ScriptedAds::ShowAd(AdUnitType type, const std::string& id, const std::string&) {
  calls.push_back("show " + id);
  Run(Play(Next(shows, usualShow), type, id));
}
Routine ScriptedAds::Play(Show show, AdUnitType type, std::string id) {
  co_await NextFrame();
  if (!show.succeeds) {
    onEvent({AdEvent::kDisplayFailed, type, id, -1});
    co_return;
  }
  onEvent({AdEvent::kDisplayed, type, id});
  co_await RealSeconds(show.seconds);
  if (type == AdUnitType::kRewardedVideo && show.isRewarded) onEvent({AdEvent::kRewardReceived, type, id});
  onEvent({AdEvent::kHidden, type, id});
}

REGISTER(ScriptedAds);

}  // namespace kivora
