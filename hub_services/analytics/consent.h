// Whether the player agrees to personalised ads and to statistics.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "framework/one_of_scene.h"
#include "hub_services/analytics/outside.h"

namespace kivora {

// Asks shortly after the start, once in each run, and passes the answers on. No answer means no.
class GDPRConsent : public framework::OneOfScene<GDPRConsent> {
 public:
  static constexpr const char* PUBLISHER_ID_DEFAULT = "kivora";

  std::string publisherID;
  bool isLog = false;
  engine::Event<bool> onAdsConsent, onAnalyticsConsent;

  bool isConsentAdsSet() const { return ads_.has_value(); }  // the answer has arrived in this run
  bool isConsentAds() const { return ads_.value_or(false); }
  bool isConsentAnalyticsSet() const { return analytics_.has_value(); }
  bool isConsentAnalytics() const { return analytics_.value_or(false); }

  // Whether events may leave this device from the start, before the answer is there.
  static bool isAnalyticsEnabledLastTime();
  static void SetAnalyticsEnabledLastTime(bool isEnabled);

  static bool isInternetConnectionAvailable();
  // Looks at once, then every 5 s.
  void WaitInternetConnection(std::function<void()> continuation);

  // The answers go to the object of that name.
  static void GetConsent(const std::string& publisherId, const std::string& objectName);
  static std::shared_ptr<ConsentPlugin> getDefaultPlugin();

  // The answers: "true", in any letters, or anything else for no.
  void submitUserConsentAds(const std::string& value);
  void submitUserConsentAnalytics(const std::string& value);

  void OnStart() override;

 protected:
  void OnRegistered() override;

 private:
  engine::Routine Wait(std::function<void()> continuation);
  void Write(const std::string& message) const;
  std::optional<bool> ads_, analytics_;
};

}  // namespace kivora
