// The puzzle kit as this game knows it, with its scenes, dialogs and sounds in their order.
#pragma once

#include "kits/puzzle/file_time.h"
#include "kits/puzzle/levels/levels.h"
#include "kits/puzzle/puzzle.h"

namespace harvask {
using namespace puzzle;

struct SceneNumber {
  enum { kHome, kLevels, kGame };
};
struct DialogType {
  enum { QuitGame, Pause, YesNo = 3, Win = 6, Wheel = 8 };
};
struct Sound : puzzle::Sound {
  enum Others { Turn, Full, Win, Coin, FirstFill };  // then one for each further pipe that fills
};
inline void PlayClick() { Sound::instance->PlayButton(); }

struct GameConfig : puzzle::GameConfig {
  int numCoinForHint = 10, numCoinForSkipGame = 30;  // coins
  std::string feedbackEmail;
};
class ConfigController : public puzzle::ConfigControllerOf<GameConfig> {};

}  // namespace harvask
