// What lies in the grid's cells: units and closed boxes; and the cells themselves.
#pragma once

#include "games/merge_defence/battle/cells.h"
#include "games/merge_defence/pools.h"
#include "games/merge_defence/tables.h"

namespace cardefender {

class NodeComponent : public Component {
 public:
  const ItemNodeData* _ItemNodeData = nullptr;  // its row
  Cell cell;
  bool isMoving = false;  // by itself: nobody can take it then

  int GetLevel() const { return _ItemNodeData->Level; }
  Vec2 GetPosition() const { return object->Position().xy(); }
  Vec2 Middle() const { return GetPosition() + Vec2{0, 0.42f}; }  // it stands on its place

  virtual void Init(const ItemNodeData& data) { _ItemNodeData = &data; }
  virtual void TouchHit() = 0;  // a tap
  virtual void SetIndex(Cell to) { cell = to; }
  virtual void SetPosition(Vec2 position) { object->SetPosition(position); }
  virtual void SetHeld(bool) {}
  virtual void SetStatePause(bool) {}  // false: the unit does not shoot
  virtual bool IsUnbox() const = 0;    // a unit: it can be dragged and merged
  // Back to its pool.
  virtual void ReturnToPool() { Get<PoolComponent>()->ReturnPools(); }
};

// A closed box falls from above and opens when it is tapped.
class BoxBehaviour : public NodeComponent {
 public:
  Ref<SpriteView> _SpriteBox;

  void SetLook(BoxId id);
  void SetPosition(Vec2 position) override;
  void TouchHit() override;
  bool IsUnbox() const override { return false; }

 private:
  bool isReady_ = false;  // it lies still
};

// The picture of a cell: whether it is open, belongs to the front row, waits for its unit or for a twin.
class NodeGridComponent : public Component {
 public:
  Ref<Object> back;  // while its unit is away
  Ref<Object> front, outline;
  Ref<SpriteView> ghost;

  void Show(bool isOpen, bool isFront);
  void SetAway(int unitLevel);  // 0: nothing is away
  void SetOutline(bool isTwin) { outline->SetActive(isTwin); }
};

// Jumps to its size from a larger one.
void Pop(const Ref<Object>& object, float from = 1.3f);

}  // namespace cardefender
