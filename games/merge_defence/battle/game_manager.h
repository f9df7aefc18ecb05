// The battle: the grid with its units and boxes, the hand that moves them, and the rounds.
#pragma once

#include <optional>

#include "games/merge_defence/battle/node.h"

namespace cardefender {

// Raises an event whenever an enemy enters its rectangle, or another collider that of its object.
class TriggerCollider : public Component {
 public:
  Vec2 size{1, 1};
  Event<const Ref<Object>&> _OnTriggerEnter, _OnTriggerExit;
  void OnLateFrame() override;
  void OnTriggerEnter(const Contact& contact) override { _OnTriggerEnter(contact.otherObject); }
  void OnTriggerExit(const Contact& contact) override { _OnTriggerExit(contact.otherObject); }

 private:
  std::vector<Ref<Object>> inside_;
};

class GameManager : public Singleton<GameManager> {
 public:
  // --- Set in the scene ---
  Cells cells;
  Ref<Object> _TransformNode;           // the template of a cell
  Ref<Object> _TransformStartPosition;  // holds them
  Ref<TriggerCollider> trigger_collider_box_death;
  Ref<Object> transform_delete_house, deleteIsNear;  // takes units that are thrown away

  // --- The grid ---
  void InstanceBase();  // opens as many cells as the player's level gives
  bool IsFreeIndexGrid() const { return !FreeCells().empty(); }
  // A box on a free cell; without one nothing comes.
  bool DropBox(int unitLevel, BoxId look);
  void SetRandomReward();  // won: on a full grid it waits for a free cell
  void SetRandomTouchBoxReward();
  void SetBoxReward(int unitLevel) { DropBox(unitLevel, BoxId::ShopBox); }
  void UnBox(const Ref<BoxBehaviour>& box);
  void ForceUnlockAllBoxes();
  std::vector<Ref<NodeComponent>> Nodes() const;
  Ref<NodeComponent> NodeAt(Cell cell) const;
  bool IsMerging() const { return merging_ > 0; }
  std::optional<Vec2> GetPositionBusyItemNode() const;  // of a box that waits
  // Two that can be merged, or none.
  std::vector<Vec2> GetRandomFreeToUseItemNode() const;

  // --- Rounds ---
  void EnableGameOver();
  void EnableNextGame(bool isNewBest);
  bool IsBetweenRounds() const { return isBetweenRounds_; }

  // --- Earning ---
  void FxEarnCoin(Amount coins, Vec2 from);         // they fly to the purse
  void FxEarnDiamonds(int diamonds, Vec2 from);     // so do these
  void FxDisplayEarnCoin(Amount coins, Vec2 from);  // there at once

  void OnCreate() override;
  void OnStart() override;
  void OnFrame() override;
  void OnPause(bool paused) override;
  void OnQuit() override { Leave(); }

 private:
  // grid.cpp
  void InitGrids();
  void LoadBase();
  std::vector<Cell> FreeCells() const;
  const Ref<NodeGridComponent>& GridAt(Cell cell) const { return _GridNode[size_t(cell.x)][size_t(cell.y)]; }
  void SetNodeInGrid(Cell cell, const Ref<NodeComponent>& node);
  void SetBaseItemGrid(int unitLevel, Cell cell);
  void DropWonBoxes();
  Ref<NodeComponent> TakeFromPool(PoolId pool, int unitLevel, Cell cell);
  std::vector<std::vector<Ref<NodeComponent>>> _ItemNode;
  std::vector<std::vector<Ref<NodeGridComponent>>> _GridNode;

  // hand.cpp
  void Press(Vec2 point);
  void Hold(Vec2 point);
  void Release(Vec2 point);
  void BeginDrag();
  Ref<NodeComponent> TakeFromHand();
  void LetGo();  // puts back what is held
  bool IsOverDelete(const NodeComponent& node) const;
  bool CanMerge(const NodeComponent& node, const NodeComponent& other) const;
  void Merge(const Ref<NodeComponent>& node, const Ref<NodeComponent>& other);
  void CompleteMerge(Cell cell, int unitLevel);
  void Swap(const Ref<NodeComponent>& node, const Ref<NodeComponent>& other);
  void ThrowAway(const Ref<NodeComponent>& node);
  void Move(const Ref<NodeComponent>& node, Cell to);
  void GoBack(const Ref<NodeComponent>& node);
  void FxMoveNode(const Ref<NodeComponent>& node, Cell to);
  Ref<NodeComponent> _NodeComponentInDrag;
  Vec2 _OffsetPosition;
  bool _IsDrag = false;
  bool _IsInteractGame = true;  // units can be merged and swapped
  void SetInteract(int can) { _IsInteractGame = can != 0; }
  int merging_ = 0;  // pairs

  // rounds.cpp
  void Leave();
  void OnBreach(const Ref<Object>& enemy);
  void RefreshStateShooter(bool mayShoot);
  void HaltBattle();
  Routine GameOver();
  Routine NextGame(bool isNewBest = false);
  void RefreshEquipment();
  bool isAttended_ = true;  // the player has touched the game since the last round that was lost
  bool isBetweenRounds_ = false;
  bool isAdDue_ = false;  // merges ask for one; it comes between two rounds
};

}  // namespace cardefender
