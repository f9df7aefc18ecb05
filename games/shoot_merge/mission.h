// The mission of a level on the screen: what it asks for, how far it has come, and its marks on the board.
#pragma once

#include "games/shoot_merge/framework.h"

namespace merge2048 {

// A cell that a mission wants to hold a certain value.
class Site : public Component {
 public:
  int m_Array = 0, m_Index = 0;
  int wanted = 0;
};

class SiteFactoryManager : public SingletonMono<SiteFactoryManager> {
 public:
  Ref<Object> m_pre;  // template

  Ref<Site> CreateSite(int array, int index);  // for the value that the mission shows
  int GetListNum() const { return int(m_SiteList.size()); }
  int GetCompleteNum() const { return m_CompleteCount; }  // that hold what they want
  void Clear();
  void OnFrame() override;

 private:
  std::vector<Ref<Site>> m_SiteList;
  int m_CompleteCount = 0;
};

// "64: 1/3", beside a sign for the kind of mission.
class MissionPanel : public Component {
 public:
  Ref<Image> m_NumberImage;
  Ref<Object> m_MissionPos, m_MissionMerge, m_MissionHave;
  Ref<Text> progress, goal;

  void Refresh();  // for the current level, in the look that is used now
  void OnFrame() override;
};

}  // namespace merge2048
