// Diamonds that have been earned.
#pragma once

#include "games/number_merge/screens/pages.h"

namespace mergeblock {

// Flies diamonds to the balance. They have been paid by then; `onOver` is called when the page closes.
class UIGameReward : public BaseUIPage {
 public:
  static void Pay(int tokens, std::function<void()> onOver = {});
  UIGameReward() : BaseUIPage(UIPageType::kNormal, UIPageMode::kNeedBack) {}
  void OnOpen() override;
  void OnTick() override;
  bool OnBack() override { return true; }

 private:
  void CoverBalance();
  Routine FlyDiamonds(int count);
  std::function<void()> onOver_;
};

}  // namespace mergeblock
