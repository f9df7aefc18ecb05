// The grid: its cells, and what comes to lie in them.
#include "games/merge_defence/app.h"
#include "games/merge_defence/battle/effects.h"
#include "games/merge_defence/battle/game_manager.h"

namespace cardefender {

void GameManager::InitGrids() {
  cells.center = _TransformStartPosition->Position().xy();
  _ItemNode.assign(size_t(cells.maxColumns), std::vector<Ref<NodeComponent>>(size_t(cells.maxRows)));
  _GridNode.assign(size_t(cells.maxColumns), {});
  for (std::vector<Ref<NodeGridComponent>>& column : _GridNode) {
    for (int y = 0; y < cells.maxRows; ++y) {
      column.push_back(_TransformNode->Copy(_TransformStartPosition)->Get<NodeGridComponent>());
    }
  }
}

// Things move along, since more rows begin higher.
void GameManager::InstanceBase() {
  cells.Open(GameData::Instance().GetMaxItemWithLevel(player->Level));
  for (int x = 0; x < cells.maxColumns; ++x) {
    for (int y = 0; y < cells.maxRows; ++y) {
      const Cell cell{x, y};
      GridAt(cell)->Show(cells.IsOpen(cell), y == 0);
      GridAt(cell)->object->SetPosition(cells.GetPositionWithIndex(cell));
      if (Ref<NodeComponent> node = NodeAt(cell); node && !(_IsDrag && node == _NodeComponentInDrag)) {
        Tween::FinishAll(node->object);
        node->object->SetPosition(cells.GetPositionWithIndex(cell));
      }
    }
  }
}

// Units that were still in their boxes come back open.
void GameManager::LoadBase() {
  for (Cell cell : cells.All()) {
    if (const int level = PlayerData::LoadLevelItemStatic(cell.x, cell.y); level > 0)
      SetBaseItemGrid(level, cell);
  }
}

Ref<NodeComponent> GameManager::NodeAt(Cell cell) const {
  return cells.IsOpen(cell) ? _ItemNode[size_t(cell.x)][size_t(cell.y)] : nullptr;
}

std::vector<Ref<NodeComponent>> GameManager::Nodes() const {
  std::vector<Ref<NodeComponent>> nodes;
  for (Cell cell : cells.All()) {
    if (Ref<NodeComponent> node = NodeAt(cell)) nodes.push_back(node);
  }
  return nodes;
}

std::vector<Cell> GameManager::FreeCells() const {
  std::vector<Cell> free = cells.All();
  std::erase_if(free, [this](Cell cell) { return bool(NodeAt(cell)); });
  return free;
}

void GameManager::SetNodeInGrid(Cell cell, const Ref<NodeComponent>& node) {
  _ItemNode[size_t(cell.x)][size_t(cell.y)] = node;
  if (node) node->SetIndex(cell);
  PlayerData::SaveItemStatic(node ? node->GetLevel() : -1, cell.x, cell.y);
  PostActionEvent(ActionID::UpdateEarningCoins);
}

Ref<NodeComponent> GameManager::TakeFromPool(PoolId pool, int unitLevel, Cell cell) {
  Ref<Object> object = GetPool(pool, false);
  if (!object) return nullptr;
  Ref<NodeComponent> node = object->Get<NodeComponent>();
  node->isMoving = false;
  node->Init(GameData::Instance().GetDataItemWithLevel(unitLevel));
  node->SetStatePause(!isBetweenRounds_);
  SetNodeInGrid(cell, node);
  object->SetActive(true);
  node->SetPosition(cells.GetPositionWithIndex(cell));
  return node;
}

void GameManager::SetBaseItemGrid(int unitLevel, Cell cell) {
  const PoolId pool = GameData::Instance().GetDataItemWithLevel(unitLevel).ItemPoolId;
  if (Ref<NodeComponent> unit = TakeFromPool(pool, unitLevel, cell)) Pop(unit->object, 0);
}

// --- Boxes ---

bool GameManager::DropBox(int unitLevel, BoxId look) {
  std::vector<Cell> free = FreeCells();
  if (free.empty()) return false;
  Ref<NodeComponent> box = TakeFromPool(PoolId::BaseItemBox, unitLevel, Dice().Pick(free));
  if (box) box.As<BoxBehaviour>()->SetLook(look);
  return bool(box);
}
void GameManager::SetRandomReward() {
  player->BoxesWon += 1;
  DropWonBoxes();
  if (player->BoxesWon > 0) ShowMessage(Say("Text_description_no_more_park"));
}
void GameManager::DropWonBoxes() {
  for (; player->BoxesWon > 0 && IsFreeIndexGrid(); player->BoxesWon += -1)
    DropBox(ApplicationManager::InstanceAwake()->GetRandomItemReward(), BoxId::RewardBox);
}
void GameManager::SetRandomTouchBoxReward() {
  DropBox(ApplicationManager::InstanceAwake()->GetRandomItemTouchBox(), BoxId::RandomBox);
}

void GameManager::UnBox(const Ref<BoxBehaviour>& box) {
  const Vec2 place = box->Middle();
  PostMissionEvent(MissionId::TapOnBox);
  PlayAudioSound(SoundId::BoxOpen);
  box->ReturnToPool();
  SetBaseItemGrid(box->GetLevel(), box->cell);
  ShowEffect(PoolId::FxTapBox, place);
  ShowEffect(PoolId::FxExplode_Firework, place);
}

void GameManager::ForceUnlockAllBoxes() {
  for (const Ref<NodeComponent>& node : Nodes()) {
    if (Ref<BoxBehaviour> box = node.As<BoxBehaviour>()) UnBox(box);
  }
}

std::optional<Vec2> GameManager::GetPositionBusyItemNode() const {
  for (const Ref<NodeComponent>& node : Nodes()) {
    if (!node->IsUnbox()) return node->Middle();
  }
  return std::nullopt;
}

std::vector<Vec2> GameManager::GetRandomFreeToUseItemNode() const {
  const std::vector<Ref<NodeComponent>> nodes = Nodes();
  for (const Ref<NodeComponent>& one : nodes) {
    for (const Ref<NodeComponent>& other : nodes) {
      if (CanMerge(*one, *other)) return {one->Middle(), other->Middle()};
    }
  }
  return {};
}

}  // namespace cardefender
