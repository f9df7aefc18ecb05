// Something new: a unit that the player never had, and a higher level.
#pragma once

#include "games/merge_defence/economy/tutorial.h"

namespace cardefender {

// Opens as soon as something is due, no other panel is open, nobody speaks and the hand is free. Pays when it
// closes, for whatever reason: twice after a video, else once. It can't be closed before it has shown what it
// has to show.
template <class T>
class RewardPanel : public Panel<T> {
 public:
  std::vector<Ref<Object>> keys;  // come when it can be closed

  void DoubleReward() {
    if (!MayClose()) return;
    WatchVideo([self = Ref(this)] {
      if (!self) return;
      self->times_ = 2;
      self->DisableHud();
    });
  }
  void OnLateFrame() override {  // what has just been let go is dropped first
    auto lessons = TutorialManager::InstanceAwake();
    const bool isSpeaking = lessons && lessons->board->object->IsActive();
    if (IsDue() && !IsDialogOpen() && !isSpeaking && !Touches().IsDown()) this->EnableHud();
  }

 protected:
  virtual bool IsDue() const = 0;
  virtual void OnGetReward(int times) = 0;
  virtual Routine Enter() = 0;
  void OnOpen() override { entering_ = this->Run(Present()); }
  void OnClose() override { OnGetReward(std::exchange(times_, 1)); }
  bool MayClose() const override { return !entering_ || !entering_->IsRunning(); }

 private:
  Routine Present() {
    for (const Ref<Object>& key : keys) {
      Tween::StopAll(key);  // of the last reward, which a quick hand has closed at once
      key->SetLocalScale(0);
    }
    co_await Enter();
    for (const Ref<Object>& key : keys)
      Tween::ScaleTo(key, 1, Durations::DurationScale)->With(Ease::kOutBack);
  }
  int times_ = 1;
  Ref<Task> entering_;
};

// A new unit.
class UnlockManager : public RewardPanel<UnlockManager> {
 public:
  Ref<Image> icon, earningBar, speedBar, damageBar;
  Ref<Text> unitName, upgrades, earning, reward;

 protected:
  bool IsDue() const override;
  void OnOpen() override;
  Routine Enter() override;
  void OnGetReward(int times) override;
};

// A new level.
class LevelPlayerManager : public RewardPanel<LevelPlayerManager> {
 public:
  Ref<Object> badge;
  Ref<Text> text_level, diamonds, coins;

 protected:
  bool IsDue() const override { return player->LevelRewarded < player->Level; }
  void OnOpen() override;
  Routine Enter() override;
  void OnGetReward(int times) override;
};

}  // namespace cardefender
