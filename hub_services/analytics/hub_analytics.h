// What the player does around the games, reported as app events.
#pragma once

#include <string>

#include "framework/one_of_scene.h"
#include "framework/singleton_mono.h"
#include "hub_services/analytics/outside.h"

namespace kivora {

// Logs an event for everything that the hub tells (hub_events.h), for new experiments and for a launch by a
// notification. What happens before the service is ready waits for it.
class AnalyticsController : public framework::OneOfScene<AnalyticsController> {
 public:
  engine::Event<> OnFBInitializationCompleted;  // once; every waiting event goes out with it
  bool initialized() const { return initialized_; }

  void OnStart() override;

 protected:
  void OnRegistered() override { object->KeepAcrossScenes(); }

 private:
  void LogEvent(const std::string& name, const EventParameters& parameters);
  void LogGame(const char* name, engine::Event<const std::string&>& event);
  void LogForcedReturn();
  void LogFirstOpen();
  void LogExperiment(const std::string& name, const std::string& variant);
  void LogNotificationLaunch(const std::string& data);
  void Complete();
  bool initialized_ = false;
};

// Logs single app events, each as soon as the service is ready.
class FacebookEventLogger : public framework::HubSingleton<FacebookEventLogger> {
 public:
  void LogFacebookEvent(const std::string& name, const EventParameters& parameters);

 private:
  engine::Routine LogLater(std::string name, EventParameters parameters);
};

// Reports the first launch on this device, then ends.
class FirstLaunchLoggerController : public framework::HubSingleton<FirstLaunchLoggerController> {
 public:
  static constexpr const char* FIRST_LAUNCH_CHECK_KEY = "isLaunched";
  std::string keyToCheck;  // a preference that only players of an older version have; may be empty

  bool isFirstLaunch() const { return isFirstLaunch_; }
  void OnStart() override;

 protected:
  void AwakeSingleton() override;

 private:
  bool isFirstLaunch_ = false;
};

}  // namespace kivora
