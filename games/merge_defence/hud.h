// What stands around the field: balances, keys, the next unit to buy, and the words between two rounds.
#pragma once

#include "games/merge_defence/app.h"

namespace cardefender {

// Pale until the player's level opens what is behind it.
class OpensAtLevel : public Component {
 public:
  int level = 1;
  Ref<Image> icon;
  void OnFrame() override;
};

class UIGameManager : public Singleton<UIGameManager> {
 public:
  // --- Set in the scene ---
  Ref<Text> _TextCoins, _TextDiamonds, _TextCoca, _TextProfitPerSec, _TextLevel, _TextExp, roundText;
  Ref<Image> _LevelProcess;
  Ref<Object> icon_new_mission, _FxMissionAura, wheelMark;
  Ref<Animation> wheelIcon;
  Ref<Object> transform_diamonds;  // the gem beside their number
  Ref<Object> transform_shop_button, transform_speed_up_button;
  Ref<Image> item_icon;  // quick buy
  Ref<Text> item_price_buy;
  Ref<Group> transform_game_over, transform_new_wave, gameOverWords;
  Ref<Text> text_game_over, text_description_game_over, text_description_tips_game, text_new_wave;
  Ref<Particles> confetti;            // for a round that the player never reached before
  Ref<Image> boxProgress;             // until the next free box
  std::vector<Ref<Group>> panelKeys;  // rest while a lesson is about something else

  // --- Where things fly to, and where hands point ---
  enum Place { kCoins, kDiamonds, kExp };
  static Vec2 Anchor(Place place);
  Vec2 GetPositionShopButton() const { return transform_shop_button->Position().xy(); }
  Vec2 GetPositionSpeedUpButton() const { return transform_speed_up_button->Position().xy(); }
  Vec2 GetPositionTouchBox() const { return item_icon->object->Position().xy(); }

  void UpdateTextLevel();
  void UpdateTextExp();
  void FxShakeDiamonds();
  Routine EnableNewWave(std::string text);
  Routine EnableGameOver(std::string title, std::string description);

  // --- Buttons ---
  void OpenKittyShop();    // units
  void OpenUpgradeShop();  // equipment
  void OpenSpeedUp();
  void OpenTradeCoca();
  void OpenDiamondsShop();
  void OpenWheelLucky();
  void OpenMission();
  void InteractBoostShop();
  void InteractMoreCash();
  void OpenSettings();
  void InitDataBuy(int unitLevel);
  bool CanBuy() const;
  void InteractBuyItems();

  void OnCreate() override;
  void OnStart() override;
  void OnFrame() override;

 private:
  void UpdateTextCoins();
  void UpdateTextDiamonds();
  void UpdateTextCoca();
  void UpdateTextProfitPerSec();
  void RefreshPriceBuy();
  void RefreshMissions();
  void RefreshWheel();
  void SetInteract(int can);
  template <class T>
  void Open(int fromLevel = 1);
  void DropRandomBox();
  int level_buying_ = 1;
  float untilBox_ = 0;  // seconds
  bool _IsInteractReady = true;
};

}  // namespace cardefender
