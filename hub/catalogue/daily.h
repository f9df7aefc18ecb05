// What the catalogue asks the daily unlocking.
#pragma once

#include <string>
#include <vector>

#include "engine/core/event.h"

namespace kivora {

std::vector<std::string> IdsInMenuOrder();  // open from the start, then as they are unlocked
bool IsOpenByTime(const std::string& gameID);
double SecondsToNextUnlock();
engine::Event<>& OnUnlocked();

}  // namespace kivora
