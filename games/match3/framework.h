// The shared classes as this game knows them: all of the framework, and its own settings.
#pragma once

#include "framework/coroutines.h"
#include "framework/player_prefs.h"
#include "framework/pool.h"
#include "framework/resources.h"
#include "framework/singleton_kinds.h"

namespace duvovorarevuvuvi {
using namespace framework;

inline constexpr SingletonRules kSingletons{
    .copiesLoaded = false, .deactivatesDuplicates = false, .logsEnd = true};
template <class T>
using SingletonMono = framework::SingletonMono<T, kSingletons>;

using PoolManager = PoolManagerOf<true>;  // they outlive the change of scenes
class ResourcesLoader
    : public ResourcesLoaderOf<ResourcesLoader, ResourceRules{.hasExactKinds = true}, kSingletons> {};

}  // namespace duvovorarevuvuvi
