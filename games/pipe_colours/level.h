// The record of a level, as it stands in a text file:
//
//   {"row": 3, "column": 3, "messagePopupIndex": 0, "complimentType": 0, "maxCellSize": 220,
//    "cellList": ["S001 I00 L30", ". . I11", ". . E331"]}
//
// A word is a cell: its kind (a letter of ".SEILTXDB": blank, start, end, straight, corner, tee, cross, two
// corners, bridge), how it stands, how it belongs, and the colour of a start or end; * marks one that no hint
// turns. "levelContainerDelta": [0, 0.5] moves the board up by half a cell.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/math.h"

namespace harvask {
using engine::Vec2;

enum class PipeColor { None, A, B, C, AB, AC, BC, ABC };

struct LevelCellData {
  int CellIndex = 0;  // of kCellKinds
  int CurrentRotationValue = 0, RightRotationValue = 0;
  PipeColor DefaultColor = PipeColor::None;
  bool Redundant = false;
  bool operator==(const LevelCellData&) const = default;
};

struct Level {
  int row = 5, column = 5;
  int messagePopupIndex = -1;  // none
  int complimentType = 0;      // none
  float maxCellSize = 140;     // canvas units
  Vec2 levelContainerDelta{};  // moves the board, in cells
  std::vector<LevelCellData> cellList{};
  bool operator==(const Level&) const = default;
};

// Throws std::runtime_error, which says what is wrong with the record.
Level ReadLevel(std::string_view record);
std::string WriteLevel(const Level& level);

}  // namespace harvask
