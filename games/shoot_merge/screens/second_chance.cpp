#include "games/shoot_merge/screens/second_chance.h"

#include "games/shoot_merge/ads.h"
#include "games/shoot_merge/effects.h"
#include "games/shoot_merge/game_manager.h"
#include "games/shoot_merge/run.h"
#include "games/shoot_merge/saved.h"
#include "games/shoot_merge/screens/windows.h"
#include "games/shoot_merge/texts.h"

namespace merge2048 {

void WhyText::OnEnable() {
  Get<Text>()->text = Label(GamePlayManager::instance->IsTimeUp() ? "TIMEUP" : "LINEREACHED");
}

void ContinuePanel::Open(Action callBack, float dealy) {
  constexpr float kWave = 80, kWaveSeconds = 10;
  constexpr int kFirstPrice = 100, kNextPrice = 150;
  GameShow::Open(std::move(callBack), dealy);
  const bool isFirst = GamePlayManager::instance->ContinueGameTime() == 0;
  const bool isForVideo = isFirst && GAEvent::instance->FetchVideo();
  m_heart1->SetActive(isFirst);
  m_heart2->SetActive(true);
  m_ContinueWatch->SetActive(isForVideo);
  m_ContinueCoin->SetActive(!isForVideo);
  const int price = Saved()->CoinTime() == 0 ? kFirstPrice : kNextPrice;
  m_ContinueCoinText->text = Join(price);
  pay->interactable = Saved()->Money() >= price;
  m_NumberText->object->SetActive(true);
  words->text = Label(Saved()->GameMode() == kLevelMode ? "CONTINUELEVEL" : "CONTINUEWORDS");
  Tween::StopAll(m_TimerImage);
  m_TimerImage->SetLocalPosition({-kWave, 0});
  Tween::MoveLocalX(m_TimerImage, kWave, kWaveSeconds)->With(Ease::kLinear);
  m_ReturnTimeImage->SetActive(false);
  m_Timer = m_WaitTime + dealy;
  m_play = true;
  isTaken_ = false;
}

void ContinuePanel::Close(Action callBack, float dealy) {
  m_ReturnTimeImage->SetActive(false);
  m_play = false;
  GameShow::Close(std::move(callBack), dealy);
}

void ContinuePanel::OnFrame() {
  if (!m_play || !GamePlayManager::instance->IsEnabled() || App::Current().IsAway()) return;
  if (m_Timer > 0) {
    m_Timer -= Time().step;
    tool::SetLocalPositionY(m_TimerImage, std::max(1 - m_Timer / m_WaitTime, 0.f) * BottumPosY);
    if (m_Timer < m_ReturnTime) m_ReturnTimeImage->SetActive(true);
    m_NumberText->text = Join(std::max(0, int(m_Timer)));
    return;
  }
  m_play = false;
  m_Timer = 0;
  tool::SetLocalPositionY(m_TimerImage, BottumPosY);
  GameManager::instance->ContinueToGameOver();
}

void ContinuePanel::OnclickContinue() {
  continueAnim([] { GameManager::instance->WatchADtoContinueGame(); });
}

void ContinuePanel::OnclickContinueCoin() {
  const std::optional<int> price = ParseInt(m_ContinueCoinText->text);  // what the player has read
  if (IsBusy() || !price) return;
  if (Saved()->Money() < *price) {
    m_play = false;
    GameManager::instance->ContinueToGameOver();
    return GameUIManager::instance->SystemTips(ESystemTipType::SkinNotEnough);
  }
  // Paid when the game goes on: whoever leaves during the animation has lost nothing.
  continueAnim([price = *price] { GameManager::instance->ContinueGame(price); });
}

void ContinuePanel::OnclickNoThanks() {
  if (!IsBusy()) GameManager::instance->ContinueToGameOver();
}

// The heart that is spent rises and bursts, and the time fills up again.
void ContinuePanel::continueAnim(Action then) {
  constexpr float kRise = 1.5f, kFill = 0.4f;
  constexpr Vec3 kAbove{0, 150};
  if (IsBusy()) return;
  GamePlayManager::instance->GamePause();
  GameManager::instance->Save();
  m_play = false;
  isTaken_ = true;
  m_NumberText->object->SetActive(false);
  const Ref<Object> heart = GamePlayManager::instance->ContinueGameTime() == 1 ? m_heart2 : m_heart1;
  const Vec3 home = heart->LocalPosition();
  Tween::MoveLocalTo(heart, kAbove, kRise)
      ->With(Ease::kOutCirc)
      ->Then([this, heart, home, then = std::move(then)] {
        heart->SetLocalPosition(home);
        heart->SetActive(false);
        EffectManager::instance->PlayHeartDisplay(
            [this, then] { Tween::MoveLocalY(m_TimerImage, 0, kFill)->With(Ease::kLinear)->Then(then); });
      });
}

REGISTER(WhyText);
REGISTER(ContinuePanel, m_ContinueWatch, m_ContinueCoin, m_TimerImage, m_ReturnTimeImage, m_heart1, m_heart2,
         m_ContinueCoinText, m_NumberText, words, pay, m_WaitTime, m_ReturnTime, OnclickContinue,
         OnclickContinueCoin, OnclickNoThanks);

}  // namespace merge2048
