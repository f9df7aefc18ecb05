// Plays by itself, with taps and drags like a player's: for balance, and to find what gets stuck.
#pragma once

#include "games/merge_defence/tests/player.h"

namespace cardefender {

// How somebody plays.
struct Habits {
  double watches = 5, acts = 5;  // seconds in turn: looks at the battle, then is busy with the grid
  double hand = 0;               // seconds from one act to the next
  double shopEvery = 120;        // seconds
  int upgrades = 2;              // at most, each time
  bool defends = true;           // keeps its best units in the front row
  int spares = 0;                // but so many of them may earn while rounds are won
  bool savesDiamonds = false;    // for time jumps; else it buys its best unit once more
};

class Bot : public Player {
 public:
  explicit Bot(PlayOptions options = {}) : Player(true, std::move(options)) { NoteLosses(); }
  Habits habits;
  int lostRounds = 0;

  void Play(double minutes) {
    for (double end = Time().now + minutes * 60; Time().now < end;) {
      Run(habits.watches);
      LookAtRounds();
      for (double until = Time().now + habits.acts; Time().now < until && Act();) Run(habits.hand);
      if (Time().now > nextShop_) Shop();
    }
  }

  // The program is closed for a while.
  void Leave(double seconds) {
    play.Close();
    play.wallClock().Advance(seconds);
    play.Restart();
    WaitForBattle();
    if (player->Diamonds >= GameConfig::DiamondUseForRevenueOffline)
      OfflineManager::InstanceAwake()->UseDiamondForRevenue();
    ClosePanels();
    NoteLosses();
    page_ = 1;
    nextShop_ = 20;
  }

 private:
  void Run(double seconds) {
    play.Run(std::chrono::duration<double>(seconds));
    ClosePanels();
  }

  void NoteLosses() {
    Game()->trigger_collider_box_death->_OnTriggerEnter.Add([this](const Ref<Object>&) { hasLost_ = true; });
  }
  // The best units go back to the front after a loss.
  void LookAtRounds() {
    const int round = player->LevelRound;
    if (std::exchange(hasLost_, false)) {
      ++lostRounds;
      wins_ = -2;
      spared_ = std::max(0, spared_ - 2);
    } else if (round > round_ && ++wins_ % 2 == 0) {
      spared_ = std::min(spared_ + 1, habits.spares);
    }
    round_ = round;
  }

  // --- The grid ---

  static std::vector<Ref<NodeComponent>> Units() {
    std::vector<Ref<NodeComponent>> units = Game()->Nodes();
    std::erase_if(units, [](const Ref<NodeComponent>& node) { return !node->IsUnbox() || node->isMoving; });
    return units;
  }

  bool Act() {
    for (const Ref<NodeComponent>& node : Game()->Nodes()) {
      if (!node->IsUnbox()) return TapCell(node->cell), true;
    }
    return Merge() || Arrange() || CatchBalloon() || Buy() || TapUnit();
  }

  // The weaker twin goes where the other is.
  bool Merge() {
    const std::vector<Ref<NodeComponent>> units = Units();
    if (int(units.size()) <= Game()->cells.maxColumns) return false;
    for (size_t i = 0; i < units.size(); ++i) {
      for (size_t j = i + 1; j < units.size(); ++j) {
        if (units[i]->GetLevel() != units[j]->GetLevel() || units[i]->GetLevel() == GameConfig::TotalItem)
          continue;
        const bool isInFront = habits.defends && units[j]->cell.y == 0;
        Drag(units[isInFront ? i : j]->cell, units[isInFront ? j : i]->cell);
        return true;
      }
    }
    return false;
  }

  // The best ones shoot, but for those that are spared.
  bool Arrange() {
    if (!habits.defends) return false;
    std::vector<Ref<NodeComponent>> units = Units();
    std::stable_sort(units.begin(), units.end(),
                     [](auto& a, auto& b) { return a->GetLevel() > b->GetLevel(); });
    const int columns = Game()->cells.maxColumns;
    const int spared = std::clamp(int(units.size()) - columns, 0, spared_);
    units.erase(units.begin(), units.begin() + spared);
    if (int(units.size()) > columns) units.resize(size_t(columns));
    auto isWanted = [&](const Ref<NodeComponent>& unit) {
      return std::any_of(units.begin(), units.end(),
                         [&](auto& one) { return one == unit || one->GetLevel() == unit->GetLevel(); });
    };
    for (const Ref<NodeComponent>& unit : units) {
      if (unit->cell.y == 0) continue;
      for (int x = 0; x < columns; ++x) {
        Ref<NodeComponent> there = Game()->NodeAt({x, 0});
        if (there && (!there->IsUnbox() || there->isMoving || isWanted(there))) continue;
        return Drag(unit->cell, {x, 0}), true;
      }
    }
    return false;
  }

  bool CatchBalloon() {
    auto bonus = BonusManager::InstanceAwake();
    return bonus->PostPositionBonusCoins(bonus->transform_bonus_coins->Position().xy());
  }

  bool Buy() {
    const int best = std::max(1, player->LastLevelUnlocked - 2);
    if (!Game()->IsFreeIndexGrid()) return ThrowAway();
    for (int level = best; level >= std::max(1, best - 6); --level) {
      if (player->Coins.Times(0.25) < Prices::OfUnit(level) && level > std::max(1, best - 6)) continue;
      if (player->Coins < Prices::OfUnit(level)) return false;
      UIGameManager::InstanceAwake()->InitDataBuy(level);
      play.Tap("Screen/Buy");
      return true;
    }
    return false;
  }

  bool ThrowAway() {
    std::vector<Ref<NodeComponent>> units = Units();
    if (units.empty()) return false;
    auto weakest = std::min_element(units.begin(), units.end(),
                                    [](auto& a, auto& b) { return a->GetLevel() < b->GetLevel(); });
    play.DragAt(Middle((*weakest)->cell), play.ScreenPlace("Screen/Buy"), 0.15s);
    return true;
  }

  // While there is nothing better to do.
  bool TapUnit() {
    const std::vector<Ref<NodeComponent>> units = Units();
    if (habits.hand == 0 || units.empty()) return false;
    return TapCell(Dice().Pick(units)->cell), true;
  }

  // --- The shops: it knows the way, so their panels stay closed ---

  void Shop() {
    nextShop_ = Time().now + habits.shopEvery;
    ClaimMissions();
    SpinWheel();
    SpendDiamonds();
    for (int i = 0; i < habits.upgrades && (BuyEquipment() || BuyUpgrade()); ++i) {
    }
    ClosePanels();
  }

  static bool IsCheap(Amount price) { return price < player->Coins.Times(0.4); }

  Ref<ShopManager> TurnTo(int unitLevel) {
    auto shop = ShopManager::InstanceAwake();
    for (; page_ < unitLevel; ++page_) shop->InteractNextItems();
    for (; page_ > unitLevel; --page_) shop->InteractPreviousItems();
    return shop;
  }

  // What adds most to the earnings for its price.
  bool BuyUpgrade() {
    int choice = 0;
    double most = 0;
    std::map<int, int> count;
    for (const Ref<NodeComponent>& unit : Units()) {
      const int level = unit->GetLevel();
      const Amount price = Prices::OfUpgrade(level);
      const Amount profit = unit->_ItemNodeData->Profit(player->GetNumberUpgradeItemProfitCoefficient(level))
                                .Times(++count[level]);
      const double worth = profit.In(price.unit) / price.value;
      if (IsCheap(price) && worth > most) most = worth, choice = level;
    }
    if (choice) TurnTo(choice)->InteractUpgradeItems();
    return choice;
  }

  static bool BuyEquipment() {
    const std::vector<EquipmentData>& all = GameData::Instance().EquipmentGroupData;
    for (size_t i = 0; i < all.size(); ++i) {
      const int owned = player->GetEquipmentUpgrade(all[i].AbilityId);
      const bool isForSale =
          player->Level >= all[i].UpgradeFromLevel && (!all[i].MaxLevel || owned < all[i].MaxLevel);
      const Amount coins = Prices::InCoins(all[i]);
      if (!isForSale || !IsCheap(coins)) continue;
      if (all[i].CurrencyId == CurrencyId::Coca) {  // it exchanges as much as it needs
        ApplicationManager::InstanceAwake()->IsMinusCurrency(coins, CurrencyId::Cash);
        player->Coca.AddValue(Prices::OfEquipment(all[i]));
      }
      EquipmentManager::InstanceAwake()->EnableHud();
      EquipmentManager::InstanceAwake()
          ->grid_upgrade->Child(int(i))
          ->Get<UIEquipmentView>()
          ->InteractUpgrade();
      return true;
    }
    return false;
  }

  static void ClaimMissions() {
    auto missions = MissionManager::InstanceAwake();
    for (const MissionData& mission : GameData::Instance().MissionData.DailyQuest)
      missions->OnGetReward(mission._MissionId);
  }

  static void SpinWheel() {
    if (player->Level < GameConfig::UnlockLuckyWheelLevel || player->Diamonds < GameConfig::DiamondsForSpin)
      return;
    auto wheel = WheelLuckyManager::InstanceAwake();
    wheel->EnableHud();
    wheel->DoSpinLuckyGem();
    wheel->DisableHud();  // pays what it would have stopped at
  }

  void SpendDiamonds() {
    const int best = player->LastLevelUnlocked, price = GameData::Instance().GetDiamondPrice(best);
    if (!habits.savesDiamonds) {
      if (best < GameConfig::TotalItem && player->Diamonds >= price + 10) TurnTo(best)->InteractBuyItems();
    } else if (player->Diamonds >= GameData::Instance().BoostData[0].price_diamonds) {
      BoostManager::InstanceAwake()->EnableHud();
      Find<BoostProperty>()->InteractBuy();
    }
  }

  double nextShop_ = 20;
  int page_ = 1;  // of the shop
  bool hasLost_ = false;
  int round_ = 1, wins_ = 0, spared_ = 0;
};

}  // namespace cardefender
