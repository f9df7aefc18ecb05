// The title: the way into a round, and what the player has reached.
#pragma once

#include "games/number_merge/screens/pages.h"

namespace mergeblock {

class UIGameStart : public BaseUIPage {
 public:
  UIGameStart() : BaseUIPage(UIPageType::kNormal, UIPageMode::kHideOther) { restSeconds = 0.25f; }
  void OnCreate() override;
  void OnOpen() override;
  void OnTick() override;
  void Refresh() override;
  void Hide() override;
  void OnRelease() override;

 private:
  Ref<Text> tokenText;
};

}  // namespace mergeblock
