// Two shops: units with their upgrades, and equipment that helps all of them.
#pragma once

#include "games/merge_defence/app.h"

namespace cardefender {

// What things cost now: each purchase makes the next one dearer, equipment makes them cheaper.
struct Prices {
  static double Discount(AbilityId ability);  // as a part of the price
  static Amount OfUnit(int unitLevel);
  static Amount OfUpgrade(int unitLevel);
  static Amount OfEquipment(const EquipmentData& equipment);
  static Amount InCoins(const EquipmentData& equipment);  // also of what is sold for the second currency
};

// A dot on a shop's key: the player can pay now for what he could not pay for before.
class ShopNotice : public Component {
 public:
  Ref<Object> dot;
  void Arm(Amount price);
  void Hide() { dot->SetActive(false); }
  void OnCreate() override;

 private:
  void Check();
  Amount price_;
  bool isArmed_ = false;
};

// A page for each unit. The best two are sold for diamonds, those below as a rule for coins.
class ShopManager : public Panel<ShopManager> {
 public:
  Ref<Image> icon, earningBar, speedBar, damageBar, priceIcon, upgradeIcon;
  Ref<Text> unitName, number, earning, damage, upgrades, price, upgradePrice;
  Ref<Button> buy, upgrade, back, next;
  Ref<Object> buyBanner, upgradeBanner;  // discounts; each with a text
  Ref<ShopNotice> notice;
  CurrencyId currency_id = CurrencyId::Cash;  // what the others cost, and all upgrades

  void InteractBuyItems();
  void InteractUpgradeItems();
  void InteractNextItems() { Turn(+1); }
  void InteractPreviousItems() { Turn(-1); }
  Vec2 GetPositionUpgradeItems() const { return upgradePrice->object->Position().xy(); }
  void ArmNotice() { notice->Arm(Prices::OfUpgrade(level_)); }
  void OnStart() override;

 protected:
  void OnOpen() override;
  void OnClose() override;

 private:
  void Turn(int pages);
  void Refresh();
  void RefreshInteract();
  bool IsUnlocked() const { return level_ <= player->LastLevelUnlocked; }
  CurrencyId Currency() const;
  Amount Price() const;
  void Deliver();
  void Upgrade();
  int level_ = 1, last_level_buying_ = 1;  // the last one that was bought for coins
};

class EquipmentManager : public Panel<EquipmentManager> {
 public:
  Ref<Object> grid_upgrade, row;  // the row is a template
  Ref<ShopNotice> notice;
  void ArmNotice();
  void OnStart() override;

 protected:
  void OnOpen() override;
  void OnClose() override;

 private:
  void Refresh();
};

class UIEquipmentView : public Component {
 public:
  Ref<Image> picture, priceIcon;
  Ref<Text> description, level, price;
  Ref<Button> button;

  void InitUpgradeItems(const EquipmentData& equipment);
  void Refresh();
  void InteractUpgrade();

 private:
  bool IsMaxed() const;
  void Upgrade();  // it is paid for
  const EquipmentData* equipment_ = nullptr;
};

}  // namespace cardefender
