// Diamonds for videos, gears for coins, and the lucky wheel.
#pragma once

#include "games/merge_defence/app.h"

namespace cardefender {

// A few diamonds for a video, every two minutes.
class DiamondManager : public Panel<DiamondManager> {
 public:
  int value = 3;
  Ref<Text> amount, nextTime;
  Ref<Button> watch;
  void DoBuy();
  void OnFrame() override;

 private:
  static int SecondsLeft();
};

// Buys the second currency with coins.
class CocaManager : public Panel<CocaManager> {
 public:
  Ref<Text> amount, price;
  Ref<Button> exchange;

  void PlusValue();
  void MinusValue();
  void MinValue();
  void MaxValue();
  void ExchangeValue();
  // Coins come in meanwhile, and a lost round takes some.
  void OnFrame() override {
    if (IsEnable()) Set(_ExchangeValue);
  }

 protected:
  void OnOpen() override { MinValue(); }

 private:
  void Set(Amount coca);
  Amount Price() const { return _ExchangeValue.Times(GameConfig::CoinExchange); }
  Amount _ExchangeValue;
};

class WheelLuckyManager : public Panel<WheelLuckyManager> {
 public:
  Ref<Object> disc, pointer, segment;  // segment: the template of a prize on the disc
  Ref<Object> prize;                   // what has been won
  Ref<Image> prizeIcon;
  Ref<Text> prizeText, turnsText, nextTurn, videoText;
  Ref<Button> videoButton, diamondButton;
  Ref<Object> close;
  float _SpeedRotation = 9;  // degrees a frame
  int _MaxRoundRotation = 4;

  void DoSpinLuckyWheel();
  void DoSpinLuckyGem();
  void TapToGetReward();
  bool IsBusy() const { return reward_; }
  static bool HasTurn() { return player->_LastNumberTurnSpin > 0; }
  void OnStart() override;
  void OnFrame() override;

 protected:
  bool MayClose() const override { return !IsBusy(); }
  void OnClose() override { PayPrize(); }

 private:
  void RefreshTime();
  void DoSpin();
  Routine Turn(int index);
  void PayPrize();
  const WheelRow* reward_ = nullptr;  // from the spin until it is paid
};

}  // namespace cardefender
