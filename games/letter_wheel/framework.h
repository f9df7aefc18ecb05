// The puzzle kit as this game knows it, with its scenes, dialogs and sounds in their order.
#pragma once

#include "kits/puzzle/levels/levels.h"
#include "kits/puzzle/puzzle.h"

namespace words {
using namespace puzzle;

struct SceneNumber {
  enum { kHome, kMap, kPlay };
};
struct DialogType {
  enum { QuitGame = 2, Pause, HowtoPlay = 9, ExtraWord, Win, RewardedVideo };
};
struct Music : puzzle::Music {
  enum Type { None, Main0, Main1, Main2 };
};
struct Sound : puzzle::Sound {
  enum Others { Match, Win, Extra, Again, Wrong, FirstLetter };  // then one for each further letter
};

struct GameConfig : puzzle::GameConfig {
  int hintCost = 5, pickBoxCost = 8;  // rubies
  int extraWordTarget = 5;            // extra words for each claim
  int extraWordAward = 2;             // rubies for each of them
  bool isRightToLeftLanguage = false;
};
class ConfigController : public puzzle::ConfigControllerOf<GameConfig> {};

struct Const {
  static constexpr int TOTAL_LEVEL = 721;
  static constexpr float CELL_GAP_COEF = 0.08f;
};

}  // namespace words
