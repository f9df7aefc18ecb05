#include "games/shoot_merge/screens/game_over.h"

#include "games/shoot_merge/ads.h"
#include "games/shoot_merge/game_manager.h"
#include "games/shoot_merge/level.h"
#include "games/shoot_merge/run.h"
#include "games/shoot_merge/saved.h"
#include "games/shoot_merge/texts.h"

namespace merge2048 {

void GameOverPanel::Open(Action callBack, float dealy) {
  const Ref<GamePlayManager> game = GamePlayManager::instance;
  const bool isLevel = Saved()->GameMode() == kLevelMode, isWon = isLevel && game->GameWin;
  const bool isLast = Saved()->GameLevel() == GameLevelManger::instance->LevelCount();
  m_MaxScore->object->SetActive(!isLevel);
  m_Score->object->SetActive(!isLevel);
  m_BestImage->SetActive(!isLevel);
  m_Why->SetActive(!isWon);
  m_SucceedImage->SetActive(isWon);
  m_FailImage->SetActive(isLevel && !isWon);
  m_NextLevel->object->SetActive(isWon && !isLast);
  m_Restart->object->SetActive(!isWon || isLast);
  m_Title->key = !isLevel ? "GAMEOVER" : isWon ? "WON" : "LOST";
  GameShow::Open(std::move(callBack), dealy);
  DrawTheEye({m_Restart, m_NextLevel});
}

void GameOverPanel::Refresh() {
  MenuPanel::Refresh();
  const Ref<GamePlayManager> game = GamePlayManager::instance;
  const bool hasEarned = game->GetMoney > 0;
  m_Score->text = InFull(game->Score());
  m_MaxScore->text = BestScore(Saved()->MaxScore());
  m_GetMoney->text = Join("+", game->GetMoney);
  m_Reward->SetActive(hasEarned);
  m_NewBest->SetActive(Saved()->GameMode() != kLevelMode && game->IsNewBest());
  if (!hasEarned || !GAEvent::instance->FetchVideo()) m_DoubleMoney->SetActive(false);
}

void GameOverPanel::Close(Action callBack, float dealy) {
  MenuPanel::Close(std::move(callBack), dealy);
  m_DoubleMoney->SetActive(false);
}

void GameOverPanel::OnClickRestart() { GameManager::instance->GameRestart(); }
void GameOverPanel::OnClickHome() { GameManager::instance->GameHome(); }
void GameOverPanel::OnClickShare() { GameManager::instance->GameShare(); }
void GameOverPanel::OnClickGameOverDoubleMoney() {
  m_DoubleMoney->SetActive(false);
  GameManager::instance->ShowVideo(GAEvent::doubleVideo);
}

REGISTER(GameOverPanel, m_Title, m_Score, m_MaxScore, m_GetMoney, m_Why, m_BestImage, m_NewBest, m_Reward,
         m_Restart, m_NextLevel, m_DoubleMoney, m_SucceedImage, m_FailImage, OnClickRestart, OnClickHome,
         OnClickGameOverDoubleMoney, OnClickShare);

}  // namespace merge2048
