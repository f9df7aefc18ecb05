#include "games/merge_defence/economy/missions.h"

#include "games/merge_defence/economy/rewards.h"

namespace cardefender {

namespace {
constexpr double kDay = GameConfig::MaxTimeForNextDailyQuest;
const std::vector<MissionData>& DailyQuest() { return GameData::Instance().MissionData.DailyQuest; }

// A mission of the day, or one that stays over the days and that the panel doesn't show.
const MissionData* Find(MissionId id) {
  for (const std::vector<MissionData>* missions :
       {&DailyQuest(), &GameData::Instance().MissionData.MissionData}) {
    for (const MissionData& mission : *missions) {
      if (mission._MissionId == id) return &mission;
    }
  }
  return nullptr;
}
}  // namespace

void PostMissionEvent(MissionId id, int param) {
  if (player->Level < GameConfig::UnlockMissionLevel) return;
  if (auto bus = MissionEventDispatcher::InstanceAwake()) bus->Post(id, param);
}

void MissionManager::OnCreate() {
  Panel::OnCreate();
  StartDay();
  using enum MissionId;
  for (MissionId id : {Merge, GetBonus, UpgradeItem, BuyItem, TapOnItem, TapOnBox})
    RegisterMissionEvent(id, this, [this, id](int) { Count(id); });
  Every(1, [this] { StartDay(); });
}

void MissionManager::StartDay() {
  const double today = std::floor(GetUtcTime() / kDay) * kDay, last = player->_LastTimeDailyQuest.At();
  if (last == today) return;
  player->_LastTimeDailyQuest.Set(today);
  if (last > today) return;  // the clock has been set back
  for (const MissionData& mission : DailyQuest()) {
    player->MissionLevel.Set(int(mission._MissionId), 0);
    player->MissionId.Set(int(mission._MissionId), 0);
  }
  PostActionEvent(ActionID::RefreshUICompleteMission);
  if (IsEnable()) Refresh();
}

// --- What has been done ---

MissionProperty MissionManager::GetTier(MissionId id) const {
  const MissionData* mission = Find(id);
  return mission ? mission->GetMissionProperty(player->MissionLevel.Get(int(id))) : MissionProperty();
}

bool MissionManager::IsCompleted(MissionId id) const {
  const MissionProperty tier = GetTier(id);
  return tier.Level >= 0 && GetQuantity(id) >= tier.QuantityTarget;
}

bool MissionManager::IsHaveMissionCompleted() const {
  return std::any_of(DailyQuest().begin(), DailyQuest().end(),
                     [this](const MissionData& mission) { return IsCompleted(mission._MissionId); });
}

void MissionManager::Count(MissionId id) {
  if (GetTier(id).Level < 0 || IsCompleted(id)) return;
  player->MissionId.Set(int(id), GetQuantity(id) + 1);
  PostActionEvent(ActionID::UpdateMissionValue, int(id));
  if (IsEnable()) Refresh();
  if (!IsCompleted(id)) return;
  PostActionEvent(ActionID::RefreshUICompleteMission);
  if (auto messages = MessageManager::InstanceAwake()) {
    messages->ShowNotice(Say("Text_completed_mission"), Icon("missions", id));
  }
}

void MissionManager::OnGetReward(MissionId id) {
  if (!IsCompleted(id)) return;
  const MissionProperty tier = GetTier(id);
  player->MissionLevel.Set(int(id), tier.Level + 1);
  player->MissionId.Set(int(id), 0);
  for (const MissionReward& reward : tier._MissionReward)
    PayReward(reward.RewardId, reward.Value, reward.Unit);
  PostActionEvent(ActionID::RefreshLayoutMission, int(id));
  PostActionEvent(ActionID::RefreshUICompleteMission);
  Refresh();
}

std::string MissionManager::GetDescription(MissionId id, const MissionProperty& tier) {
  static const std::map<MissionId, const char*> kTexts{
      {MissionId::Merge, "Text_description_mission_merge"},
      {MissionId::GetBonus, "Text_description_mission_get_bonus"},
      {MissionId::UpgradeItem, "Text_description_mission_upgrade_item"},
      {MissionId::BuyItem, "Text_description_mission_buy_item"},
      {MissionId::TapOnItem, "Text_description_mission_tap_item"},
      {MissionId::TapOnBox, "Text_description_mission_tap_box"}};
  auto text = kTexts.find(id);
  return text == kTexts.end() ? "" : Say(text->second, {std::to_string(tier.QuantityTarget)});
}

// --- The panel ---

// Finished ones first.
void MissionManager::Refresh() {
  std::vector<MissionId> open;
  for (const MissionData& mission : DailyQuest()) {
    if (GetTier(mission._MissionId).Level >= 0) open.push_back(mission._MissionId);
  }
  std::stable_partition(open.begin(), open.end(), [this](MissionId id) { return IsCompleted(id); });
  while (list->ChildCount() < int(DailyQuest().size())) row->Copy(list);
  for (size_t i = 0; i < DailyQuest().size(); ++i) {
    const Ref<Object> shown = list->Child(int(i));
    shown->SetActive(i < open.size());
    if (i < open.size()) shown->Get<MissionItems>()->Init(open[i], GetTier(open[i]), GetQuantity(open[i]));
  }
  outOfMissions->SetActive(open.empty());
}

void MissionManager::OnFrame() {
  if (untilReset->object->IsActive()) untilReset->text = ConvertToTime(kDay - std::fmod(GetUtcTime(), kDay));
}

void MissionItems::Init(MissionId id, const MissionProperty& tier, int done) {
  constexpr float kSmall = 0.75f;
  _MissionId = id;
  icon->sprite = Icon("missions", id);
  description->text = MissionManager::GetDescription(id, tier);
  quantity->text = Join(done, "/", tier.QuantityTarget);
  progress->fill = float(done) / float(tier.QuantityTarget);
  const bool isCompleted = done >= tier.QuantityTarget;
  claim->SetActive(isCompleted);
  mark->SetActive(isCompleted);
  // More than the row has places for stand to the left of them.
  for (size_t i = rewards.size(); i >= 2 && i < tier._MissionReward.size(); ++i) {
    const Vec2 first = rewards[0]->AnchoredPosition(), step = rewards[1]->AnchoredPosition() - first;
    rewards.push_back(rewards[0]->Copy(object));
    rewards[i]->SetAnchoredPosition(first - step * float(i - 1));
    quantity->object->SetLocalScale(kSmall);
  }
  for (size_t i = 0; i < rewards.size(); ++i) {
    const bool hasOne = i < tier._MissionReward.size() && !isCompleted;
    rewards[i]->SetActive(hasOne);
    if (!hasOne) continue;
    const MissionReward& reward = tier._MissionReward[i];
    rewards[i]->GetBelow<Image>()->sprite = Icon("rewards", reward.RewardId);
    rewards[i]->GetBelow<Text>()->text = RewardText(reward.RewardId, reward.Value, reward.Unit);
  }
}

void MissionItems::InteractClaim() {
  auto missions = MissionManager::InstanceAwake();
  if (!missions->IsCompleted(_MissionId)) return ShowMessage(Say("Text_description_mission_not_complete"));
  PlayAudioSound(SoundId::ClaimReward);
  missions->OnGetReward(_MissionId);
}

REGISTER(MissionManager, view, list, row, outOfMissions, untilReset, OnGetReward, InteractClose);
REGISTER(MissionItems, icon, progress, description, quantity, rewards, claim, mark, InteractClaim);

}  // namespace cardefender
