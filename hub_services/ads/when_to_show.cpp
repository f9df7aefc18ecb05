#include "hub_services/ads/when_to_show.h"

#include <algorithm>
#include <optional>

#include "engine/app.h"
#include "engine/device/wall_clock.h"
#include "engine/store/preferences.h"
#include "hub_services/ads/ad_networks_manager.h"
#include "hub_services/analytics/remote_values.h"

namespace kivora {

namespace {

struct Run {
  double begin = 0, lastAd = 0;  // UTC
  bool hasShownInterstitial = false;
};

Run& ThisRun() {
  static const PerApp<std::optional<Run>> run;
  if (!*run) {
    double begin = App::Current().wallClock->UtcNow() - Time().now;
    *run = Run{begin, begin};
  }
  return **run;
}

// Where the clock was set back, the wait begins anew.
double SecondsSince(double& utc) {
  const double now = App::Current().wallClock->UtcNow();
  utc = std::min(utc, now);
  return now - utc;
}

float Delay(float local, bool isRemote, const std::string& customKey, const char* key) {
  if (!isRemote || !Remote().isUpdated) return local;
  return Remote().GetValue(customKey.empty() ? key : customKey, local);
}

}  // namespace

void AdsIntervals::OnAdsWatch() { ThisRun().lastAd = App::Current().wallClock->UtcNow(); }
double AdsIntervals::secondsAfterLastAds() { return SecondsSince(ThisRun().lastAd); }
double AdsIntervals::secondsAfterInit() { return SecondsSince(ThisRun().begin); }
double AdsIntervals::firstLauncDate() {
  const int kept = Stored().GetInt("FIRST_LAUNCH_DATE");  // counted as CurrentTime does
  return kept > 0 ? Date{2017, 1, 1}.Seconds() + kept : ThisRun().begin;
}
double AdsIntervals::secondsAfterFirstLaunch() {
  return App::Current().wallClock->UtcNow() - firstLauncDate();
}

float IntervalsSettings::DelayCurrent() const {
  float normal = Delay(delayBetweenAds, isRemote, remoteKeyCustom, "inter_delay");
  if (ThisRun().hasShownInterstitial) return normal;
  float first = Delay(delayFirst, isRemoteFirst, remoteKeyFirstCustom, "first_inter_delay");
  bool hasFirst = first >= 0;
  AdNetworksManager::Log(hasFirst ? "delay0 " : "delay1+ ", hasFirst ? first : normal);
  return hasFirst ? first : normal;
}

bool IntervalsSettings::isAdsAllowed() const {
  return std::min(AdsIntervals::secondsAfterLastAds(), AdsIntervals::secondsAfterInit()) >= DelayCurrent();
}

void IntervalsSettings::SetAdsShowed() {
  AdNetworksManager::Log("###### SET ADS SHOWED");
  ThisRun().hasShownInterstitial = true;
}

REGISTER_RECORD(IntervalsSettings, delayBetweenAds, isRemote, remoteKeyCustom, delayFirst, isRemoteFirst,
                remoteKeyFirstCustom);

}  // namespace kivora
