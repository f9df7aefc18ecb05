#include "hub_services/ads/ad_networks_manager.h"

#include "framework/hub.h"
#include "hub_services/ads/ads.h"
#include "hub_services/ads/banner_overlay.h"
#include "hub_services/ads/report_words.h"
#include "hub_services/analytics/advertising.h"

namespace kivora {

namespace {
const char* YesNo(bool value) { return value ? "True" : "False"; }

// What the shared classes of games ask for.
class AdsForGames : public framework::AdService {
  void ShowInterstitial() override { ads::ShowInterstitial(); }
  bool HasRewardedVideo() const override {
    return AdNetworksManager::instance && AdNetworksManager::instance->GetRewardedVideo();
  }
};
}  // namespace

std::vector<Ref<AdUnit>> AdsSettings::All() const {
  std::vector<Ref<AdUnit>> all;
  for (const auto& unit : bannerUnits.All()) all.push_back(unit);
  for (const auto& unit : interstitialUnits.All()) all.push_back(unit);
  for (const auto& unit : rewardedVideoUnits.All()) all.push_back(unit);
  return all;
}

// --- Starting ---

void AdNetworksManager::OnRegistered() {
  *isLogging_ = isLog;
  Log("Awake Adnetworks");
  helper = Add<AdNetworksHelper>();
  framework::hub->ads = std::make_shared<AdsForGames>();
  if (autoInitialize) Initialize(true);
  if (isShowBannerOverlay && isShowBannerOverlayAlways) SwitchOverlay(true);
}

void AdNetworksManager::OnStart() { Placements::RetrievePlacements(); }

void AdNetworksManager::Start(const AdsSettings& settings, bool GDPRConsent) {
  Log("INIT");
  Ref<AdUnit> banner = settings.bannerUnits.adUnit;
  Log("INIT   ", banner ? banner->identifier : "", "  ", YesNo(GDPRConsent));
  Reset();
  settings_ = settings;
  isConsentGiven_ = GDPRConsent;
  if (starting_) starting_->Stop();
  if (Provider()) starting_ = Run(StartProvider());
}

Routine AdNetworksManager::StartProvider() {
  co_await NextFrame();
  Log("INIT set consent");
  Provider()->SetUserConsent(isConsentGiven_);
  co_await NextFrame();
  co_await NextFrame();
  Log("INIT 1");
  Provider()->onInitialized.Remove(this, &AdNetworksManager::HearInitialized);
  Provider()->onInitialized.Add(this, &AdNetworksManager::HearInitialized);
  Log("INIT 2");
  Provider()->Initialize();
}

void AdNetworksManager::HearInitialized(const std::string& consentDialogState) {
  Log("Consent dialog: ", consentDialogState);
  helper->ActionDelayed([self = Ref(this)] { self->CompleteStart(); }, 0.1);
}

void AdNetworksManager::CompleteStart() {
  const bool isFirstStart = !std::exchange(isInitialized_, true);
  if (isFirstStart) initTime_ = Time().now;
  if (isMediationDebugging) Provider()->ShowMediationDebugger();
  Log("AdUnits Inited!");
  for (const Ref<AdUnit>& unit : settings_.All()) unit->Initialize(this);
  if (isBannerShown_ && !isFirstStart) ShowBanner("", "", true);  // before the first one, whoever asks waits
}

void AdNetworksManager::Reset() {
  if (settings_.All().empty()) return;
  Log("Reset");
  const bool isBannerWanted = isBannerShown_;
  HideBanner();
  isBannerShown_ = isBannerWanted;
  const AdsSettings ended = std::exchange(settings_, {});  // whoever asks again when answered gets no ad
  if (Ref<LoadingScreenPopup> popup = LoadingScreenPopup::Instance()) popup->Hide();
  for (const Ref<AdUnit>& unit : ended.All()) unit->Dispose();
}

// --- Requests ---

void AdNetworksManager::ShowBanner(const std::string& unitName, const std::string& placement, bool isForced) {
  Log("Show Banner (s) ", unitName, " ", placement, " ", Time().now);
  isBannerShown_ = true;
  if (isInitialized_) {
    if (Ref<BannerAdUnit> unit = GetBanner(unitName)) unit->Show(isForced);
    return;
  }
  Run([=, this]() -> Routine {
    Log("Waiting for init");
    co_await Until([this] { return isInitialized_; });
    Log("Show Banner after waitInit ");
    if (isBannerShown_) ShowBanner(unitName, placement, true);  // its ad only begins to load now
  });
}

void AdNetworksManager::HideBanner() {
  Log("Hide Banner ? ", YesNo(isInitialized_));
  isBannerShown_ = false;
  if (!isInitialized_) return;
  for (const auto& unit : settings_.bannerUnits.All()) unit->Hide();
  if (isShowBannerOverlay && !isShowBannerOverlayAlways) SwitchOverlay(false);
}

void AdNetworksManager::ShowInterstitial(std::function<void()> onAdClosed, const std::string& identifier,
                                         bool isForced) {
  Log("Show Interstitial ...");
  if (!isInitialized_) return Log("Not initialized!");
  if (IsShowingRewardedVideo()) return Log("Not showing interstitial! (Rewarded is showing now!)");
  const Ref<LoadingScreenPopup> popup = LoadingScreenPopup::Instance();
  if (popup && popup->IsWaiting()) return Log("Not showing interstitial! (Another ad is on its way!)");
  Ref<InterstitialAdUnit> unit = GetInterstitial(identifier);
  if (!unit) return;
  PreparePopup(*unit);
  unit->Show(std::move(onAdClosed), isForced, false);
}

void AdNetworksManager::ShowRewardedVideo(std::function<void(bool)> onRewardVideoWatched,
                                          const std::string& identifier, bool isForced, const std::string&,
                                          std::function<void()> onShowingError) {
  Log("Show RewardedVideo...");
  Ref<RewardedAdUnit> unit = GetRewardedVideo(identifier);
  if (!unit) {
    if (onRewardVideoWatched) onRewardVideoWatched(false);
    return;
  }
  PreparePopup(*unit);
  unit->SetOnErrorCallback(std::move(onShowingError));
  unit->Show(std::move(onRewardVideoWatched), isForced);
}

void AdNetworksManager::PreparePopup(const AdUnitDelayed& unit) const {
  Ref<LoadingScreenPopup> popup = LoadingScreenPopup::Instance();
  if (!popup) return;
  popup->isAdsBreak = unit.isShowAdsBreakPopup;
  popup->SetTimings(unit.isAdsBreakCustomTimings ? std::optional(unit.adsBreakTimings) : std::nullopt);
}

// --- Questions ---

Ref<BannerAdUnit> AdNetworksManager::GetBanner(const std::string& name) const {
  return isInitialized_ ? settings_.bannerUnits.GetAdUnit(name) : nullptr;
}
Ref<InterstitialAdUnit> AdNetworksManager::GetInterstitial(const std::string& name) const {
  return isInitialized_ ? settings_.interstitialUnits.GetAdUnit(name) : nullptr;
}
Ref<RewardedAdUnit> AdNetworksManager::GetRewardedVideo(const std::string& name) const {
  return isInitialized_ ? settings_.rewardedVideoUnits.GetAdUnit(name) : nullptr;
}

bool AdNetworksManager::RewardedVideoLoaded(const std::string& name) const {
  Ref<RewardedAdUnit> unit = GetRewardedVideo(name);
  return unit && unit->IsLoaded();
}
bool AdNetworksManager::IsInterstitialLoaded(const std::string& identifier) const {
  Ref<InterstitialAdUnit> unit = GetInterstitial(identifier);
  return unit && unit->GetLoadStatus() == AdUnit::LoadStatus::kLoaded;
}
bool AdNetworksManager::IsShowingInterstitial() const {
  return isInitialized_ && settings_.interstitialUnits.IsShowing();
}
bool AdNetworksManager::IsBannerShowing() const {
  return isInitialized_ && settings_.bannerUnits.IsShowing();
}

std::string AdNetworksManager::advertisingId() { return GAIDGetter::gaid(); }

void AdNetworksManager::SetBlockLoading(bool isBlocked) {
  isBlockLoading_ = isBlocked;
  for (const Ref<AdUnit>& unit : settings_.All()) unit->isNotReadyDebug = isBlocked;
}

// --- For the units ---

void AdNetworksManager::TriggerPauseForAds() {
  Log("Trigger paause for ads");
  if (!onPauseForAds.HasHandlers()) return;
  Log("Triggered paause for ads OK");
  onPauseForAds();
}

void AdNetworksManager::SetBannerOverlay(bool isBannerShowing) {
  if (isShowBannerOverlay) SwitchOverlay(isBannerShowing);
}
void AdNetworksManager::SwitchOverlay(bool isOn) {
  if (!bannerOverlay_) {
    bannerOverlay_ = Object::Create("BannerOverlay", object);
    bannerOverlay_->Add<BannerOverlay>();
  }
  bannerOverlay_->SetActive(isOn);
}

REGISTER_RECORD(AdUnits<MediationBannerUnit>, adUnit, adUnitsCustom);
REGISTER_RECORD(AdUnits<MediationInterstitialAdUnit>, adUnit, adUnitsCustom);
REGISTER_RECORD(AdUnits<MediationRewardedAdUnit>, adUnit, adUnitsCustom);
REGISTER_RECORD(AdsSettings, bannerUnits, interstitialUnits, rewardedVideoUnits);
REGISTER(AdNetworksManager, settingsDefault, autoInitialize, isShowBannerOverlay, isShowBannerOverlayAlways,
         isLog, isMediationDebugging, onPauseForAds, Initialize, ShowBanner, HideBanner, SetBlockLoading);

}  // namespace kivora
