// No card is left: go on with new ones?
#pragma once

#include "games/number_merge/screens/pages.h"

namespace mergeblock {

class UIGameResurrection : public BaseUIPage {
 public:
  UIGameResurrection() : BaseUIPage(UIPageType::kNormal, UIPageMode::kNeedBack) {}
  void ReviveCallback();
  void OnCreate() override;
  void OnOpen() override;
  void OnTick() override;
  bool OnBack() override;

 private:
  void WatchVideo();
  void PayForRevive(int price);
  void Refuse();
  float curTime = 0;  // seconds on the screen
};

}  // namespace mergeblock
