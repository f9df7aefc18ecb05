#include "games/number_merge/screens/more_diamonds.h"

#include "games/number_merge/ads.h"
#include "games/number_merge/game_manager.h"
#include "games/number_merge/run.h"

namespace mergeblock {

void UIGameMoreGems::OnCreate() {
  Bind("Static_Image_Bg/Button_WatchAds",
       [] { AdsControl::instance->ShowRewardedVideo(GameSdkManager::DoubleToken); });
  Bind("Static_Image_Bg/Button_Close", [this] { Refuse(); });
}

void UIGameMoreGems::OnOpen() {
  Part<Text>("Static_Image_Bg/Text_Num")->text = Join("+", Game().rewardDiamond);
}

void UIGameMoreGems::Refuse() {
  Game().rewardDiamond = 0;
  EnterState(GameStateEnum::kOver);
  Close();
}

bool UIGameMoreGems::OnBack() {
  Refuse();
  return true;
}

}  // namespace mergeblock
