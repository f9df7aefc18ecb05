#include "games/pie_slices/saved.h"

namespace slices {
namespace {

bool IsPossible(const SavedData& board) {
  if (board.slotDatas.size() != 6) return false;
  for (const Turn& turn : {board.currentTurn, board.nextTurn}) {
    if (!Fits(turn, {})) return false;
  }
  for (const SlotData& slot : board.slotDatas) {
    Places taken{};
    for (const SliceData& piece : slot.sliceDatas) {
      if (!Fits(piece, taken)) return false;
      Take(piece, taken);
    }
  }
  return true;
}

}  // namespace

std::string WriteBoard(const SavedData& board) { return ToJson(board); }

std::optional<SavedData> ReadBoard(const std::string& json) {
  std::optional<SavedData> board;
  if (!json.empty()) Guarded("the saved board", [&] { board = FromJson<SavedData>(json); });
  if (board && !IsPossible(*board)) board.reset();
  return board;
}

REGISTER_RECORD(Turn, type, angle);
REGISTER_RECORD(SlotData, sliceDatas);
REGISTER_RECORD(SavedData, currentTurn, nextTurn, slotDatas);

}  // namespace slices
