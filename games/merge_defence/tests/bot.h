// Plays by itself, with taps and drags like a player's: for balance, and to find what gets stuck.
#pragma once

#include "games/merge_defence/tests/player.h"

namespace cardefender {

class Bot : public Player {
 public:
  using Player::Player;

  void Play(double minutes) {
    for (double end = Time().now + minutes * 60; Time().now < end;) {
      play.Run(5s);
      ClosePanels();
      for (double until = Time().now + 5; Time().now < until && Act();) ClosePanels();
      if (Time().now > nextShop_) Shop();
    }
  }
  bool defends = true;  // keeps its best units in the front row

 private:
  static std::vector<Ref<NodeComponent>> Units() {
    std::vector<Ref<NodeComponent>> units = Game()->Nodes();
    std::erase_if(units, [](const Ref<NodeComponent>& node) { return !node->IsUnbox() || node->isMoving; });
    return units;
  }

  bool Act() {
    for (const Ref<NodeComponent>& node : Game()->Nodes()) {
      if (!node->IsUnbox()) return TapCell(node->cell), true;
    }
    return Merge() || Arrange() || Buy();
  }

  // The weaker twin goes where the other is.
  bool Merge() {
    const std::vector<Ref<NodeComponent>> units = Units();
    if (int(units.size()) <= Game()->cells.maxColumns) return false;
    for (size_t i = 0; i < units.size(); ++i) {
      for (size_t j = i + 1; j < units.size(); ++j) {
        if (units[i]->GetLevel() != units[j]->GetLevel() || units[i]->GetLevel() == GameConfig::TotalItem)
          continue;
        const bool isInFront = defends && units[j]->cell.y == 0;
        Drag(units[isInFront ? i : j]->cell, units[isInFront ? j : i]->cell);
        return true;
      }
    }
    return false;
  }

  // The best ones shoot.
  bool Arrange() {
    if (!defends) return false;
    std::vector<Ref<NodeComponent>> units = Units();
    std::stable_sort(units.begin(), units.end(),
                     [](auto& a, auto& b) { return a->GetLevel() > b->GetLevel(); });
    const size_t columns = size_t(Game()->cells.maxColumns);
    for (size_t i = 0; i < std::min(columns, units.size()); ++i) {
      if (units[i]->cell.y == 0) continue;
      for (int x = 0; x < int(columns); ++x) {
        Ref<NodeComponent> there = Game()->NodeAt({x, 0});
        if (there && (!there->IsUnbox() || there->isMoving || there->GetLevel() >= units[i]->GetLevel()))
          continue;
        return Drag(units[i]->cell, {x, 0}), true;
      }
    }
    return false;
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

  void Shop() {
    nextShop_ = Time().now + 120;
    for (int i = 0; i < 2; ++i) {
      int cheapest = 0;
      for (const Ref<NodeComponent>& unit : Units()) {
        const int level = unit->GetLevel();
        if (!cheapest || Prices::OfUpgrade(level) < Prices::OfUpgrade(cheapest)) cheapest = level;
      }
      if (cheapest && Prices::OfUpgrade(cheapest) < player->Coins.Times(0.4)) {
        ApplicationManager::InstanceAwake()->IsMinusCurrency(Prices::OfUpgrade(cheapest), CurrencyId::Cash);
        player->ShopItemUpgradeProfitPercent.Set(cheapest - 1,
                                                 player->GetNumberUpgradeItemProfitCoefficient(cheapest) + 1);
      }
    }
  }
  double nextShop_ = 20;
};

}  // namespace cardefender
