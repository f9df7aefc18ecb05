#include "games/shoot_merge/screens/pause.h"

#include "games/shoot_merge/game_manager.h"
#include "games/shoot_merge/run.h"
#include "games/shoot_merge/saved.h"
#include "games/shoot_merge/screens/windows.h"
#include "games/shoot_merge/texts.h"

namespace merge2048 {

void PausePanel::Open(Action callBack, float dealy) {
  GameShow::Open(std::move(callBack), dealy);
  const bool isLevel = Saved()->GameMode() == kLevelMode;
  m_rank->SetActive(!isLevel);
  m_LevelSelect->SetActive(isLevel);
  m_ScoreText->text = isLevel ? Join(Saved()->GameLevel()) : InFull(GamePlayManager::instance->Score());
  m_rank->GetBelow<Text>()->text = BestScore(GamePlayManager::instance->MaxSocre());
  m_ScoreText->object->Child(0)->Get<Text>()->text = Label(isLevel ? "LEVEL" : "SCORE");
}

void PausePanel::Refresh() {
  m_Audio->SetActive(Saved()->Audio());
  m_NOAudio->SetActive(!Saved()->Audio());
  m_Shake->SetActive(Saved()->PhoneShake());
  m_NOShake->SetActive(!Saved()->PhoneShake());
}

void PausePanel::Continue() { GameManager::instance->PauseContinue(); }
void PausePanel::Restart() { GameManager::instance->GameRestart(); }
void PausePanel::Home() { GameManager::instance->PuaseHome(); }
void PausePanel::Rank() { GameManager::instance->PauseRank(); }
void PausePanel::Level() {
  GamePlayManager::instance->GameHome();
  Saved()->SaveDataForGameOver(0, 2);
  GameUIManager::instance->OnClickOpenLevelSelect();
}

REGISTER(PausePanel, m_ScoreText, m_rank, m_LevelSelect, m_NOShake, m_Shake, m_Audio, m_NOAudio, Continue,
         Restart, Home, Rank, Level, Refresh);

}  // namespace merge2048
