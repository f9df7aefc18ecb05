// The pause.
#pragma once

#include "games/number_merge/screens/pages.h"

namespace mergeblock {

class UIGamePause : public BaseUIPage {
 public:
  UIGamePause() : BaseUIPage(UIPageType::kNormal, UIPageMode::kNeedBack) {}
  void OnCreate() override;
  bool OnBack() override;

 private:
  void StartAgain();
};

}  // namespace mergeblock
