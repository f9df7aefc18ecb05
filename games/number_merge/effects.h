// What flies and flashes over the board. All of it gives itself back.
#pragma once

#include <string>

#include "games/number_merge/game_manager.h"

namespace mergeblock {

// What a chain has brought, in the cell that it has just emptied.
class MergeScoreCtrl : public BaseCtrl {
 public:
  static constexpr float MoveTimes = 0.7f, MoveHeight = 36;  // seconds, units
  explicit MergeScoreCtrl(int number) : BaseCtrl(EntityKind::kMergeScore), number(number) {}
  void OnBegin() override;
  void OnTick() override;

 private:
  int number;
};

// A new number that swells over its block and fades, also while the block falls.
class MergeEffectCtrl : public BaseCtrl {
 public:
  MergeEffectCtrl(int number, Ref<Object> block)
      : BaseCtrl(EntityKind::kMergeEffect), number(number), block(std::move(block)) {}
  void OnBegin() override;
  void OnLateTick() override;

 private:
  int number;
  Ref<Object> block;
};
void PlayMergeEffect(int number, const Ref<Object>& block, const Ref<Object>& parent);

// Four stars that pop out one by one and fly to where a new card appears.
class MergeStarCtrl : public BaseCtrl {
 public:
  static constexpr float AppearTimes = 0.3f, AppearInterval = 0.15f, DisappearTimes = 0.5f;
  MergeStarCtrl() : BaseCtrl(EntityKind::kMergeStar) {}
  void RunAnimation(Vec3 aim, std::function<void()> onDone);  // when the last one has arrived

 private:
  void AppearAnimation(const Ref<Object>& star, float delay, Vec3 aim, std::function<void()> onDone);
};

class EliminateEffectCtrl : public BaseCtrl {
 public:
  static constexpr float EliminateTime = 0.9f;
  EliminateEffectCtrl() : BaseCtrl(EntityKind::kEliminateEffect) {}
  void OnBegin() override;
};

// A diamond on its way to the counter.
class DiamondCtrl : public BaseCtrl {
 public:
  static constexpr float DiamondMoveTime = 0.5f;
  DiamondCtrl() : BaseCtrl(EntityKind::kDiamond) {}
  void FlyTo(Vec3 aim, std::function<void()> onDone = {});
};

}  // namespace mergeblock
