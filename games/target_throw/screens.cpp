#include "games/target_throw/screens.h"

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
  const bool isReady = GameManager::GiftAvalible();
  giftButton->interactable = isReady;
  if (isReady) {
    giftLable->text = "READY!";
    Tween::FadeTo(giftLableCanvasGroup, 0, kBlink)->Repeat(2, true);
    return;
  }
  const int seconds = int(GameManager::RemendingTimeSpanForGift());
  auto twoDigits = [](int number) { return Join(number < 10 ? "0" : "", number); };
  giftLable->text =
      Join(twoDigits(seconds / 3600), ":", twoDigits(seconds / 60 % 60), ":", twoDigits(seconds % 60));
}

void MainMenu::OnGiftClick() {
  const int amount = Dice().Int(minGiftApple, maxGiftApple);
  Toast::instance->ShowMessage(Join("You got ", amount, " Apples"), 1.5f);
  AddApples(amount);
  GameManager::SetNextGiftTime(App::Current().wallClock->UtcNow() + timeForNextGift * 60);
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
