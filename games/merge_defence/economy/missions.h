// Missions of the day: counters that fill while the player plays, in several tiers.
#pragma once

#include "games/merge_defence/app.h"

namespace cardefender {

// Progress and tier of each kind are what is stored; all else follows from the tables.
class MissionManager : public Panel<MissionManager> {
 public:
  Ref<Object> list, row;  // the row is a template
  Ref<Object> outOfMissions;
  Ref<Text> untilReset;

  // Of the tier that the player is in; past the last one its level is -1.
  MissionProperty GetTier(MissionId id) const;
  int GetQuantity(MissionId id) const { return player->MissionId.Get(int(id)); }
  bool IsCompleted(MissionId id) const;
  bool IsHaveMissionCompleted() const;
  static std::string GetDescription(MissionId id, const MissionProperty& tier);
  void OnGetReward(MissionId id);

  void OnCreate() override;
  void OnFrame() override;

 protected:
  void OnOpen() override { Refresh(); }

 private:
  void StartDay();  // once a day of UTC everything begins anew
  void Count(MissionId id);
  void Refresh();
};

class MissionItems : public Component {
 public:
  Ref<Image> icon, progress;
  Ref<Text> description, quantity;
  std::vector<Ref<Object>> rewards;  // each with a picture and a text
  Ref<Object> claim, mark;           // mark: what makes a finished one stand out

  void Init(MissionId id, const MissionProperty& tier, int done);
  void InteractClaim();

 private:
  MissionId _MissionId = MissionId::None;
};

}  // namespace cardefender
