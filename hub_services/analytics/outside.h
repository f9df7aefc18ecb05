// The services outside of this program that the hub reports to.
//
// Kivora comes with a stand-in for each, which writes what the service would get to the local event log. A
// real service takes its place here, and no caller changes:
//
//   Outside().attribution = std::make_shared<MyAttribution>();
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "hub_services/analytics/event_log.h"

namespace kivora {

enum class DependencyStatus {
  kAvailable,
  kDisabled,
  kInvalid,
  kMissing,
  kPermission,
  kUpdateRequired,
  kUpdating,
  kOther
};
std::string StatusName(DependencyStatus status);  // "UnavailableOther"

// Counts what happens in the games.
class Statistics {
 public:
  virtual ~Statistics() = default;
  // Whether everything that it needs is there. Answers in a later frame.
  virtual void CheckDependencies(std::function<void(DependencyStatus)> answer);
  virtual void LogEvent(const std::string& name, const EventParameters& parameters);
};

// Counts what happens around the games.
class AppEvents : public std::enable_shared_from_this<AppEvents> {
 public:
  virtual ~AppEvents() = default;
  virtual void Initialize(std::function<void()> completed);  // completes in a later frame
  virtual bool IsInitialized() const { return isInitialized_; }
  virtual void ActivateApp() {}
  virtual void LogAppEvent(const std::string& name, const EventParameters& parameters);

 private:
  bool isInitialized_ = false;
};

// Finds out which advertisement brought the player.
class Attribution {
 public:
  virtual ~Attribution() = default;
  virtual void Connect(const std::string& apiKey);
};

// Knows the name under which advertisers know this device. A desktop has none.
class AdvertisingIds {
 public:
  using Answer = std::function<void(const std::string& id, bool isTrackingOn, const std::string& error)>;
  virtual ~AdvertisingIds() = default;
  virtual void Request(Answer answer);  // answers in a later frame
};

// Asks the player what may be done with their data.
class ConsentPlugin {
 public:
  virtual ~ConsentPlugin() = default;
  virtual bool NeedsNetwork() const { return true; }
  // Answers with two messages to the object of that name, "submitUserConsentAds" and
  // "submitUserConsentAnalytics", each with "true" or "false".
  virtual void GetUserConsent(const std::string& publisherId, const std::string& objectName) = 0;
};

// Where players have an account.
class SocialNetwork {
 public:
  virtual ~SocialNetwork() = default;
  // Answers whether the player has granted access, once.
  virtual void LogInWithReadPermissions(const std::vector<std::string>& permissions,
                                        std::function<void(bool hasToken)> result) = 0;
};

// The notification that opened the program.
struct NotificationLaunch {
  int id = 0;
  std::string data;
};

struct OutsideServices {
  std::shared_ptr<Statistics> statistics = std::make_shared<Statistics>();
  std::shared_ptr<AppEvents> appEvents = std::make_shared<AppEvents>();
  std::shared_ptr<Attribution> attribution = std::make_shared<Attribution>();
  std::shared_ptr<AdvertisingIds> advertisingIds = std::make_shared<AdvertisingIds>();
  std::shared_ptr<ConsentPlugin> consent;        // none: the hub's own dialog
  std::shared_ptr<SocialNetwork> socialNetwork;  // none: nobody is invited to log in
  // Messages of a desktop open no program, so there is no such notification here.
  std::function<std::optional<NotificationLaunch>()> notificationLaunch = [] {
    return std::optional<NotificationLaunch>();
  };
};

// Those of the running app.
OutsideServices& Outside();

}  // namespace kivora
