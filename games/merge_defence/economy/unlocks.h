// Something new: a unit that the player never had, and a higher level.
#pragma once

#include "games/merge_defence/app.h"

namespace cardefender {

// Pays when it closes, for whatever reason: twice after a video, else once. It can't be closed before it has
// shown what it has to show.
template <class T>
class RewardPanel : public Panel<T> {
 public:
  void DoubleReward() {
    if (isEntering_) return;
    WatchVideo([this] {
      times_ = 2;
      this->DisableHud();
    });
  }

 protected:
  bool MayClose() const override { return !isEntering_; }
  int TakeTimes() { return std::exchange(times_, 1); }
  bool isEntering_ = false;

 private:
  int times_ = 1;
};

// Shows a new unit.
class UnlockManager : public RewardPanel<UnlockManager> {
 public:
  Ref<Image> icon, earningBar, speedBar, damageBar;
  Ref<Text> unitName, earning, reward;

  void UnlockItemLevel(int unitLevel);

 protected:
  void OnClose() override;

 private:
  Routine Enter();
  int level_ = 0;
};

// Rewards for a new level. Levels that come while another panel is open wait for their turn.
class LevelPlayerManager : public RewardPanel<LevelPlayerManager> {
 public:
  Ref<Object> badge;
  Ref<Text> text_level, diamonds, coins;

  void Init(int newLevel) { waiting_.push_back(newLevel); }
  void PayAll();  // those that wait, too
  void OnFrame() override;

 protected:
  void OnOpen() override;
  void OnClose() override;

 private:
  Routine Enter();
  std::vector<int> waiting_;  // the first one is shown while the panel is open
};

}  // namespace cardefender
