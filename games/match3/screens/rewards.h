// Gifts for coming back: coins that grow from day to day, and a wheel that turns once a day for nothing.
#pragma once

#include "games/match3/screens/popup.h"

namespace duvovorarevuvuvi {

// Days in a row climb the list of rewards; after the last one, and after a missed day, it begins anew.
class DailyRewards : public Lasting<DailyRewards> {
 public:
  static constexpr std::string_view LAST_REWARD_TIME = "LastRewardTime", LAST_REWARD = "LastReward";

  std::vector<int> rewards;  // coins of the first day, the second ...
  double timer = 0;          // the moment that counts as now; of the player's clock
  double lastRewardTime = 0;
  int lastReward = 0;                              // the last claimed day; 0: none
  int availableReward = 0;                         // the day that can be claimed now; 0: none
  Event<int> onClaimPrize, onPrizeAlreadyClaimed;  // with the day

  void CheckRewards();
  void ClaimPrize(int day);
  double SecondsToNext();  // while there is none
  void Reset();            // as if nothing had ever been claimed

  void OnFrame() override;
  void OnPause(bool paused) override;

 private:
  void KeepMoment(double moment);
  bool isInitialized_ = false;
};

class DailyRewardUI : public Component {
 public:
  Ref<Text> txtDay, txtReward;
  Ref<Image> imgBackground, picture;
  Ref<Object> check;  // on a claimed day
  int day = 0, reward = 0;
  bool isClaimed = false, isAvailable = false;
  Color availableColor, claimedColor;

  void Refresh();
};

class DailyRewardsInterface : public Popup {
 public:
  Ref<Object> dailyRewardPrefab, dailyRewardsGroup;
  Ref<Object> panelReward, btnClaim, developer;
  Ref<Text> txtReward, txtTimeDue;
  std::vector<Ref<Sprite>> pictures;  // of the days

  void OnClaimClick();
  void OnCloseRewardsClick() { panelReward->SetActive(false); }
  // For developers.
  void OnResetClick();
  void OnAdvanceDayClick() { Advance(24 * 3600); }
  void OnAdvanceHourClick() { Advance(3600); }

  void OnStart() override;
  void OnFrame() override;

 private:
  void UpdateUI();
  void Advance(double seconds);
};

}  // namespace duvovorarevuvuvi
