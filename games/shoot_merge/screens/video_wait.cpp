#include "games/shoot_merge/screens/video_wait.h"

#include "games/shoot_merge/ads.h"
#include "games/shoot_merge/game_manager.h"
#include "games/shoot_merge/texts.h"

namespace merge2048 {

void GameOverWatch::ShowFetch(int, Action callBack, float dealy, Action closeCall) {
  Refresh();
  m_Dealy = dealy;
  FadeIn(std::move(callBack));
  m_close->SetActive(false);
  Run(showCloseBtn());
  m_CloseCall = std::move(closeCall);
  Wait();
  Run(fetchVideo());
}

void GameOverWatch::Wait() {
  constexpr float kTurn = 2;
  Tween::StopAll(m_chrysanthemum);
  m_chrysanthemum->SetActive(true);
  m_chrysanthemum->SetLocalAngle(0);
  Tween::TurnTo(m_chrysanthemum, -360, kTurn)->With(ease)->Repeat(-1);
  m_loading->SetActive(false);
  m_fetchTip->text = Label("WATCHTIP");
  if (m_fetchTip->object->ChildCount() > 0) m_fetchTip->object->Child(0)->SetActive(false);
  m_bfetch = true;
}

Routine GameOverWatch::showCloseBtn() {
  constexpr float kRest = 3;
  co_await Seconds(kRest);
  m_close->SetActive(true);
}

Routine GameOverWatch::fetchVideo() {
  for (;; co_await NextFrame()) {
    watch->interactable = GAEvent::instance->FetchVideo();
    if (!m_bfetch || !watch->interactable) continue;
    m_bfetch = false;
    GameManager::instance->GameOvertoWatch();
  }
}

void GameOverWatch::OnClickFetchVideo() {
  if (Tweener()) return;
  if (!GAEvent::instance->FetchVideo()) return Wait();
  m_bfetch = false;
  GameManager::instance->GameOvertoWatch();
}

void GameOverWatch::OnClickCloseWatch() {
  if (!Tweener()) Close();
}

void GameOverWatch::Close(Action callBack, float dealy) {
  Tween::StopAll(m_chrysanthemum);
  StopRoutines();
  m_bfetch = false;
  m_Dealy = dealy;
  FadeOut([callBack = std::move(callBack), closeCall = std::exchange(m_CloseCall, {})] {
    if (callBack) callBack();
    if (closeCall) closeCall();
  });
}

REGISTER(GameOverWatch, m_close, m_loading, m_chrysanthemum, m_fetchTip, watch, ease, OnClickFetchVideo,
         OnClickCloseWatch);

}  // namespace merge2048
