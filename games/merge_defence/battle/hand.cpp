// The hand: tapping, dragging, merging, swapping, throwing away.
#include "games/merge_defence/app.h"
#include "games/merge_defence/battle/effects.h"
#include "games/merge_defence/battle/game_manager.h"
#include "games/merge_defence/economy/bonus.h"
#include "games/merge_defence/economy/tutorial.h"

namespace cardefender {

void GameManager::OnFrame() {
  const Vec2 point = Touches().Pointer().World().xy();
  DropWonBoxes();
  isAttended_ |= Touches().WentDown();
  if (IsDialogOpen() || Touches().Pointer().isCancelled) return LetGo();
  if (Touches().WentDown() && !Touches().IsOverUi()) Press(point);
  else if (_NodeComponentInDrag) Hold(point);  // also on the last bit of a quick way
  if (_NodeComponentInDrag && !Touches().IsDown()) Release(point);
}

void GameManager::Press(Vec2 point) {
  LetGo();
  if (auto bonus = BonusManager::InstanceAwake(); bonus && bonus->PostPositionBonusCoins(point)) return;
  Ref<NodeComponent> node = NodeAt(cells.At(point));
  if (!node || node->isMoving) return;
  _NodeComponentInDrag = node;
  _OffsetPosition = point - node->GetPosition();
  node->SetHeld(true);
}

void GameManager::Hold(Vec2 point) {
  if (!_NodeComponentInDrag->IsUnbox()) return;
  if (!_IsDrag && !Touches().IsDrag()) return;
  if (!_IsDrag) BeginDrag();
  _NodeComponentInDrag->object->SetPosition(point - _OffsetPosition);
  deleteIsNear->SetActive(IsOverDelete(*_NodeComponentInDrag));
}

void GameManager::BeginDrag() {
  _IsDrag = true;
  const NodeComponent& held = *_NodeComponentInDrag;
  Tween::FinishAll(held.object);
  held.object->MoveToFront();
  GridAt(held.cell)->SetAway(held.GetLevel());
  for (const Ref<NodeComponent>& node : Nodes()) GridAt(node->cell)->SetOutline(CanMerge(held, *node));
  transform_delete_house->SetActive(player->IsTutorialCompleted(TutorialId::HowToPlayGame));
}

Ref<NodeComponent> GameManager::TakeFromHand() {
  Ref<NodeComponent> node = std::exchange(_NodeComponentInDrag, nullptr);
  node->SetHeld(false);
  GridAt(node->cell)->SetAway(0);
  for (Cell cell : cells.All()) GridAt(cell)->SetOutline(false);
  transform_delete_house->SetActive(false);
  return node;
}

void GameManager::LetGo() {
  if (!_NodeComponentInDrag) return;
  Ref<NodeComponent> node = TakeFromHand();
  if (std::exchange(_IsDrag, false)) FxMoveNode(node, node->cell);
}

void GameManager::Release(Vec2 point) {
  const bool isThrownAway = IsOverDelete(*_NodeComponentInDrag);
  Ref<NodeComponent> node = TakeFromHand();
  if (!std::exchange(_IsDrag, false)) {
    if (cells.At(point) != node->cell) return;
    return node->TouchHit();
  }
  const Cell to = cells.Below(node->GetPosition());
  constexpr double kTap = 0.25;  // seconds: a finger rolls as it lifts
  if (to == node->cell && Time().realNow - Touches().Pointer().pressedSince < kTap) {
    node->object->SetPosition(cells.GetPositionWithIndex(to));
    return node->TouchHit();
  }
  const Ref<NodeComponent> other = NodeAt(to);
  const bool canTrade = other && other != node && other->IsUnbox() && !other->isMoving && _IsInteractGame;
  if (canTrade && CanMerge(*node, *other)) Merge(node, other);
  else if (canTrade) Swap(node, other);
  else if (isThrownAway) ThrowAway(node);
  else if (cells.IsOpen(to) && !other) Move(node, to);
  else GoBack(node);
}

bool GameManager::IsOverDelete(const NodeComponent& node) const {
  if (!transform_delete_house->IsActive()) return false;
  return transform_delete_house->WorldBounds().Contains(node.Middle());
}

// --- What becomes of it ---

bool GameManager::CanMerge(const NodeComponent& node, const NodeComponent& other) const {
  return &node != &other && node.IsUnbox() && other.IsUnbox() && !other.isMoving &&
         node.GetLevel() == other.GetLevel() && node.GetLevel() < GameConfig::TotalItem;
}

// What comes of it is saved at once, whatever becomes of the movement.
void GameManager::Merge(const Ref<NodeComponent>& node, const Ref<NodeComponent>& other) {
  constexpr float kAside = 0.67f;  // as large as the units are drawn
  Log("MERGE");
  const Cell cell = other->cell;
  SetNodeInGrid(node->cell, nullptr);
  node->isMoving = other->isMoving = true;
  ++merging_;
  const int made = node->GetLevel() + 1;
  PlayerData::SaveItemStatic(made, cell.x, cell.y);
  player->LastLevelUnlocked = std::max<int>(player->LastLevelUnlocked, made);
  if (contains->ExpNeedReach > 0) player->Exp += node->_ItemNodeData->Exp;
  PostMissionEvent(MissionId::Merge);
  isAdDue_ = true;
  const Vec2 place = cells.GetPositionWithIndex(cell);
  auto thereAndBack = [place](const Ref<Object>& object, float aside) {
    Tween::FinishAll(object);
    object->SetPosition(place);
    const float x = object->LocalPosition().x, seconds = Durations::DurationMovingMerge;
    return Tween::Sequence(object, {Tween::MoveLocalX(object, x + aside, seconds)->With(Ease::kOutCubic),
                                    Tween::MoveLocalX(object, x, seconds)->With(Ease::kInCubic)});
  };
  thereAndBack(other->object, -kAside);
  thereAndBack(node->object, kAside)->Then([this, node, other] {
    --merging_;
    node->ReturnToPool();
    other->ReturnToPool();
    CompleteMerge(other->cell, other->GetLevel() + 1);
  });
}

void GameManager::CompleteMerge(Cell cell, int unitLevel) {
  constexpr double kTalks = 0.4;
  SetBaseItemGrid(unitLevel, cell);
  const Vec2 place = NodeAt(cell)->Middle();
  PlayAudioSound(SoundId::MergeCompleted, unitLevel - 1);
  if (auto effects = GameActionManager::InstanceAwake()) effects->FxStarsExp(place);
  ShowEffect(PoolId::FxSunshine, place);
  ShowEffect(PoolId::FxTapFlower, place);
  if (Dice().Chance(kTalks)) PlayAudioSound(SoundId::ItemTouchTalk);
  PostCompletedTutorial(TutorialId::HowToMerge);
}

void GameManager::Swap(const Ref<NodeComponent>& node, const Ref<NodeComponent>& other) {
  const Cell from = node->cell, to = other->cell;
  SetNodeInGrid(from, other);
  SetNodeInGrid(to, node);
  FxMoveNode(other, from);
  FxMoveNode(node, to);
  PlayAudioSound(SoundId::Backward);
}

void GameManager::ThrowAway(const Ref<NodeComponent>& node) {
  SetNodeInGrid(node->cell, nullptr);
  node->ReturnToPool();
  ShowEffect(PoolId::FxTapFlower, transform_delete_house->Position().xy());
  PlayAudioSound(SoundId::Backward);
}

void GameManager::Move(const Ref<NodeComponent>& node, Cell to) {
  SetNodeInGrid(node->cell, nullptr);
  SetNodeInGrid(to, node);
  node->object->SetPosition(cells.GetPositionWithIndex(to));
  Pop(node->object);
  PlayAudioSound(SoundId::Backward);
}

void GameManager::GoBack(const Ref<NodeComponent>& node) {
  FxMoveNode(node, node->cell);
  PlayAudioSound(SoundId::Backward);
}

void GameManager::FxMoveNode(const Ref<NodeComponent>& node, Cell to) {
  Tween::FinishAll(node->object);
  node->isMoving = true;
  Tween::MoveTo(node->object, cells.GetPositionWithIndex(to), Durations::DurationMoving)->Then([node] {
    node->isMoving = false;
  });
}

}  // namespace cardefender
