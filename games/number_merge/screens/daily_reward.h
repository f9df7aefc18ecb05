// Pays for coming back: a reward for each day of a week.
#pragma once

#include "games/number_merge/screens/pages.h"

namespace mergeblock {

// Shown with the number of the day that the player has reached, from 1.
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

}  // namespace mergeblock
