// Bought time: units that shoot sooner, earnings that count more.
#pragma once

#include "games/merge_defence/app.h"

namespace cardefender {

enum class BoostKind { SpeedUp, MoreCash, MultiRewardCoins };
StoredTime& TimeOf(BoostKind kind);

// Lets what was bought work, and end in time.
class BoostClock : public Singleton<BoostClock> {
 public:
  void Refresh();
  void Add(BoostKind kind, int seconds);
  void OnCreate() override;
  void OnPause(bool paused) override;

 private:
  void Switch(float& factor, float to, ActionID told);
};

// Shows what is left of a boost, as long as there is any.
class BoostTimer : public Component {
 public:
  BoostKind kind = BoostKind::SpeedUp;
  Ref<Object> shown;
  Ref<Text> time;  // or none, as the bar
  Ref<Image> bar;
  void OnFrame() override;
};

class SpeedUpManager : public Panel<SpeedUpManager> {
 public:
  Ref<Button> videoButton, diamondButton;
  void FreeSpeedUp();
  void BuySpeedUpDiamonds();
  Vec2 GetPositionSpeedUpWithDiamonds() const { return diamondButton->object->WorldBounds().Center(); }
  void OnFrame() override;

 protected:
  void OnOpen() override;
  void OnClose() override;

 private:
  static bool IsFull();   // next to nothing more would fit in: none is sold
  bool wasIdle_ = false;  // when the panel was opened
};

class MoreCashManager : public Panel<MoreCashManager> {
 public:
  Ref<Button> button_watch_ads;
  void InteractWatchAds();
  void OnFrame() override;

 private:
  static bool IsFull() { return player->TotalTimeMoreCash.Left() >= GameConfig::TimeMoreCash / 2; }
};

// Time jumps: days of earnings at once.
class BoostManager : public Panel<BoostManager> {
 public:
  Ref<Object> list, row;  // the row is a template

 protected:
  void OnOpen() override;
};

class BoostProperty : public Component {
 public:
  Ref<Text> description_jump_time, description_value_coins, label_price_buy;
  Ref<Image> icon;
  void Init(const BoostRow& offer);
  void InteractBuy();

 private:
  const BoostRow* offer_ = nullptr;
  Amount value_;  // as it is written, whatever runs out meanwhile
};

}  // namespace cardefender
