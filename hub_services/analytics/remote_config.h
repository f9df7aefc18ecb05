// Fetches the values that can be changed without a new version of the program.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/device/http.h"
#include "framework/singleton_mono.h"
#include "hub_services/analytics/remote_values.h"

namespace kivora {

struct FirebaseRemoteDefaultData {
  std::string key, value;
};

// What happens when a fetched value is exactly this one.
struct OnInitAction {
  std::string key, valueCheck;
  engine::Event<> action;
};

// Asks once in each run, as soon as the services are ready. Without an answer the defaults stay in force.
// Readers may use Remote() directly.
class FirebaseRemoteConfigController : public framework::HubSingleton<FirebaseRemoteConfigController> {
 public:
  // Where a JSON object of names and values is found. Empty: in "remote_config.json" of the player's folder,
  // if there is such a file.
  std::string address;
  std::vector<FirebaseRemoteDefaultData> defaultData;
  std::vector<OnInitAction> onUpdatedAct;
  bool isLog = false;

  bool isUpdated() const { return Remote().isUpdated; }
  engine::Event<>& onUpdated() const { return Remote().onUpdated; }
  void AddDefault(const std::string& key, const std::string& value) { Remote().AddDefault(key, value); }
  template <class T>
  T GetValue(const std::string& key, const T& defValue) const {
    Write("### getvalue " + key);
    return Remote().GetValue(key, defValue);
  }
  std::shared_ptr<engine::HttpRequest> FetchDataAsync();

  void OnStart() override;

 private:
  void Write(const std::string& message) const;
  void InitializeFirebase();
  engine::Routine Await(std::shared_ptr<engine::HttpRequest> fetch);
  void Complete(const engine::HttpRequest& fetch);
  void CallOnFetched();
  std::shared_ptr<engine::HttpRequest> latest_;
};

}  // namespace kivora
