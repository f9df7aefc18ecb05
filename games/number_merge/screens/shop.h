// More diamonds, for a video.
#pragma once

#include "games/number_merge/screens/pages.h"

namespace mergeblock {

class UIGameShop : public BaseUIPage {
 public:
  UIGameShop() : BaseUIPage(UIPageType::kNormal, UIPageMode::kNeedBack) {}
  void OnCreate() override;
  bool OnBack() override;
};

}  // namespace mergeblock
