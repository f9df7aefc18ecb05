#include "games/shoot_merge/screens/loading.h"

#include "games/shoot_merge/run.h"
#include "games/shoot_merge/texts.h"

namespace merge2048 {

void LoadingPanel::Show(Action callBack, float) {
  Open();
  if (closing_) closing_->Stop();
  closing_ = Run(delayClose(std::move(callBack)));
}

void LoadingPanel::Open(Action callBack, float dealy) {
  GameShow::Open(std::move(callBack), dealy);
  GamePlayManager::instance->SetEnabled(false);
}

Routine LoadingPanel::delayClose(Action callBack) {
  co_await Seconds(m_ShowTime);
  Close(callBack);
}

void LoadingPanel::Close(Action callBack, float dealy) {
  GameShow::Close(std::move(callBack), dealy);
  GamePlayManager::instance->SetEnabled(true);
}

void LoadPanel::Show(Action openCallBack, Action closeCallBack) {
  m_Show = true;
  m_ShowTimer = ShowIntervale;
  m_closeCall = std::move(closeCallBack);
  GameShow::Show();
  time_ = Tween::Pause(this, ShowTime)->Then([this, openCallBack = std::move(openCallBack)] {
    m_Show = false;
    if (openCallBack) openCallBack();
  });
}

void LoadPanel::OnFrame() {
  if (time_ && time_->IsRunning() && Touches().WentDown()) time_->Finish();  // nobody has to wait
  if (!m_Show && m_closeCall) {
    GamePlayManager::instance->RefreshMap();
    m_Show = true;
    return Close(std::exchange(m_closeCall, {}));
  }
  m_ShowTimer += Time().step;
  if (m_ShowTimer < ShowIntervale) return;
  m_Text->text = Label("LOAD") + std::string(size_t(m_count++ % 3 + 1), '.');
  m_ShowTimer = 0;
}

REGISTER(LoadingPanel, m_ShowTime);
REGISTER(LoadPanel, m_Text);

}  // namespace merge2048
