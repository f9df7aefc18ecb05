// What happens around the games. The hub raises these events; its services listen and never see the hub.
#pragma once

#include <optional>
#include <string>

#include "engine/core/event.h"

namespace kivora {

// By which names a game of the catalogue is reported.
struct GameIdentity {
  std::string gameID;
  std::string gamePackageName;  // may be empty
};

struct HubEvents {
  // The game that is being launched or played; set for as long as it runs.
  std::optional<GameIdentity> loadedGameEntry;

  engine::Event<const GameIdentity&> DownloadStarted, DownloadSuccess, DownloadError;
  engine::Event<const GameIdentity&> LoadGameStarted;  // every request to launch a game
  engine::Event<const GameIdentity&> GameSuccesfullyLaunched;
  engine::Event<const GameIdentity&> BackButtonFromGamePressed;
  engine::Event<const GameIdentity&> ForceBackToMainMenu;
  engine::Event<> FirstOpen;  // of the program, ever
  // The answers to "continue playing?".
  engine::Event<const GameIdentity&> onYesPressed, onNoPressed;
};

// Those of the running app.
HubEvents& Hub();

}  // namespace kivora
