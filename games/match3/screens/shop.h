// Coins, and what they buy.
#pragma once

#include "games/match3/board/run.h"
#include "games/match3/configure.h"
#include "games/match3/saved.h"
#include "games/match3/screens/popup.h"

namespace duvovorarevuvuvi {

void AddCoins(int amount);
bool PayCoins(int cost);  // false: there are too few, and nothing is taken

// How each booster is kept and sold.
struct BoosterOffer {
  int GameData::*count;
  int Configure::*cost1, Configure::*cost2;
};
const BoosterOffer& OfferOf(BOOSTER_TYPE booster);

// A text that always says how many coins there are.
class CoinLabel : public Component {
 public:
  void OnStart() override;

 private:
  void Show();
};

// The coin shop: a video brings coins. They also come when the shop has been closed meanwhile, but not when
// the whole game has.
class ShopManager : public Popup {
 public:
  Ref<Text> rewardText;
  Ref<Button> videoButton;
  Ref<Object> offer, noVideo;  // words beside the button, by whether a video is ready

  void WatchVideoForCoinButtonClick();
  static void OnRewarded(bool b);
  void FbLoginPlusCoin() { AddCoins(Configure::instance->FBLoginCoin); }

  void OnStart() override;
  void OnFrame() override;
};

// A button that is there while a video can be watched.
class RewardedVideoCoinsButton : public Component {
 public:
  int reward = 10;
  Ref<Object> button;

  void OnClickButton();
  void Check();
  void OnEnable() override;
};

// Two packages of one booster. What was bought is used at once.
class UIBoosterPopup : public Popup {
 public:
  BOOSTER_TYPE booster = BOOSTER_TYPE::NONE;
  Ref<Text> cost1, cost2, amount1, amount2;
  Ref<PopupOpener> shopPopup;

  void BuyButtonClick(int package);
  void CloseButtonClick();
  void OnStart() override;
};

// What the player has of each booster.
class Package : public Popup {
 public:
  std::vector<Ref<Text>> counts;  // in the order of BOOSTER_TYPE
  void OnStart() override;
};

}  // namespace duvovorarevuvuvi
