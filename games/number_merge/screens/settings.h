// Switches for music, sounds and vibration.
#pragma once

#include "games/number_merge/screens/pages.h"

namespace mergeblock {

class UIGameSetting : public BaseUIPage {
 public:
  UIGameSetting() : BaseUIPage(UIPageType::kNormal, UIPageMode::kHideOther) {}
  void OnCreate() override;
  void OnOpen() override;
  bool OnBack() override;
};

}  // namespace mergeblock
