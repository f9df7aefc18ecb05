// Every game that is packed, for tests that take them all.
#pragma once

#include <filesystem>
#include <set>
#include <string>

#include "hub/host/loader.h"

namespace kivora {

// The catalogue's games and all others.
inline std::set<std::string> PackedGames() {
  std::set<std::string> names;
  for (const auto& file :
       std::filesystem::directory_iterator(App::Current().options.packagesFolder + "/download"))
    names.insert(file.path().stem().string());
  return names;
}

// The catalogue's record, or a new one.
inline Ref<GameEntry> EntryOf(const std::string& name) {
  Ref<GameEntry> entry = Loader::instance->GetGameEntryByName(name);
  if (!entry) {
    entry = Object::Create(name, framework::hub->root)->Add<GameEntry>();
    entry->gameID = name;
  }
  return entry;
}

}  // namespace kivora
