#include "hub_services/analytics/network_stats_sender.h"

namespace kivora {

void NetworkStatsSender::SubmitScore(int score, bool isNewRecord) {
  FirebaseLogger::instance->SubmitScore(score, isNewRecord);
}
void NetworkStatsSender::SubmitAmount(int amount, bool isNewRecord) {
  FirebaseLogger::instance->SubmitAmount(amount, isNewRecord);
}
void NetworkStatsSender::SubmitScoreAmount(int score, int amount, bool isNewRecord) {
  FirebaseLogger::instance->SubmitScoreAmount(score, amount, isNewRecord);
}
void NetworkStatsSender::SubmitCustomStats(const Stats& stats, bool) {
  FirebaseLogger::instance->SubmitCustomStats(stats, "level_complete");
}

REGISTER(NetworkStatsSender, SubmitScore, SubmitAmount, SubmitScoreAmount);

}  // namespace kivora
