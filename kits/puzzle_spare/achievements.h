// Achievements with steps and a reward, each kept under "achievement_" and its id.
#pragma once

#include "kits/puzzle/settings.h"

namespace puzzle {

struct Reward {
  std::string type;
  int number = 0;
  bool received = false;
};
struct Achievement {
  std::string id, description, icon, type;
  bool isUnlocked = false;
  int totalStep = 1, currentStep = 0;
  Reward reward;
};

// A game derives it and says which achievements its events count for, and how a reward is paid.
class Achievements {
 public:
  virtual ~Achievements() = default;
  std::vector<Achievement> achievements;
  int maxShown = 3;
  Event<const Achievement&> onAchievementComplete, onRewardReceived;

  void Load(const std::string& json);  // a list; throws when it is none
  void LoadFile(std::string_view path);
  void UpdateData();                                 // what the player has reached
  Achievement* GetAchievement(std::string_view id);  // none when there is none
  static std::optional<Achievement> GetAchievementFromPref(std::string_view id);
  void Increasement(std::string_view id, int steps = 1);
  void Check(const std::string& event);
  std::vector<const Achievement*> GetAchievementsToShow() const;
  void ReceiveReward(std::string_view id);
  void SaveAllAchievements() const;

 protected:
  virtual std::string BuildType(const std::string& event) { return event; }
  virtual std::vector<std::string> GetMatchAchievement(const std::string&) { return {}; }  // ids, by type
  virtual void PayReward(const Achievement&) {}

 private:
  static Achievement ParseAchievement(const Data& node);
  static void SaveAchievement(const Achievement& achievement);
};

}  // namespace puzzle
