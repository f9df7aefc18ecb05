// What stands around the field: amounts, cards that buy levels, boosters, the gem shop, the tutorial.
#pragma once

#include "games/idle_bounce/balls.h"
#include "kits/puzzle/levels/flight.h"

namespace duzovovav {

struct ButtonLook {
  Ref<Sprite> normal, off, pressed;
};

// The card of a ball or of the tap. All of it buys a level; held, it buys on and on.
class UpgradePanel : public Component {
 public:
  Ref<Text> textName, textLevel, textDamage, textPrice;
  Ref<Image> imageIcon;
  Ref<Object> coin, handPlace;
  Ref<Button> buttonUpgrade, buttonRect;
  Ref<Button> buttonBoost;  // for a video
  Ref<Text> textBoost;
  Ref<Object> iconBoost;
  Color colorDamageDefault, colorDamageBoosted;
  Ref<Object> bonusesPanel;                            // its running boosters; the card grows to show them
  Ref<Text> textTaps, textSpeed, textSize, textPower;  // seconds, each beside its picture
  float widthNormal = 296, widthExpanded = 460;
  // Of the buy button, where they differ: before the first level, then, and while the tutorial points at it.
  ButtonLook unlock, upgrade, tapHere;

  void Init(const Ref<Upgradeable>& upgradeable);
  const Ref<Upgradeable>& Of() const { return upgradeable_; }
  void SetTutorialText(std::string text);  // in place of the price; empty: the price
  void ReadParameters();
  void OnClickUpgrade();
  void OnClickBoost();

  void OnFrame() override;

 private:
  bool IsOwned() const;
  bool CanBuy() const;
  bool IsHeld();
  void ShowBoost();
  void ShowBonuses();
  Ref<Upgradeable> upgradeable_;
  std::string tutorialText_;
  bool isBoosted_ = false;
  float held_ = 0;                 // seconds until its next purchase count from here
  std::optional<int64_t> finger_;  // that holds it
};

// Cards in a row below the field, from one edge of the window to the other and beyond, or, in a wide window,
// all of them beside the field.
class CardShelf : public Component {
 public:
  Ref<LineLayout> row;
  Ref<Object> beside;
  void OnEnable() override { Fit(); }
  void OnFrame() override { Fit(); }

 private:
  void Fit();
};

enum Booster { kTouch, kSpeed, kIncome };
enum BuyingType { kMultiplier, kTimewarp };

// A multiplier for a while, for a video. Without a button it only tells the time.
class BoosterPanel : public Component {
 public:
  Booster booster = kTouch;
  Ref<Text> textTime;
  Ref<Button> button;
  std::string defaultTextTime;  // empty: what the text says at first
  int effectDurationSec = 30;
  int requiredUnlockedBalls = 0;  // the number of a ball, from 0
  bool countsPrestige = false;    // in that number

  void OnClickPlay();
  void OnCreate() override;
  void OnFrame() override;

 private:
  TimeBonus& Bonus() const;
};

// Something for gems.
class PanelBuyItem : public Component {
 public:
  BuyingType type = kMultiplier;
  int price = 1, value = 1;  // the multiplier's growth, or hours
  Ref<Button> buttonBuy;

  void OnClickBuy();
  void OnFrame() override;
};

// What the balls have earned while the player was away.
class PanelReturn : public Component {
 public:
  Ref<Text> textCredits;
  Ref<Button> buttonCollect, buttonCollectX2;
  Ref<Animator> animatorCounting;  // may be none; knows the bool "isCounting"
  float timeCounting = 1.5f;
  std::string coinsSuffix;  // a word behind the number

  void Show(double credits);
  bool IsWaiting() const { return creditsIncoming_ > 0; }  // to be collected
  void OnClickCollect();
  void OnClickCollectX2();
  void OnFrame() override;

 private:
  void AddCredits(int multiplier);
  double creditsIncoming_ = 0;
  float counted_ = 0;  // seconds
};

class UIController : public Latest<UIController> {
 public:
  Ref<Text> textLevel, textCredits, textCreditsAdd, textMultiplierGlobal, textCurrencyPrime, textIncome;
  Ref<Image> levelProgress;
  Ref<Button> buttonCollect;
  Ref<puzzle::FlightTarget> coins;
  Ref<PanelReturn> panelReturn;
  Ref<Object> panelTemplate;
  Ref<CardShelf> panels, prestigePanels;
  Ref<Object> tutorialPanel, handHelper, handAtCollect;
  Ref<Popup> newStart;
  Ref<Toggle> soundToggle, musicToggle;
  std::string privacyPolicy;  // a web page

  void ShowPanelReturn(double credits);  // unless there are none
  bool IsReturnWaiting() const;
  bool IsTutorialPanelActive() const { return tutorialPanel->IsActive(); }
  void EndTutorialPanel() { tutorialPanel->SetActive(false); }
  void TriggerSetCreditsSmooth() { isSetCreditsSmooth_ = true; }
  void AskForNewStart(const Ref<Upgradeable>& prestige);

  void OnClickIncomeCollect();
  void OnNewStart();
  void OnSound(bool isOn);
  void OnMusic(bool isOn);
  void OnClickPrivacyPolicy();

  void OnCreate() override;
  void OnStart() override;
  void OnFrame() override;

 private:
  void OnCreditsChanged(double credits);
  Routine CreditsSmoothSet();
  Routine ButtonCollectGray();
  Routine TutorialProcess();
  static void ReachStep(int step);                          // whoever comes back goes on there
  Routine LeadTo(int number, int level, std::string text);  // to buying that ball's next level
  Ref<Object> NextStep(const UpgradePanel& panel) const;
  void SetHelperTo(const Ref<Object>& place);  // none: away
  Ref<UpgradePanel> PanelOf(const Ref<Upgradeable>& upgradeable) const;

  double creditsBefore_ = 0, returnCredits_ = 0;
  bool isSetCreditsSmooth_ = false, isSettingNow_ = false;
  Ref<Upgradeable> asked_;
};

}  // namespace duzovovav
