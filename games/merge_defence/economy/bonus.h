// A balloon that floats over the field every half a minute, with something in its basket.
#pragma once

#include "games/merge_defence/app.h"

namespace cardefender {

// Drifts from side to side, each way at another height.
class FxMoving : public Component {
 public:
  Vec2 _PositionStart{-4, 0}, _PositionEnd{4, 0};  // local
  float _OffsetRandomUp = 0, _OffsetRandomDown = 0;
  bool turnsRound = false;  // looks where it goes; its picture looks to the right
  Event<> OnMovingEnd;
  void OnEnable() override;
  void OnFrame() override;

 private:
  void Turn();
  bool isForward_ = false;
  float speed_ = 1;
};

// Coins are paid at a touch; what is worth more opens a panel and costs a video.
class BonusManager : public Panel<BonusManager> {
 public:
  Ref<Object> transform_bonus_coins;  // the balloon
  Ref<SpriteView> basket;
  Vec2 bonusSize{1.8f, 2.4f};
  Ref<Text> label_value_get;
  Ref<Image> rewardIcon;

  bool PostPositionBonusCoins(Vec2 touch);  // whether it was touched
  void InteractWatchAdsForReward();
  bool IsPresent() const { return isPresent_; }
  void OnStart() override { Run(Appear()); }

 protected:
  void OnClose() override;

 private:
  Routine Appear();
  void Pay();
  void Collected();
  const BonusRow* bonus_ = nullptr;
  Amount coins_;  // as they are written, whatever runs out meanwhile
  bool isPresent_ = false;
  Ref<Task> leaves_;  // after "Later"
};

}  // namespace cardefender
