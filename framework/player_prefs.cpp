#include "framework/player_prefs.h"

#include <stdexcept>

#include "engine/scene/package.h"

namespace framework {

std::string RunningGame::Text() {
  const Ref<Package>& game = Stage().Home();
  if (!game) throw std::logic_error("a value of a game was asked for while none runs");
  return game->Settings().value("preferences", game->Name());
}

}  // namespace framework
