// The board as it is kept between two visits.
#pragma once

#include <optional>

#include "games/pie_slices/rules.h"

namespace slices {

struct SlotData {
  std::vector<SliceData> sliceDatas;  // in the order in which they were laid
};
struct SavedData {
  Turn currentTurn, nextTurn;
  std::vector<SlotData> slotDatas;
};

std::string WriteBoard(const SavedData& board);
// None for a text that is no board, or one that could never be played to.
std::optional<SavedData> ReadBoard(const std::string& json);

}  // namespace slices
