#include "games/number_merge/screens/revive.h"

#include "games/number_merge/ads.h"
#include "games/number_merge/game_manager.h"
#include "games/number_merge/screens/board.h"
#include "games/number_merge/screens/shop.h"

namespace mergeblock {

void UIGameResurrection::OnCreate() {
  Bind("Static_Image_Bg/Button_WatchAds", [this] { WatchVideo(); });
  Bind("Static_Image_Bg/Button_FirstBuyRes", [this] { PayForRevive(GameStaticData::FirstRevivePrice); });
  Bind("Static_Image_Bg/Button_SecondBuyRes", [this] { PayForRevive(GameStaticData::SecondRevivePrice); });
  Bind("Static_Image_Bg/Button_Close", [this] { Refuse(); });
}

void UIGameResurrection::OnOpen() {
  constexpr Vec2 kSheet{888, 980}, kWithoutVideo{888, 830};
  const bool isFirst = Game().ReviveCount == GameStaticData::ReviveCount;
  Part("Static_Image_Bg")->SetSize(isFirst ? kSheet : kWithoutVideo);
  Part("Static_Image_Bg/Button_WatchAds")->SetActive(isFirst);
  Part("Static_Image_Bg/Button_FirstBuyRes")->SetActive(isFirst);
  Part("Static_Image_Bg/Button_SecondBuyRes")->SetActive(!isFirst);
  Part("Static_Image_Bg/Button_Close")->SetActive(false);
  curTime = 0;
  Game().isRevice = true;
}

// The offer has no end; the way out shows after a moment, so that nobody leaves by mistake.
void UIGameResurrection::OnTick() {
  if (!Game().isRevice) return;
  curTime += Time().step;
  if (curTime >= GameStaticData::ReviceCloseTimes) Part("Static_Image_Bg/Button_Close")->SetActive(true);
}

void UIGameResurrection::WatchVideo() {
  if (!AdsControl::instance->GetRewardAvailable()) return;
  Log("Show Reward Video");
  AdsControl::instance->ShowRewardedVideo("");
  ReviveCallback();
}

void UIGameResurrection::PayForRevive(int price) {
  if (player->GameToken < price) return Pages().ShowPage<UIGameShop>();
  Game().ChangeToken(-price);
  Game().curToken.CountTo(player->GameToken);
  ReviveCallback();
}

void UIGameResurrection::ReviveCallback() {
  Close();
  GameManager& game = Game();
  --game.ReviveCount;
  game.isRevice = game.isFinish = false;
  Pages().GetPage<UIGameRun>()->SupplyCardFull();
  game.isDrag = true;
}

void UIGameResurrection::Refuse() {
  Game().isRevice = false;
  Close();
  AdsControl::instance->ShowAds();
  GameSdkManager::Instance()->SDKCallBack("Interstitial Result");
}

bool UIGameResurrection::OnBack() {
  if (Part("Static_Image_Bg/Button_Close")->IsActive()) Refuse();
  return true;
}

}  // namespace mergeblock
