#include "games/merge_defence/economy/shop.h"

#include "games/merge_defence/battle/effects.h"
#include "games/merge_defence/battle/game_manager.h"
#include "games/merge_defence/economy/earnings.h"
#include "games/merge_defence/hud.h"

namespace cardefender {

// --- Prices ---

double Prices::Discount(AbilityId ability) { return EarningManager::GetEquipmentPercents(ability) / 100; }

Amount Prices::OfUnit(int unitLevel) {
  const ItemNodeData& unit = GameData::Instance().GetDataItemWithLevel(unitLevel);
  const int bought = player->GetNumberBuyItemProfitCoefficient(unitLevel);
  return Amount{unit.Prices, unit.PricesUnit}.Times((1 - Discount(AbilityId::DiscountBuy)) *
                                                    std::pow(double(unit.PricesCoefficient), bought));
}

Amount Prices::OfUpgrade(int unitLevel) {
  const ItemNodeData& unit = GameData::Instance().GetDataItemWithLevel(unitLevel);
  const int bought = player->GetNumberUpgradeItemProfitCoefficient(unitLevel);
  return Amount{unit.PricesUpgrade, unit.PricesUnitUpgrade}.Times(
      (1 - Discount(AbilityId::DiscountUpgradeItems)) *
      std::pow(double(unit.PriceUpgradeCoefficient), bought));
}

Amount Prices::OfEquipment(const EquipmentData& equipment) {
  const int level = player->GetEquipmentUpgrade(equipment.AbilityId);
  return Amount{equipment.Price, equipment.PriceUnit}.Times(
      std::pow(double(equipment.PriceCoefficient), level));
}

Amount Prices::InCoins(const EquipmentData& equipment) {
  const Amount price = OfEquipment(equipment);
  return equipment.CurrencyId == CurrencyId::Coca ? price.Times(GameConfig::CoinExchange) : price;
}

// --- Dots ---

void ShopNotice::OnCreate() { RegisterActionEvent(ActionID::RefreshUICoins, this, &ShopNotice::Check); }

void ShopNotice::Arm(Amount price) {
  price_ = price;
  isArmed_ = player->Coins < price || Dice().Chance(0.5);
}

void ShopNotice::Check() {
  if (!isArmed_ || player->Coins < price_) return;
  isArmed_ = false;
  dot->SetActive(true);
}

namespace {
// Whichever shop is left: what came to its own dot while it was open has been seen.
void LeaveShop(const Ref<ShopNotice>& seen) {
  seen->Hide();
  if (auto units = ShopManager::InstanceAwake()) units->ArmNotice();
  if (auto equipment = EquipmentManager::InstanceAwake()) equipment->ArmNotice();
}
}  // namespace

// --- Units ---

void ShopManager::OnStart() {
  ArmNotice();
  RegisterActionEvent(ActionID::RefreshUICoins, this, &ShopManager::RefreshInteract);
}

void ShopManager::OnOpen() {
  notice->Hide();
  Refresh();
}

void ShopManager::OnClose() {
  LeaveShop(notice);
  if (auto hud = UIGameManager::InstanceAwake()) hud->InitDataBuy(last_level_buying_);
}

void ShopManager::Turn(int pages) {
  level_ = std::clamp(level_ + pages, 1, GameConfig::TotalItem);
  Refresh();
}

CurrencyId ShopManager::Currency() const {
  constexpr int kForDiamonds = 2;
  return level_ > player->LastLevelUnlocked - kForDiamonds ? CurrencyId::Diamonds : currency_id;
}

// Of something that is not for sale it is below 0.
Amount ShopManager::Price() const {
  if (Currency() != CurrencyId::Diamonds) return Prices::OfUnit(level_);
  return {double(GameData::Instance().GetDiamondPrice(level_))};
}

namespace {
bool CanPay(Amount cost, CurrencyId currency) {
  if (currency == CurrencyId::Ads || currency == CurrencyId::Lock) return currency == CurrencyId::Ads;
  return cost <= (currency == CurrencyId::Cash   ? Amount(player->Coins)
                  : currency == CurrencyId::Coca ? Amount(player->Coca)
                                                 : Amount{double(player->Diamonds)});
}
std::string PriceText(Amount cost, CurrencyId currency) {
  if (currency == CurrencyId::Ads || currency == CurrencyId::Lock) return "";
  return currency == CurrencyId::Cash ? AppendFromCashUnit(cost) : AppendFromUnit(cost);
}
Ref<Sprite> PriceIcon(CurrencyId currency) {
  if (currency == CurrencyId::Ads) return Picture("common/icons/video");
  return currency == CurrencyId::Lock ? Picture("common/icons/lock") : Icon("currency", currency);
}

template <class Shop>
void Pay(Shop* shop, Amount cost, CurrencyId currency, void (Shop::*deliver)()) {
  auto app = ApplicationManager::InstanceAwake();
  if (currency == CurrencyId::Ads) {
    return WatchVideo([shop = Ref(shop), deliver] {
      if (shop) std::invoke(deliver, *shop);
    });
  }
  if (!app->IsMinusCurrency(cost, currency)) return app->AlertNotEnoughCurrency(currency);
  std::invoke(deliver, shop);
}
}  // namespace

void ShopManager::Refresh() {
  const GameData& data = GameData::Instance();
  const bool isKnown = IsUnlocked();
  auto known = [isKnown](const std::string& text) { return isKnown ? text : std::string("????"); };
  auto showDiscount = [isKnown](const Ref<Object>& banner, AbilityId ability) {
    const double discount = Prices::Discount(ability) * 100;
    banner->SetActive(isKnown && discount > 0);
    banner->GetBelow<Text>()->text = Say("Text_label_discount_value", {FormatNumber(discount, "0.00")});
  };
  const ItemShopProperty bars = isKnown ? data.GetShopItem(level_) : ItemShopProperty();
  const int upgraded = player->GetNumberUpgradeItemProfitCoefficient(level_);
  const BulletsData& bullet = data.GetBullets(level_);
  const Amount hit =
      Amount{bullet.Damage, bullet.DamageUnit}.Times(std::pow(double(bullet.DamageCoefficient), upgraded));

  icon->sprite = UnitPicture(level_);
  icon->color = isKnown ? kWhite : Color::Hex(0x2B3052);
  earningBar->fill = bars.Earning;
  speedBar->fill = bars.Speed;
  damageBar->fill = bars.Damage;
  number->text = Join(level_, "/", GameConfig::TotalItem);
  back->interactable = level_ > 1;
  next->interactable = level_ < GameConfig::TotalItem;
  unitName->text = known(ApplicationLanguage::InstanceAwake()->GetItemName(level_));
  earning->text = known(Say("Text_description_earning_each_sec",
                            {AppendFromUnit(data.GetDataItemWithLevel(level_).Profit(upgraded), 2)}));
  damage->text = known(Say("Text_description_damage_each_hit", {AppendFromUnit(hit, 2)}));
  upgrades->text = known(Say("Text_description_lv", {std::to_string(upgraded)}));
  const bool isForDiamonds = Currency() == CurrencyId::Diamonds;
  price->text = known(PriceText(Price(), Currency()));
  priceIcon->sprite = PriceIcon(Currency());
  buy->spends = isForDiamonds;  // coins may be spent as fast as one taps
  upgradePrice->text = known(PriceText(Prices::OfUpgrade(level_), currency_id));
  upgradeIcon->sprite = PriceIcon(currency_id);
  showDiscount(buyBanner, isForDiamonds ? AbilityId::None : AbilityId::DiscountBuy);
  showDiscount(upgradeBanner, AbilityId::DiscountUpgradeItems);
  RefreshInteract();
}

void ShopManager::RefreshInteract() {
  if (!IsEnable()) return;
  buy->interactable = IsUnlocked() && Price().IsSound() && CanPay(Price(), Currency());
  upgrade->interactable = IsUnlocked() && CanPay(Prices::OfUpgrade(level_), currency_id);
}

void ShopManager::InteractBuyItems() {
  if (!IsUnlocked()) return;
  if (!GameManager::InstanceAwake()->IsFreeIndexGrid())
    return ShowMessage(Say("Text_description_no_more_park"));
  Pay(this, Price(), Currency(), &ShopManager::Deliver);
}

void ShopManager::Deliver() {
  const CurrencyId currency = Currency();
  player->ShopItemProfitPercent.Set(level_ - 1, player->GetNumberBuyItemProfitCoefficient(level_) + 1);
  if (currency == CurrencyId::Cash) last_level_buying_ = level_;
  GameManager::InstanceAwake()->SetBoxReward(level_);
  PostMissionEvent(MissionId::BuyItem);
  ShowEffect(currency == CurrencyId::Cash ? PoolId::FxTapUpgrade : PoolId::FxTapDiamonds,
             priceIcon->object->Position().xy());
  Refresh();
}

void ShopManager::InteractUpgradeItems() {
  if (IsUnlocked()) Pay(this, Prices::OfUpgrade(level_), currency_id, &ShopManager::Upgrade);
}

void ShopManager::Upgrade() {
  constexpr double kTalks = 0.3;
  player->ShopItemUpgradeProfitPercent.Set(level_ - 1,
                                           player->GetNumberUpgradeItemProfitCoefficient(level_) + 1);
  PostActionEvent(ActionID::RefreshUpgradeItems, level_);
  PostActionEvent(ActionID::UpdateEarningCoins);
  PostMissionEvent(MissionId::UpgradeItem);
  if (Dice().Chance(kTalks)) PlayAudioSound(SoundId::ItemTouchTalk);
  ShowUpgraded(icon->object);
  ShowEffect(PoolId::FxTapUpgrade, upgradePrice->object->Position().xy());
  Refresh();
}

// --- Equipment ---

void EquipmentManager::OnStart() { ArmNotice(); }

void EquipmentManager::OnOpen() {
  notice->Hide();
  Refresh();
}

void EquipmentManager::OnClose() { LeaveShop(notice); }

void EquipmentManager::Refresh() {
  const std::vector<EquipmentData>& all = GameData::Instance().EquipmentGroupData;
  while (grid_upgrade->ChildCount() < int(all.size())) row->Copy(grid_upgrade);
  for (size_t i = 0; i < all.size(); ++i) {
    grid_upgrade->Child(int(i))->Get<UIEquipmentView>()->InitUpgradeItems(all[i]);
  }
}

// The cheapest counts, in coins.
void EquipmentManager::ArmNotice() {
  Amount cheapest;
  for (const EquipmentData& equipment : GameData::Instance().EquipmentGroupData) {
    const Amount price = Prices::InCoins(equipment);
    if (cheapest.value == 0 || price <= cheapest) cheapest = price;
  }
  notice->Arm(cheapest);
}

void UIEquipmentView::InitUpgradeItems(const EquipmentData& equipment) {
  if (!equipment_) {
    RegisterActionEvent(ActionID::RefreshUICoins, this, &UIEquipmentView::Refresh);
    RegisterActionEvent(ActionID::RefreshUICoca, this, &UIEquipmentView::Refresh);
  }
  equipment_ = &equipment;
  picture->sprite = Icon("equipment", equipment.AbilityId);
  Refresh();
}

bool UIEquipmentView::IsMaxed() const {
  return equipment_->MaxLevel > 0 &&
         player->GetEquipmentUpgrade(equipment_->AbilityId) >= equipment_->MaxLevel;
}

void UIEquipmentView::Refresh() {
  static const std::map<AbilityId, const char*> kTexts{
      {AbilityId::IncreaseEarnCoins, "Text_description_equip_earning"},
      {AbilityId::DiscountBuy, "Text_description_equip_discount_buy"},
      {AbilityId::DiscountUpgradeItems, "Text_description_equip_discount_upgrade"},
      {AbilityId::IncreaseCritAmount, "Text_description_equip_crit_amount"},
      {AbilityId::IncreaseCritRate, "Text_description_equip_crit_rate"},
      {AbilityId::IncreaseDamage, "Text_description_equip_increase_damage"}};
  if (!object->IsActive()) return;
  const AbilityId ability = equipment_->AbilityId;
  if (auto text = kTexts.find(ability); text != kTexts.end()) {
    // What the player has after the purchase.
    const double percents =
        EarningManager::GetEquipmentPercents(ability) + (IsMaxed() ? 0 : equipment_->UpgradeValue);
    description->text = Say(text->second, {AppendFromUnit({percents}, 2)});
  }
  level->text = Say("Text_description_lv", {std::to_string(player->GetEquipmentUpgrade(ability))});
  priceIcon->object->SetActive(!IsMaxed());
  const Amount cost = Prices::OfEquipment(*equipment_);
  const int opens = equipment_->UpgradeFromLevel;
  const CurrencyId currency = player->Level < opens ? CurrencyId::Lock : equipment_->CurrencyId;
  priceIcon->sprite = PriceIcon(currency);
  price->text = player->Level < opens ? Say("Text_description_lv", {std::to_string(opens)})
                : IsMaxed()           ? Say("Text_label_max")
                                      : PriceText(cost, currency);
  button->interactable = !IsMaxed() && CanPay(cost, currency);
}

void UIEquipmentView::InteractUpgrade() {
  auto app = ApplicationManager::InstanceAwake();
  if (IsMaxed() || app->AlertLevelRequire(equipment_->UpgradeFromLevel)) return;
  Pay(this, Prices::OfEquipment(*equipment_), equipment_->CurrencyId, &UIEquipmentView::Upgrade);
}

void UIEquipmentView::Upgrade() {
  const int ability = int(equipment_->AbilityId);
  player->EquipmentUpgrade.Set(ability, player->EquipmentUpgrade.Get(ability) + 1);
  PostActionEvent(ActionID::UpdateEarningCoins);
  PostActionEvent(ActionID::UpdateDiscountBuy);
  PostActionEvent(ActionID::RefreshEquipmentData);
  ShowUpgraded(picture->object, {0.75f, 0});  // the word stays on the window
  ShowEffect(PoolId::FxTapUpgrade, button->object->WorldBounds().Center());
  Refresh();
}

REGISTER(ShopNotice, dot);
REGISTER(ShopManager, view, icon, earningBar, speedBar, damageBar, priceIcon, upgradeIcon, unitName, number,
         earning, damage, upgrades, price, upgradePrice, buy, upgrade, back, next, buyBanner, upgradeBanner,
         notice, currency_id, InteractBuyItems, InteractUpgradeItems, InteractNextItems,
         InteractPreviousItems, InteractClose);
REGISTER(EquipmentManager, view, grid_upgrade, row, notice, InteractClose);
REGISTER(UIEquipmentView, picture, priceIcon, description, level, price, button, InteractUpgrade);

}  // namespace cardefender
