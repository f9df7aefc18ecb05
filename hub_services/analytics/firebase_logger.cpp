#include "hub_services/analytics/firebase_logger.h"

#include "framework/hub.h"
#include "hub_services/analytics/outside.h"

namespace kivora {

using namespace engine;

namespace {

std::string GameId() {
  if (!framework::hub->gamePackageName.empty()) return framework::hub->gamePackageName;
  return framework::hub->gameId.empty() ? "undefined" : framework::hub->gameId;  // it runs without the hub
}

}  // namespace

void FirebaseLogger::OnStart() {
  Outside().statistics->CheckDependencies([self = Ref(this)](DependencyStatus status) {
    if (!self) return;
    self->isResolved_ = status == DependencyStatus::kAvailable;
    if (!self->isResolved_) LogError("Could not resolve all Firebase dependencies: ", StatusName(status));
  });
}

void FirebaseLogger::SubmitScore(int score, bool) {
  SubmitCustomStats({{"score", std::to_string(score)}}, "level_complete");
}
void FirebaseLogger::SubmitAmount(int amount, bool) {
  SubmitCustomStats({{"amount", std::to_string(amount)}}, "level_complete");
}
void FirebaseLogger::SubmitScoreAmount(int score, int amount, bool) {
  SubmitCustomStats({{"score", std::to_string(score)}, {"amount", std::to_string(amount)}}, "level_complete");
}

void FirebaseLogger::SubmitCustomStats(const Stats& stats, const std::string& eventName) {
  if (!isResolved_) return;
  EventParameters parameters{{"item_id", 0}, {"game_id", GameId()}};
  parameters.insert(parameters.end(), stats.begin(), stats.end());
  Outside().statistics->LogEvent(eventName, parameters);
}

REGISTER(FirebaseLogger);

}  // namespace kivora
