#include "kits/puzzle_spare/achievements.h"

#include "engine/scene/data.h"
#include "kits/puzzle/cutils.h"

namespace puzzle {

namespace {

std::string KeyOf(std::string_view id) { return Join("achievement_", id); }

}  // namespace

Achievement Achievements::ParseAchievement(const Data& node) {
  return {.id = node.at("id").get<std::string>(),
          .description = node.value("description", ""),
          .icon = node.value("icon", ""),
          .type = node.value("type", ""),
          .isUnlocked = node.value("isUnlocked", false),
          .totalStep = node.value("totalStep", 1),
          .currentStep = node.value("currentStep", 0),
          .reward = {node.value("reward_type", ""), node.value("reward_number", 0),
                     node.value("isRewardReceived", false)}};
}
void Achievements::SaveAchievement(const Achievement& a) {
  const Data node{{"id", a.id},
                  {"description", a.description},
                  {"icon", a.icon},
                  {"isUnlocked", a.isUnlocked},
                  {"type", a.type},
                  {"currentStep", a.currentStep},
                  {"totalStep", a.totalStep},
                  {"reward_type", a.reward.type},
                  {"reward_number", a.reward.number},
                  {"isRewardReceived", a.reward.received}};
  Saved::SetString(KeyOf(a.id), node.dump());
}

void Achievements::Load(const std::string& json) {
  achievements.clear();
  for (const Data& node : Data::parse(json)) achievements.push_back(ParseAchievement(node));
}
void Achievements::LoadFile(std::string_view path) { Load(CUtils::ReadFileContent(path)); }

void Achievements::UpdateData() {
  for (Achievement& achievement : achievements) {
    std::optional<Achievement> kept = GetAchievementFromPref(achievement.id);
    if (!kept) continue;
    achievement.isUnlocked = kept->isUnlocked;
    achievement.reward.received = kept->reward.received;
    achievement.currentStep = kept->currentStep;
  }
}

Achievement* Achievements::GetAchievement(std::string_view id) {
  for (Achievement& achievement : achievements) {
    if (achievement.id == id) return &achievement;
  }
  return nullptr;
}
std::optional<Achievement> Achievements::GetAchievementFromPref(std::string_view id) {
  const Data node = ParseObject(Saved::GetString(KeyOf(id)));
  std::optional<Achievement> kept;
  if (!node.is_null()) Guarded("a kept achievement", [&] { kept = ParseAchievement(node); });
  return kept;
}

void Achievements::Increasement(std::string_view id, int steps) {
  Achievement* achievement = GetAchievement(id);
  if (!achievement) return;
  achievement->currentStep = std::clamp(achievement->currentStep + steps, 0, achievement->totalStep);
  achievement->isUnlocked = achievement->isUnlocked || achievement->currentStep == achievement->totalStep;
  SaveAchievement(*achievement);
  if (achievement->currentStep == achievement->totalStep) onAchievementComplete(*achievement);
}
void Achievements::Check(const std::string& event) {
  for (const std::string& id : GetMatchAchievement(BuildType(event))) Increasement(id);
}

std::vector<const Achievement*> Achievements::GetAchievementsToShow() const {
  std::vector<const Achievement*> shown;
  for (const Achievement& achievement : achievements) {
    if (!achievement.reward.received && int(shown.size()) < maxShown) shown.push_back(&achievement);
  }
  return shown;
}
void Achievements::ReceiveReward(std::string_view id) {
  Achievement* achievement = GetAchievement(id);
  if (!achievement || achievement->reward.received) return;
  achievement->reward.received = true;
  SaveAchievement(*achievement);
  PayReward(*achievement);
  onRewardReceived(*achievement);
}
void Achievements::SaveAllAchievements() const {
  for (const Achievement& achievement : achievements) SaveAchievement(achievement);
}

}  // namespace puzzle
