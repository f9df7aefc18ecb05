// The shared classes as this game knows them.
#pragma once

#include "engine/engine.h"
#include "framework/coroutines.h"
#include "framework/player_prefs.h"
#include "framework/singleton_kinds.h"
#include "framework/tags.h"

namespace cardefender {
using namespace framework;
using PlayerPrefsManager = PlayerPrefsOf<"cardefender">;

// A manager that a scene holds: Wallet::InstanceAwake()->Pay(5). There may be none.
template <class T>
class Singleton : public DisposedSingleton<T> {};

}  // namespace cardefender
