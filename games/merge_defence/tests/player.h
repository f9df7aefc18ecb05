// A player of the game in tests.
#pragma once

#include <gmock/gmock.h>

#include "engine/play.h"
#include "games/merge_defence/battle/enemies.h"
#include "games/merge_defence/battle/game_manager.h"
#include "games/merge_defence/economy/bonus.h"
#include "games/merge_defence/economy/boosts.h"
#include "games/merge_defence/economy/earnings.h"
#include "games/merge_defence/economy/missions.h"
#include "games/merge_defence/economy/rewards.h"
#include "games/merge_defence/economy/settings.h"
#include "games/merge_defence/economy/shop.h"
#include "games/merge_defence/economy/unlocks.h"
#include "games/merge_defence/economy/wheel.h"
#include "games/merge_defence/hud.h"
#include "games/merge_defence/loading.h"
#include "hub_services/ads/scripted_ads.h"
#include "hub_services/analytics/firebase_logger.h"
#include "hub_services/analytics/remote_values.h"

namespace cardefender {

class Player {
 public:
  explicit Player(bool skipsLessons = true, PlayOptions options = {})
      : play("merge_defence", "", std::move(options)) {
    WaitForBattle();
    if (skipsLessons) SkipLessons();
  }

  static Ref<GameManager> Game() { return GameManager::InstanceAwake(); }
  static Ref<EnemyManager> Enemies() { return EnemyManager::InstanceAwake(); }

  void WaitForBattle() {
    play.RunUntil([] {
      return *ApplicationManager::IsGameReady && !Find<LoadingManager>()->_CanvasGroup->object->IsActive();
    });
  }
  void SkipLessons() {
    play.RunUntil([this] { return play.CanTap("Skip"); });
    play.Tap("Skip");
    play.Run(0.3s);
  }
  // Taps whatever closes the panel that is open.
  void ClosePanels() {
    while (IsDialogOpen()) {
      ApplicationManager::InstanceAwake()->CloseDialog();
      play.Run(0.2s);
    }
  }
  // Hears what the helper says.
  void Listen(int texts) {
    for (int i = 0; i < texts; ++i) {
      play.RunUntil([this] { return play.IsVisible("Lessons/Board"); }, 5s);
      play.Run(2s);
      play.Tap("Lessons/Board");
      play.Run(0.7s);
    }
  }
  void WaitForHand() {
    play.RunUntil([this] { return play.IsVisible("Lessons/Hand"); }, 6s);
  }
  static void SetLevel(int level) { player->Level = player->LevelRewarded = level; }
  // Instead of what lies in the grid.
  void Fill(const std::vector<std::pair<Cell, int>>& units) {
    for (int x = 0; x < 4; ++x) {
      for (int y = 0; y < 5; ++y) PlayerData::SaveItemStatic(-1, x, y);
    }
    for (const auto& [cell, level] : units) PlayerData::SaveItemStatic(level, cell.x, cell.y);
    player->LastLevelUnlocked = player->UnitRewarded = GameConfig::TotalItem;
    play.Restart();
    WaitForBattle();
  }
  // 0: there is no unit.
  static int LevelAt(Cell cell) {
    const Ref<NodeComponent> node = Game()->NodeAt(cell);
    return node ? node->GetLevel() : 0;
  }
  Vec2 OnScreen(Vec2 world) const { return Camera::Main()->ToScreen(world); }
  // The middle of what lies there.
  Vec2 Middle(Cell cell) const { return OnScreen(Game()->cells.GetPositionWithIndex(cell) + Vec2{0, 0.45f}); }
  void TapCell(Cell cell) { play.TapAt(Middle(cell)); }
  void Drag(Cell from, Cell to) { play.DragAt(Middle(from), Middle(to), 0.15s); }

  Play play;
};

}  // namespace cardefender
