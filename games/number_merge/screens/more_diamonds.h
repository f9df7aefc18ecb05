// The last offer of a round: a video doubles what its diamonds have brought.
#pragma once

#include "games/number_merge/screens/pages.h"

namespace mergeblock {

class UIGameMoreGems : public BaseUIPage {
 public:
  UIGameMoreGems() : BaseUIPage(UIPageType::kPopUp, UIPageMode::kNeedBack) { restSeconds = 0.4f; }
  void OnCreate() override;
  void OnOpen() override;
  bool OnBack() override;

 private:
  void Refuse();
};

}  // namespace mergeblock
