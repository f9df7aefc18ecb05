#include "hub_services/analytics/firebase_logger.h"

#include "engine/app.h"
#include "hub_services/analytics/outside.h"
#include "hub_services/hub_events.h"

namespace kivora {

using namespace engine;

namespace {

const PerApp<Ref<FirebaseLogger>> logger;

// Statistics come from running games. One that runs without the hub has no entry in its catalogue.
std::string GameId() {
  const auto& game = Hub().loadedGameEntry;
  if (!game) return "undefined";
  return game->gamePackageName.empty() ? game->gameID : game->gamePackageName;
}

}  // namespace

Ref<FirebaseLogger> FirebaseLogger::instance() {
  if (!*logger) *logger = Stage().Find<FirebaseLogger>();
  return *logger ? *logger : Object::Create("FirebaseLogger")->Add<FirebaseLogger>();
}

void FirebaseLogger::OnCreate() {
  object->KeepAcrossScenes();
  *logger = this;
}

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
