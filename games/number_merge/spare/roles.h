// Roles to look at, and a token for a video every eight hours. There are no roles yet, so nothing opens it.
#pragma once

#include "games/number_merge/screens/pages.h"

namespace mergeblock {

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
