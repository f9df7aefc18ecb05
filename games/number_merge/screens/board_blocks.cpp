// How blocks come and fall.
#include <algorithm>

#include "engine/motion/tween.h"
#include "games/number_merge/game_manager.h"
#include "games/number_merge/screens/board.h"

namespace mergeblock {

namespace {
// Seconds
constexpr float MergeItemDropTimes = 0.3f, SurplusDropTimes = 0.3f;
constexpr float MergeDropColumnInterval = 0.025f, MergeDropLineInterval = 0.025f;
}  // namespace

Vec3 UIGameRun::RestOf(Cell cell) const {
  const Vec2 firstCell = (MergeItemCtrl::size - MergeFrame->Size()) / 2;
  return firstCell + MergeItemCtrl::size * Vec2{float(cell.column), float(cell.line)};
}

Ref<MergeItemCtrl> UIGameRun::CreateBlock(Cell cell, int height) {
  const Ref<MergeItemCtrl> block =
      Entities().Create(New<MergeItemCtrl>(Game().At(cell), MergeEffectFrame), MergeFrame);
  block->SetPlace(cell);
  block->SetButtonClick([this, block] { MergeClick(block); });
  block->gameobject->SetLocalPosition(RestOf({cell.column, GameStaticData::MergeLine + height}));
  Game().mergeItemCtrls[size_t(cell.column)].push_back(block);
  return block;
}

void UIGameRun::DropBlock(const Ref<MergeItemCtrl>& block, float delay) {
  Tween::MoveLocalY(block->gameobject, RestOf(block->Place()).y, MergeItemDropTimes)
      ->With(Ease::kInOutQuad)
      ->After(delay);
}

float UIGameRun::MergeItemsDrop() {
  float latest = 0;
  for (const auto& column : Game().mergeItemCtrls) {
    for (const Ref<MergeItemCtrl>& block : column) {
      const float delay = float(block->ColumnIndex) * MergeDropColumnInterval +
                          float(block->LineIndex) * MergeDropLineInterval;
      DropBlock(block, delay);
      latest = std::max(latest, delay);
    }
  }
  return latest + MergeItemDropTimes;
}

void UIGameRun::RemoveBlocks(const std::vector<Cell>& cells) {
  for (std::vector<Ref<MergeItemCtrl>>& column : Game().mergeItemCtrls) {
    std::erase_if(column, [&](const Ref<MergeItemCtrl>& block) {
      return !block || std::find(cells.begin(), cells.end(), block->Place()) != cells.end();
    });
  }
}

Routine UIGameRun::SurplusMergeItemsDrop() {
  for (const std::vector<Ref<MergeItemCtrl>>& column : Game().mergeItemCtrls) {
    if (column.size() == GameStaticData::MergeLine) continue;
    for (int line = 0; line < int(column.size()); ++line) {
      const Ref<MergeItemCtrl>& block = column[size_t(line)];
      if (block->LineIndex == line) continue;
      block->LineIndex = line;
      DropBlock(block, 0);
    }
  }
  co_await Seconds(SurplusDropTimes);
}

// None of them starts before one that was made earlier.
Routine UIGameRun::SupplyMergeItem(Happening refill) {
  float latest = 0;
  int incomplete = 0, height = 0, column = -1;
  for (Cell cell : refill.cells) {
    if (std::exchange(column, cell.column) != cell.column) ++incomplete, height = 0;
    latest =
        std::max(latest, float(incomplete) * MergeDropColumnInterval + float(height) * MergeDropLineInterval);
    DropBlock(CreateBlock(cell, height++), latest);
  }
  co_await Seconds(latest + MergeItemDropTimes);
}

}  // namespace mergeblock
