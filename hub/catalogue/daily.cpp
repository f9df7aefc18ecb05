#include "hub/catalogue/daily.h"

#include "hub/unlocking/daily_packs_controller.h"

namespace kivora {

std::vector<std::string> IdsInMenuOrder() {
  std::vector<std::string> ids = DailyPacksController::instance->UnlockedByDefault();
  const std::vector<std::string>& later = DailyPacksController::instance->gamesToUnlock();
  ids.insert(ids.end(), later.begin(), later.end());
  return ids;
}
bool IsOpenByTime(const std::string& gameID) {
  return DailyPacksController::instance->IsGameUnlocked(gameID);
}
double SecondsToNextUnlock() {
  return framework::SecondsOf(DailyPacksController::instance->timeToNextUnlock());
}
Event<>& OnUnlocked() { return DailyPacksController::instance->onUnlockPack; }

}  // namespace kivora
