#include "hub_services/analytics/remote_config.h"

#include <filesystem>

#include "engine/device/wall_clock.h"
#include "engine/scene/data.h"
#include "engine/store/preferences.h"
#include "hub_services/analytics/firebase_initializer.h"

namespace kivora {

using namespace engine;

namespace {

constexpr int kTooManyRequests = 429;

// A server that is asked too often gets an hour of rest, also over restarts.
class Rest {
 public:
  bool IsOn() const { return End() > Now() && End() <= Now() + kSeconds; }
  void Begin() const {
    if (!IsOn()) Stored().SetText(kKey, DateText(Now() + kSeconds));
  }
  double End() const { return ParseDate(Stored().GetText(kKey)).value_or(0); }

 private:
  static constexpr const char* kKey = "remote_config_rests_until";
  static constexpr double kSeconds = 3600;
  static double Now() { return App::Current().wallClock->UtcNow(); }
};

}  // namespace

void FirebaseRemoteConfigController::Write(const std::string& message) const {
  if (isLog) Log("###FirebaseRemote: ", message);
}

void FirebaseRemoteConfigController::OnStart() {
  Write("Start Firebase");
  FirebaseInitializer::instance->onFirebaseInitialized.Add(
      this, &FirebaseRemoteConfigController::InitializeFirebase);
}

void FirebaseRemoteConfigController::InitializeFirebase() {
  Write("InitializeFirebase");
  for (const auto& [key, value] : defaultData) {
    Write("Add Def " + key + " " + value);
    AddDefault(key, value);
  }
  AddDefault("rewarded_count_1", "2");
  AddDefault("sessionLenghtToInvokeBonusMessage", "10");
  AddDefault("isPartOfBonusExperiment", "false");
  Write("RemoteConfig configured and ready!");
  FetchDataAsync();
}

std::shared_ptr<HttpRequest> FirebaseRemoteConfigController::FetchDataAsync() {
  Write("Fetching data...");
  std::string file = App::Current().options.dataFolder + "/remote_config.json";
  latest_ = std::make_shared<HttpRequest>();
  if (address.empty() && !std::filesystem::exists(file))
    latest_->Fail("there is neither an address nor a file");
  else if (address.empty()) latest_ = App::Current().network->GetText(FileAddress(file));
  else if (Rest().IsOn()) latest_->Finish(kTooManyRequests);
  else latest_ = App::Current().network->GetText(address);
  Run(Await(latest_));
  return latest_;
}

Routine FirebaseRemoteConfigController::Await(std::shared_ptr<HttpRequest> fetch) {
  while (!fetch->isFinished) co_await NextFrame();
  Complete(*fetch);
}

void FirebaseRemoteConfigController::Complete(const HttpRequest& fetch) {
  if (fetch.error == "aborted") Write("Fetch canceled.");
  else Write(fetch.HasFailed() ? "Fetch encountered an error." : "Fetch completed successfully!");

  if (!latest_->isFinished) return Write("Latest Fetch call still pending.");
  if (fetch.status == kTooManyRequests) {
    Rest().Begin();
    return Write("Fetch throttled until " + DateText(Rest().End()));
  }
  if (fetch.HasFailed()) return Write("Fetch failed for unknown reason");

  const Data values = ParseObject(fetch.body);
  if (values.is_null()) return;  // some other page, such as a hotel's sign-in
  for (const auto& [key, value] : values.items())
    Remote().fetched[key] = value.is_string() ? value.get<std::string>() : value.dump();
  Write("Data loaded!");
  Remote().isUpdated = true;
  CallOnFetched();
  onUpdated()();
}

void FirebaseRemoteConfigController::CallOnFetched() {
  Write("CallOnFetched");
  for (const OnInitAction& act : onUpdatedAct) {
    bool isWanted = Remote().GetValue(act.key, "") == act.valueCheck;
    Write("event " + act.key + (isWanted ? " is triggered! Value OK!" : " is NOT triggered! Value mismatch"));
    if (isWanted) act.action();
  }
}

REGISTER_RECORD(FirebaseRemoteDefaultData, key, value);
REGISTER_RECORD(OnInitAction, key, valueCheck, action);
REGISTER(FirebaseRemoteConfigController, address, defaultData, onUpdatedAct, isLog);

}  // namespace kivora
