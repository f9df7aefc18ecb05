// What the player has reached, and what is kept of it.
#pragma once

#include <array>

#include "games/hexagon_fill/framework.h"
#include "games/hexagon_fill/level.h"

namespace hexa {

struct Const {
  static constexpr std::array<const char*, 4> WORLD_NAME{"Beginner", "Advanced", "Master", "Expert"};
  static constexpr int MAX_LEVEL = 60;         // of each world
  static constexpr float SCALED_TILE = 0.53f;  // of what lies in the tray
};

struct GameState {
  static inline const PerApp<int> chosenWorld{1}, chosenLevel{1};
  static inline const PerApp<bool> canPlay{true};  // pieces can be picked up
  static inline const PerApp<StoredValue<int>> hint{StoredValue<int>("hint", 5)};
};

LevelRoad RoadOf(int world);

struct PiecePrefs {
  int id = 0;
  Cell boardPosition;  // of the reference cell
};
// How a solved level was left.
struct LevelPrefs {
  std::vector<PiecePrefs> piecesPrefs;

  // {"piecesPrefs":[{"id":0,"boardPosition":"3,4"}]}; empty when the text is no such record.
  static LevelPrefs Read(const std::string& text);
  std::string Write() const;
  // Each of its pieces lies on free cells of its own.
  bool Fits(const GameLevel& level) const;
};

}  // namespace hexa
