// What the units earn, now and while the player is away.
#pragma once

#include "games/merge_defence/app.h"

namespace cardefender {

struct EarningManager {
  // With every bonus. Time away and time jumps count all units; now, those in front shoot and earn nothing.
  static Amount ProfitPerSec() { return ProfitFromRow(0); }
  static Amount ProfitPerSecNow() { return ProfitFromRow(1); }
  static Amount ProfitIn(double seconds) { return ProfitAtLeastOne().Times(seconds); }
  static std::string GetProfitPerSec() { return AppendFromCashUnit(ProfitPerSecNow(), 2); }
  static Amount GetRealEarning(Amount earned);  // with the bonuses that hold now
  static double GetEquipmentPercents(AbilityId ability);

 private:
  static Amount ProfitFromRow(int first);
  static Amount ProfitAtLeastOne();
};

// Pays for the time that the player was away: once, three times for diamonds, seven times for a video.
class OfflineManager : public Panel<OfflineManager> {
 public:
  Ref<Text> revenue, time, videoOffer, diamondOffer;

  void EnableOfflineProfit(Amount profitPerSec);
  void OnPause(bool paused) override;  // no time passes in the game behind a minimised window
  void OnFrame() override;
  void WatchAdsForRevenue();
  void UseDiamondForRevenue();

 protected:
  void OnClose() override;

 private:
  void Multiply(int times);
  Amount _RevenueOffline;
  bool isDue_ = false;  // the player is back, but busy
};

}  // namespace cardefender
