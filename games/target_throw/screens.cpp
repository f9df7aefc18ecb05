#include "games/target_throw/screens.h"

#include "framework/time_span.h"
#include "games/target_throw/general.h"
#include "games/target_throw/skins.h"
#include "hub_services/ads/ads.h"
#include "kits/arcade/best_score.h"
#include "kits/arcade/screens.h"

namespace arrows {

void MainMenu::OnStart() {
  kivora::ads::ShowInterstitial();
  kivora::ads::ShowBanner();
  bestLabel->text = arcade::BestText(GameManager::HighScore());
  updateGiftStatus();
  Every(1, [this] { updateGiftStatus(); });
}

void MainMenu::updateGiftStatus() {
  constexpr float kBlink = 0.4f;
  const bool isReady = GameManager::GiftAvalible(GiftPeriod());
  giftButton->interactable = isReady;
  if (isReady) {
    giftLable->text = "READY!";
    Tween::FadeTo(giftLableCanvasGroup, 0, kBlink)->Repeat(2, true);
    return;
  }
  giftLable->text = framework::CountdownText(GameManager::RemendingTimeSpanForGift(GiftPeriod()));
}

void MainMenu::OnGiftClick() {
  const int amount = Dice().Int(minGiftApple, maxGiftApple);
  Toast::instance->ShowMessage(Join("You got ", amount, " Apples"), 1.5f);
  AddApples(amount);
  GameManager::SetNextGiftTime(App::Current().wallClock->UtcNow() + GiftPeriod());
  updateGiftStatus();
  arcade::ShowPage(giftBlackScreen, true);
  giftParticle->Copy(giftBlackScreen);
  SoundManager::PlaySingle(giftSfx);
  After(2, [this] { arcade::ShowPage(giftBlackScreen, false); });
}

void MainMenu::OpenShopUI() { KnifeShop::instance->ShowShop(); }
void MainMenu::OpenSettingUI() { SettingUI::instance->showUI(); }

REGISTER(MainMenu, giftButton, giftLable, bestLabel, giftLableCanvasGroup, giftBlackScreen, giftParticle,
         selectedKnifeImage, giftSfx, timeForNextGift, minGiftApple, maxGiftApple, OnGiftClick, OnPlayClick,
         RateGame, OpenShopUI, OpenSettingUI, AddApples);

}  // namespace arrows
