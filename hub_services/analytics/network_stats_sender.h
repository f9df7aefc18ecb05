// Where games report what their players reach.
#pragma once

#include "hub_services/analytics/firebase_logger.h"

namespace kivora {

// Each call becomes one "level_complete" event of the running game. Nothing comes back, and no failure
// reaches the game.
//
//   NetworkStatsSender::instance->SubmitScore(score, true);
//   NetworkStatsSender::instance->SubmitCustomStats({{"mid_round_reward", "12"}}, true);
class NetworkStatsSender : public framework::HubSingleton<NetworkStatsSender> {
 public:
  // Whether it is a record changes nothing.
  void SubmitScore(int score, bool isNewRecord);
  void SubmitAmount(int amount, bool isNewRecord);
  void SubmitScoreAmount(int score, int amount, bool isNewRecord);
  void SubmitCustomStats(const Stats& stats, bool isNewRecord);
};

}  // namespace kivora
