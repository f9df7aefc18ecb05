#include "framework/player_prefs.h"

#include "engine/scene/data.h"
#include "engine/scene/package.h"

namespace framework {

std::string RunningGame::Text() {
  const Ref<Package>& game = Stage().Home();
  return game ? game->Settings().value("preferences", game->Name()) : "";
}

}  // namespace framework
