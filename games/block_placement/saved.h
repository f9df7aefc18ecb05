// The texts in which a run waits for the next start.
//
// The board is one entry per cell, row by row: "1,square2" where that shape filled the cell, else "0,null";
// the entries are parted by ";". The tray is the name of the piece in each slot, or "null", parted by ",".
#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

#include "kits/arcade/blocks/round.h"

namespace blocks {

std::string SerializeGridState(const arcade::Board& board);
std::string SerializeSpawnerState(const arcade::Tray& tray);

struct UnreadableBoard : std::runtime_error {
  using runtime_error::runtime_error;
};

// Sets as many cells as the text has entries. Throws UnreadableBoard, and leaves the board as it was, when
// the text names an unknown shape, has more entries than the board has cells or is no such text at all.
void LoadGridConfiguration(std::string_view text, arcade::Board& board);
// A slot whose name is unknown stays empty.
arcade::Tray LoadSpawnerConfiguration(std::string_view text);

}  // namespace blocks
