#include "games/colour_merge/interlocks.h"

#include "games/colour_merge/rules.h"
#include "games/colour_merge/skins.h"
#include "kits/arcade/blocks/tray.h"

namespace merge {

void Interlocks::Show(const Board& board, bool grow) {
  const std::vector<Bridge> before = std::exchange(bridges_, {});
  for (int row = 0; row < board.Rows(); ++row) {
    for (int column = 0; column < board.Columns(); ++column) {
      const Cell cell{row, column};
      Add(board, cell, cell + Cell{0, 1}, "join-side", {kCellPitch / 2, 0.05f});
      Add(board, cell, cell + Cell{1, 0}, "join-down", {0, -kCellPitch / 2});
    }
  }
  for (Bridge& bridge : bridges_) {
    auto same = std::ranges::find_if(before, [&](const Bridge& old) { return old.IsLike(bridge); });
    if (!grow) bridge.grown = 1;
    else if (same != before.end()) bridge.grown = same->grown;
  }
}

void Interlocks::Add(const Board& board, Cell cell, Cell neighbour, std::string_view part, Vec2 way) {
  const Content color = board.At(cell);
  if (color == kNothing || !board.Contains(neighbour) || board.At(neighbour) != color) return;
  const arcade::Layout layout{board.Rows(), board.Columns(), {kCellPitch, kCellPitch}, {}};
  bridges_.push_back({layout.CenterOf(cell) + way, PictureOf(part, color)});
}

void Interlocks::OnStart() {
  Ref<Tetrimo> piece = Get<Tetrimo>();
  if (!piece) return;
  Cell low, high;
  for (const Block& block : piece->Shape()) {
    low = {std::min(low.row, block.offset.row), std::min(low.column, block.offset.column)};
    high = {std::max(high.row, block.offset.row), std::max(high.column, block.offset.column)};
  }
  Board board(high.row - low.row + 1, high.column - low.column + 1);
  for (const Block& block : piece->Shape()) board.Set(block.offset - low, block.content);
  Show(board, false);
}

void Interlocks::OnLateFrame() {
  constexpr float kSeconds = 0.12f;
  for (Bridge& bridge : bridges_) bridge.grown = std::min(1.0f, bridge.grown + Time().step / kSeconds);
  if (Ref<TetrimoPiece> block = Get<Tetrimo>() ? object->GetBelow<TetrimoPiece>() : nullptr) {
    sortingOrder = block->sortingOrder + 1;
  }
}

void Interlocks::Draw(Painter& painter, Color tint) {
  for (const Bridge& bridge : bridges_) {
    DrawSprite(painter, *bridge.picture, object->WorldMatrix(),
               Rect::Around(bridge.place, bridge.picture->WorldSize() * bridge.grown), tint);
  }
}

REGISTER(Interlocks);

}  // namespace merge
