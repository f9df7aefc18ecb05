// What the units earn, now and while the player is away.
#pragma once

#include "games/merge_defence/app.h"

namespace cardefender {

struct EarningManager {
  // Of all units, also those that shoot; with every bonus.
  static Amount ProfitPerSec();
  static Amount ProfitIn(double seconds) { return ProfitAtLeastOne().Times(seconds); }
  static std::string GetProfitPerSec() { return AppendFromCashUnit(ProfitPerSec(), 2); }
  static Amount GetRealEarning(Amount earned);  // with the bonuses that hold now
  static double GetEquipmentPercents(AbilityId ability);

 private:
  static Amount ProfitAtLeastOne();
};

// Pays for the time that the player was away: once, three times for diamonds, seven times for a video.
class OfflineManager : public Panel<OfflineManager> {
 public:
  Ref<Text> revenue, time, videoOffer, diamondOffer;

  void EnableOfflineProfit(Amount profitPerSec);
  void WatchAdsForRevenue();
  void UseDiamondForRevenue();

 protected:
  void OnClose() override;

 private:
  void Multiply(int times);
  Amount _RevenueOffline;
};

}  // namespace cardefender
