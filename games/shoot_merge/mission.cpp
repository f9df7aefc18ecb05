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
  m_SiteList.push_back(site);
  return site;
}

void SiteFactoryManager::Clear() {
  for (const Ref<Site>& site : m_SiteList) site->object->Destroy();
  m_SiteList.clear();
}

void SiteFactoryManager::OnFrame() {
  if (Saved()->GameMode() != kLevelMode || GameLevelManger::instance->CurMission() != Missiontype::Position)
    return;
  const Board& board = GamePlayManager::instance->Values();
  const int wanted = GameLevelManger::instance->GetMissionNum();
  m_CompleteCount = 0;
  for (const Ref<Site>& site : m_SiteList) {
    const bool isFilled = At(board, {site->m_Array, site->m_Index}) == wanted;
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
  goal->text = Join(levels->GetMissionGoal());
  if (Ref<Sprite> picture = ConfigeManager::instance->GetValueIcon(levels->GetMissionNum()))
    m_NumberImage->sprite = picture;
  const Ref<SiteFactoryManager> sites = SiteFactoryManager::instance;
  sites->Clear();
  if (mission != Missiontype::Position) return;
  for (const auto& [cell, value] : levels->MissionData()) {
    if (value != 0) sites->CreateSite(cell % kColumns, cell / kColumns);
  }
}

void MissionPanel::OnFrame() {
  const Ref<GamePlayManager> game = GamePlayManager::instance;
  const int value = GameLevelManger::instance->GetMissionNum();
  switch (GameLevelManger::instance->CurMission()) {
    case Missiontype::Position:
      progress->text = Join(SiteFactoryManager::instance->GetCompleteNum());
      break;
    case Missiontype::Mergenum:
      if (const auto merged = game->BrickNumDic().find(value); merged != game->BrickNumDic().end())
        progress->text = Join(merged->second);
      break;
    case Missiontype::Existnum:
      progress->text = Join(game->GetMapNumCount(value));
      break;
    case Missiontype::None:
      break;
  }
}

REGISTER(Site);
REGISTER(SiteFactoryManager, m_pre);
REGISTER(MissionPanel, m_NumberImage, m_MissionPos, m_MissionMerge, m_MissionHave, progress, goal);

}  // namespace merge2048
