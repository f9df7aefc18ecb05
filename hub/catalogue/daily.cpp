#include "hub/catalogue/daily.h"

#include "hub/host/loader.h"

namespace kivora {

std::vector<std::string> IdsInMenuOrder() {
  std::vector<std::string> ids;
  for (const Ref<GameEntry>& entry : Loader::instance->games) ids.push_back(entry->gameID);
  return ids;
}
bool IsOpenByTime(const std::string&) { return true; }
double SecondsToNextUnlock() { return 3600; }
Event<>& OnUnlocked() {
  static const PerApp<Event<>> event;
  return *event;
}

}  // namespace kivora
