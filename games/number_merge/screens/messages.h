// Small pages that lie over another one.
#pragma once

#include "games/number_merge/screens/pages.h"

namespace mergeblock {

// A message, or one of the table of texts by its key, until it is touched.
class UIGameTips : public BaseUIPage {
 public:
  UIGameTips() : BaseUIPage(UIPageType::kPopUp, UIPageMode::kNeedBack) {}
  void OnCreate() override;
  void OnOpen() override;
  bool OnBack() override;
};

// Darkens everything but what stands above it.
class UIGameMask : public BaseUIPage {
 public:
  UIGameMask() : BaseUIPage(UIPageType::kFixed, UIPageMode::kNeedBack) {}
};

class UIGameLoading : public BaseUIPage {
 public:
  UIGameLoading() : BaseUIPage(UIPageType::kNormal, UIPageMode::kDoNothing) {}
  void SetSliderValue(float value);  // 0..1
};

}  // namespace mergeblock
