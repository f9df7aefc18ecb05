// The cards of the tray. The front one is dragged onto a block.
#pragma once

#include "engine/ui/image.h"
#include "games/number_merge/block.h"

namespace mergeblock {

// Tells of the pointer on its object. Up comes wherever the pointer is by then, after a drag or without one.
class DragComponent : public Component {
 public:
  std::function<void(const Touch&)> DragAction, PointerDownAction, PointerUpAction;
  void OnPress(const Touch& touch) override;
  void OnDrag(const Touch& touch) override;
  void OnRelease(const Touch& touch) override;
  void OnDragEnd(const Touch& touch) override;
  void OnDestroy() override { DragAction = PointerDownAction = PointerUpAction = nullptr; }
};

class CardCtrl : public BaseCtrl {
 public:
  static constexpr float Deviation = 1;  // cells that a held card floats above the finger
  static constexpr float kFrontScale = 2, kHeldScale = 1.15f;

  explicit CardCtrl(int number) : BaseCtrl(EntityKind::kCard), Number(number) {}
  int Number = 0;

  // Makes it the front card: it can be dragged, and `mergeAction` gets the block that it was dropped on.
  void SetDrag(std::function<void(const Ref<MergeItemCtrl>&)> mergeAction);
  // Outside of a round: others say what a drag does.
  void SetDrag(std::function<void(const Touch&)> onDrag, std::function<void(const Touch&)> onPointerUp,
               std::function<void(const Touch&)> onPointerDown = {});
  // Where a finger that took it at `start` has brought it to `place`; all on the tray.
  static Vec2 FingerFor(Vec2 place, Vec2 start);
  void PutBack();      // if it is held or waits
  void DropWaiting();  // the board is at rest

  void OnBegin() override;
  void OnRelease() override;

  // A chain has begun: the check for an ad waits until the board has been quiet for a while.
  static void PutOffAds(float seconds);

 private:
  void OnPointerDown(const Touch& touch);
  void OnDrag(const Touch& touch);
  void OnPointerUp(const Touch& touch);
  void Drop();
  void Aim(const Ref<MergeRaycast>& target);
  Ref<MergeRaycast> BlockBelow() const;
  static Routine CheckAds();
  static inline const PerApp<double> adsTime;
  static inline const PerApp<Ref<Task>> adsCheck;

  Ref<DragComponent> cardDragComponent;
  Ref<MergeRaycast> curMerge;
  std::function<void(const Ref<MergeItemCtrl>&)> MergeAction;
  bool isHeld = false;
  Vec2 finger0, card0;            // where both were when it was taken
  std::optional<int> waitingFor;  // dropped on a block of this number while the board still moved
};

}  // namespace mergeblock
