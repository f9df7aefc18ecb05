#include "games/shoot_merge/mission.h"

#include "games/shoot_merge/run.h"
#include "games/shoot_merge/saved.h"
#include "games/shoot_merge/skins.h"

namespace merge2048 {

// --- Marks ---

Ref<Site> SiteFactoryManager::CreateSite(int array, int index) {
  Ref<Object> made = m_pre->Copy(object);
  made->SetActive(true);
  made->SetLocalScale(1);
  made->SetLocalPosition({float(GameConstant::BrickSize * array), -float(GameConstant::BrickSize * index)});
  Ref<Site> site = made->Get<Site>();
  site->m_Array = array;
  site->m_Index = index;
  site->wanted = GameLevelManger::instance->CurGoal().value;
  m_SiteList.push_back(site);
  return site;
}

void SiteFactoryManager::Clear() {
  for (const Ref<Site>& site : m_SiteList) site->object->Destroy();
  m_SiteList.clear();
  m_CompleteCount = 0;
}

void SiteFactoryManager::OnFrame() {
  if (Saved()->GameMode() != kLevelMode || GameLevelManger::instance->CurMission() != Missiontype::Position)
    return;
  const Board& board = GamePlayManager::instance->Values();
  m_CompleteCount = 0;
  for (const Ref<Site>& site : m_SiteList) {
    const bool isFilled = At(board, {site->m_Array, site->m_Index}) == site->wanted;
    m_CompleteCount += isFilled;
    const Ref<Image> picture = site->Get<Image>();
    picture->color = picture->color.WithAlpha(isFilled ? 0.5f : 1);
  }
}

// --- The panel ---

void MissionPanel::Refresh() {
  const Ref<GameLevelManger> levels = GameLevelManger::instance;
  const Missiontype mission = levels->CurMission();
  m_MissionPos->SetActive(mission == Missiontype::Position);
  m_MissionMerge->SetActive(mission == Missiontype::Mergenum);
  m_MissionHave->SetActive(mission == Missiontype::Existnum);
  const Goal wanted = levels->CurGoal();
  if (Ref<Sprite> picture = ConfigeManager::instance->GetValueIcon(wanted.value))
    m_NumberImage->sprite = picture;
  const Ref<SiteFactoryManager> sites = SiteFactoryManager::instance;
  sites->Clear();
  for (const Goal& each : levels->CurGoals()) {
    for (const Cell mark : each.marks) sites->CreateSite(mark.column, mark.row)->wanted = each.value;
  }
  goal->text = Join(mission == Missiontype::Position ? sites->GetListNum() : wanted.count);
}

void MissionPanel::OnFrame() {
  const Ref<GameLevelManger> levels = GameLevelManger::instance;
  progress->text = Join(levels->CurMission() == Missiontype::Position
                            ? SiteFactoryManager::instance->GetCompleteNum()
                            : levels->CurGoal().Done(GamePlayManager::instance->GetRound()));
}

REGISTER(Site);
REGISTER(SiteFactoryManager, m_pre);
REGISTER(MissionPanel, m_NumberImage, m_MissionPos, m_MissionMerge, m_MissionHave, progress, goal);

}  // namespace merge2048
