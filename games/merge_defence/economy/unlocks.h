// Something new: a unit that the player never had, and a higher level.
#pragma once

#include "games/merge_defence/app.h"

namespace cardefender {

// Shows the new unit and pays for it: twice for a video, once in any other case.
class UnlockManager : public Panel<UnlockManager> {
 public:
  Ref<Image> icon, earningBar, speedBar, damageBar;
  Ref<Text> unitName, earning, reward;

  void UnlockItemLevel(int unitLevel);
  void DoubleReward();

 protected:
  bool MayClose() const override { return !isRunning_; }
  void OnClose() override;

 private:
  Routine Enter();
  int level_ = 0, times_ = 1;
  bool isRunning_ = false;
};

// Rewards for a new level. Levels that come while another panel is open wait for their turn.
class LevelPlayerManager : public Panel<LevelPlayerManager> {
 public:
  Ref<Object> badge;
  Ref<Text> text_level, diamonds, coins;

  void Init(int newLevel) { waiting_.push_back(newLevel); }
  void InteractDoubleReward();
  void PayAll();  // those that wait, too
  void OnFrame() override;

 protected:
  bool MayClose() const override { return !isRunning_; }
  void OnOpen() override;
  void OnClose() override;

 private:
  Routine Enter();
  int times_ = 1;
  std::vector<int> waiting_;  // the first one is shown while the panel is open
  bool isRunning_ = false;
};

}  // namespace cardefender
