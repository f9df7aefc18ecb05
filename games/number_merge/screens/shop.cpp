#include "games/number_merge/screens/shop.h"

#include "games/number_merge/ads.h"
#include "games/number_merge/screens/reward.h"
#include "games/number_merge/static_data.h"

namespace mergeblock {

void UIGameShop::OnCreate() {
  Bind("Static_Image_Bg/Button_Close", [this] { Close(); });
  Bind("Static_Image_Bg/Scroll View/Grid/GetCoins/Button_Buy",
       [] { AdsControl::instance->WatchVideo([] { UIGameReward::Pay(GameStaticData::FreeReward); }); });
}

bool UIGameShop::OnBack() {
  Close();
  return true;
}

}  // namespace mergeblock
