// Writes what happens in the games to the statistics.
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "framework/singleton_mono.h"

namespace kivora {

// Names and values in the order in which they are reported.
using Stats = std::vector<std::pair<std::string, std::string>>;

// Logs what the running game reports. Whatever comes before the service is ready is dropped.
class FirebaseLogger : public framework::HubSingleton<FirebaseLogger> {
 public:
  void SubmitScore(int score, bool isNewRecord);
  void SubmitAmount(int amount, bool isNewRecord);
  void SubmitScoreAmount(int score, int amount, bool isNewRecord);
  void SubmitCustomStats(const Stats& stats, const std::string& eventName);

  void OnStart() override;

 private:
  bool isResolved_ = false;
};

}  // namespace kivora
