#include "hub_services/analytics/consent.h"

#include <algorithm>

#include "engine/device/http.h"
#include "engine/store/preferences.h"
#include "hub_services/analytics/consent_dialog.h"

namespace kivora {

using namespace engine;

namespace {

constexpr double kSecondsBeforeAsking = 0.1, kSecondsBetweenLooks = 5;
constexpr const char* kLastTimeKey = "_isAnalyticsEnabledLastTime";

bool IsTrue(std::string text) {
  std::transform(text.begin(), text.end(), text.begin(), [](unsigned char c) { return std::tolower(c); });
  return text == "true";
}

}  // namespace

void GDPRConsent::Write(const std::string& message) const {
  if (isLog) Log("GDPRConsent: ", message);
}

void GDPRConsent::OnRegistered() {
  static const PerApp<int> made;
  object->KeepAcrossScenes();
  object->SetName(Join(object->Name(), "_", ++*made));  // the answers must find this very object
  Events().isSharingAllowed = isAnalyticsEnabledLastTime();
  if (publisherID.find_first_not_of(' ') != publisherID.npos) return;
  LogWarning("USE DEFAULT GDPR PULISHER ID");
  publisherID = PUBLISHER_ID_DEFAULT;
}

void GDPRConsent::OnStart() {
  Run([this]() -> Routine {
    co_await RealSeconds(kSecondsBeforeAsking);
    auto ask = [this] {
      Write("Get consent!");
      GetConsent(publisherID, object->Name());
    };
    if (isInternetConnectionAvailable() || !getDefaultPlugin()->NeedsNetwork()) {
      ask();
    } else {
      Write("No internet connection!");
      WaitInternetConnection(ask);
    }
  });
}

bool GDPRConsent::isInternetConnectionAvailable() { return App::Current().network->IsReachable(); }

void GDPRConsent::WaitInternetConnection(std::function<void()> continuation) {
  Write("Start waiting for internet connection");
  Run(Wait(std::move(continuation)));
}
Routine GDPRConsent::Wait(std::function<void()> continuation) {
  while (!isInternetConnectionAvailable()) {
    Write("Check internet connection...");
    co_await Seconds(kSecondsBetweenLooks);
  }
  Write("Internet connection wait - OK!");
  continuation();
}

void GDPRConsent::GetConsent(const std::string& publisherId, const std::string& objectName) {
  Log("GDPRConsent [static]: called for publisherId:", publisherId);
  getDefaultPlugin()->GetUserConsent(publisherId, objectName);
}

std::shared_ptr<ConsentPlugin> GDPRConsent::getDefaultPlugin() {
  if (!Outside().consent) Outside().consent = std::make_shared<ConsentDialogPlugin>();
  return Outside().consent;
}

void GDPRConsent::submitUserConsentAds(const std::string& value) {
  Write("submitUserConsentAds called with value:" + value);
  ads_ = IsTrue(value);
  onAdsConsent(*ads_);
}

void GDPRConsent::submitUserConsentAnalytics(const std::string& value) {
  Write("submitUserConsentAnalytics called with value:" + value);
  analytics_ = IsTrue(value);
  onAnalyticsConsent(*analytics_);
  Events().isSharingAllowed = *analytics_;
}

bool GDPRConsent::isAnalyticsEnabledLastTime() { return Stored().GetInt(kLastTimeKey) == 1; }
void GDPRConsent::SetAnalyticsEnabledLastTime(bool isEnabled) { Stored().SetInt(kLastTimeKey, isEnabled); }

REGISTER(GDPRConsent, publisherID, isLog, onAdsConsent, onAnalyticsConsent, submitUserConsentAds,
         submitUserConsentAnalytics);

}  // namespace kivora
