// Pages that pay for coming back.
#pragma once

#include "games/number_merge/pages.h"

namespace mergeblock {

// A reward for each day of a week. Shown with the number of the day that the player has reached, from 1.
class UIGameDailyReward : public BaseUIPage {
 public:
  UIGameDailyReward() : BaseUIPage(UIPageType::kNormal, UIPageMode::kDoNothing) {}
  void OnCreate() override;
  void OnOpen() override;
  void OnTick() override;
  bool OnBack() override;  // the reward waits for the next visit to the title

 private:
  void Claim();
  Routine Collect(Ref<Object> row);
  std::map<int, Ref<Object>> dayDic;  // the rows by their day
};

// Roles to look at, and a token for a video every eight hours. There are no roles yet, so nothing opens it.
class UIGamePlayer : public BaseUIPage {
 public:
  UIGamePlayer() : BaseUIPage(UIPageType::kNormal, UIPageMode::kHideOther) {}
  void OnCreate() override;
  void OnOpen() override;
  void OnTick() override;
  bool OnBack() override;

 private:
  void WatchVideo();
  double SurplusTime() const;  // seconds until the next video
};

}  // namespace mergeblock
