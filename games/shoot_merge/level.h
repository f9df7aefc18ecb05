// The levels: what they begin with, what they ask for, and the one that is played now.
#pragma once

#include <map>
#include <set>

#include "games/shoot_merge/framework.h"
#include "games/shoot_merge/rules.h"

namespace merge2048 {

enum class Missiontype {
  None,
  Position,  // given values in given cells
  Mergenum,  // merge to a value so many times
  Existnum,  // have so many bricks of a value at once
};

// A value that a mission is about, and how many bricks of it are asked for.
struct Goal {
  Missiontype type = Missiontype::None;
  int value = 0, count = 0;
  std::vector<Cell> marks{};  // where they shall hang, if that matters

  int Done(const Round& round) const;  // how many of them there are
  bool IsReached(const Round& round) const { return Done(round) >= count; }
};

// A record of the level file. Cells are listed in reading order, five to a row, from the top.
struct ShootLevel {
  int Level = 0, Speedlevel = 0;
  int N2 = 0, N4 = 0, N8 = 0, N16 = 0, N32 = 0, N64 = 0, N128 = 0, N256 = 0, N512 = 0, N1024 = 0, N2048 = 0,
      N4096 = 0, N8192 = 0;  // how often each value is drawn beside the others
  std::string Picture;       // the start board
  float Time = 0;            // seconds
  Missiontype type = Missiontype::None;
  std::string detail;  // Position: a value for each cell; otherwise pairs of value and count
  int Reward = 0;      // coins

  ValueTable Values() const;
  std::map<int, std::vector<int>> Columns() const;  // none at all when the picture is empty
  std::vector<Goal> Goals() const;                  // of its mission; all are to be reached
};

// The common shape of the table files: {"Data": [records]}.
template <class T>
struct DataJsonBase {
  std::vector<T> Data;
  void AddData(const T& record) { Data.push_back(record); }
};
using ShootLevelJson = DataJsonBase<ShootLevel>;

struct ReadJson {
  // The table file of that name. None when it is missing or damaged; the latter is logged.
  template <class T>
  static std::optional<T> GetT(const std::string& name) {
    Ref<TextAsset> file = LoadedResources()->Load<TextAsset>("Json/" + name);
    if (!file) return std::nullopt;
    try {
      return FromJson<T>(file->text);
    } catch (const std::exception& error) {
      LogError("Json/", name, ": ", error.what());
      return std::nullopt;
    }
  }
};

struct tool {
  static Color HexcolorTofloat(const std::string& hexStr);  // white when it is no colour
  static Color ChangeAlpha(Color color, float alpha) { return color.WithAlpha(std::clamp(alpha, 0.f, 1.f)); }
  static ShootLevel getLevelFromJson(int level);  // by its place in the file, from 0
  static void SetLocalPositionX(const Ref<Object>& self, float x);
  static void SetLocalPositionY(const Ref<Object>& self, float y);
  static void SetLocalPositionZ(const Ref<Object>& self, float z);
};

class GameLevelManger : public SingletonMono<GameLevelManger> {
 public:
  // The first shots of the levels that teach.
  static const std::map<int, std::vector<int>> CourseNumData;

  void Init();
  int LevelCount() const { return int(m_levelData.size()); }
  void RefreshLevelData(int levelNum);  // makes it the current one; an unknown number changes nothing
  bool CheckGameWin() const;
  int NextCourseNumber();  // the next taught shot, or -1
  // Which lesson follows the shots so far: 0 none, 1 what the screen shows, 2 to 5 about the mission.
  int CourseNumberIsOver() const;

  Missiontype CurMission() const { return m_CurMission; }
  const std::vector<Goal>& CurGoals() const { return m_Goals; }
  Goal CurGoal() const { return m_Goals.empty() ? Goal() : m_Goals.front(); }  // the one that is shown
  int CurReward() const { return m_CurReward; }
  const std::map<int, std::vector<int>>& CurBricksDic() const { return m_CurBricksDic; }
  const ValueTable& CurValuePercent() const { return m_CurValuePercent; }
  float CurOverTime() const { return m_CurOverTime; }
  int CurSpeedLevel() const { return m_CurSpeedLevel; }
  int CourseProcess() const { return m_courseProcess; }
  void SetCourseProcess(int draws) { m_courseProcess = draws; }

 private:
  void LoadJsonData();

  std::map<int, ShootLevel> m_levelData;
  int m_CurLevel = 0, m_CurSpeedLevel = 0, m_CurReward = 0;
  int m_courseProcess = 0;  // taught values drawn in this game
  ValueTable m_CurValuePercent;
  std::map<int, std::vector<int>> m_CurBricksDic;
  float m_CurOverTime = 0;
  Missiontype m_CurMission = Missiontype::None;
  std::vector<Goal> m_Goals;
};

}  // namespace merge2048
