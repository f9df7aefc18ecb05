#include "games/number_merge/screens/rating.h"

#include "games/number_merge/ads.h"

namespace mergeblock {

void UIGameEvaluate::Show() {
  BaseUIPage::Show();
  gameobject->SetActive(false);
}

void UIGameEvaluate::OnCreate() {
  Bind("Static_Image_Bg/Star/Button_Ok", [this] {
    Close();
    PlatformUtil::OnGoAppStore();
  });
  Bind("Static_Image_Bg/Button_Close", [this] { Close(); });
}

}  // namespace mergeblock
