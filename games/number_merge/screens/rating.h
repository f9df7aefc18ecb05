// Asks for a rating. Nobody sees it: showing it hides it.
#pragma once

#include "games/number_merge/screens/pages.h"

namespace mergeblock {

class UIGameEvaluate : public BaseUIPage {
 public:
  UIGameEvaluate() : BaseUIPage(UIPageType::kNormal, UIPageMode::kNeedBack) {}
  void OnCreate() override;
  void Show() override;
};

}  // namespace mergeblock
