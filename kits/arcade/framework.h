// The shared classes as this kit knows them.
#pragma once

#include "framework/latest.h"
#include "framework/player_prefs.h"

namespace arcade {
using namespace engine;
using framework::Latest;
using framework::LatestAs;
using framework::Saved;
}  // namespace arcade
