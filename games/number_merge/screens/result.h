// What a round has come to.
#pragma once

#include "games/number_merge/screens/pages.h"

namespace mergeblock {

class UIGameResult : public BaseUIPage {
 public:
  UIGameResult() : BaseUIPage(UIPageType::kNormal, UIPageMode::kNeedBack) { restSeconds = 0.4f; }
  void OnCreate() override;
  void OnOpen() override;
  bool OnBack() override;

 private:
  Routine TakeSharePhoto();
  static void AskForRating();
  void Leave(int state);
};

}  // namespace mergeblock
