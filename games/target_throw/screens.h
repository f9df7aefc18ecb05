// The home screen, with a gift every few hours.
#pragma once

#include "games/target_throw/saved.h"

namespace arrows {

class MainMenu : public framework::OneOfScene<MainMenu> {
 public:
  Ref<Button> giftButton;
  Ref<Text> giftLable, bestLabel;
  Ref<Group> giftLableCanvasGroup;
  Ref<Object> giftBlackScreen, giftParticle;
  Ref<Image> selectedKnifeImage;
  Ref<Clip> giftSfx;
  int timeForNextGift = 480;                 // minutes
  int minGiftApple = 40, maxGiftApple = 70;  // below the second

  void OnGiftClick();
  void OnPlayClick() { CUtils::LoadScene(1, true); }
  void RateGame() { CUtils::RateGame(); }
  void OpenShopUI();
  void OpenSettingUI();
  void AddApples(int count) { GameManager::SetApple(GameManager::Apple() + count); }
  void OnStart() override;

 private:
  void updateGiftStatus();
  double GiftPeriod() const { return 60.0 * timeForNextGift; }  // seconds
};

}  // namespace arrows
