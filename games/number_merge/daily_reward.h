// A reward for every day of a week. Nothing opens it yet.
#pragma once

#include "games/number_merge/pages.h"

namespace mergeblock {

// Shown with the number of the day that the player has reached, from 1.
class UIGameDailyReward : public BaseUIPage {
 public:
  UIGameDailyReward() : BaseUIPage(UIPageType::kNormal, UIPageMode::kDoNothing) {}
  void OnCreate() override;
  void OnOpen() override;

 private:
  void Claim();
  void ShowChecks(int from, int to, bool areShown);
  std::map<int, Ref<Object>> dayDic;  // the rows by their day
};

}  // namespace mergeblock
