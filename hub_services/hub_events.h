// What the player does around the games. The hub raises these events; its services listen and never see the
// hub.
#pragma once

#include <string>

#include "engine/core/event.h"
#include "engine/scene/per_app.h"

namespace kivora {

struct HubEvents {
  using OfGame = engine::Event<const std::string&>;  // its gameID

  OfGame DownloadStarted, DownloadSuccess, DownloadError;
  OfGame LoadGameStarted;          // every request to launch it
  OfGame GameSuccesfullyLaunched;  // its first scene stands
  OfGame BackButtonFromGamePressed;
  OfGame ForceBackToMainMenu;
  OfGame onYesPressed, onNoPressed;  // the answers to "continue playing?"
  engine::Event<> FirstOpen;         // of the program, ever
};
inline const engine::PerApp<HubEvents> hubEvents;

}  // namespace kivora
