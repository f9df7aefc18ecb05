#include "games/shoot_merge/ads.h"

#include "games/shoot_merge/game_manager.h"
#include "games/shoot_merge/saved.h"
#include "games/shoot_merge/texts.h"
#include "hub_services/ads/ad_networks_manager.h"
#include "hub_services/ads/ads.h"

namespace merge2048 {

namespace ads = kivora::ads;

// --- The way to the hub ---

void AdManager::ShowFull(Action onClosed) { ads::ShowInterstitial(std::move(onClosed)); }
bool AdManager::IsInterLoaded() const { return ads::InterstitialLoaded(); }
bool AdManager::IsInterAllowed() const {
  const Ref<kivora::AdNetworksManager> hubAds = kivora::AdNetworksManager::instance;
  return hubAds && hubAds->GetInterstitial() && hubAds->GetInterstitial()->IsShowAllowed();
}
bool AdManager::IsRewardLoaded() const { return ads::RewardedVideoLoaded(); }
void AdManager::ShowReward(std::function<void(bool)> onClosed) {
  ads::ShowRewardedVideo(std::move(onClosed));
}

// --- Ads between two things ---

bool GAEvent::FetchVideo() const { return AdManager::instance->IsRewardLoaded(); }
bool GAEvent::FetchBigAd(EAdName) const { return AdManager::instance->IsInterLoaded(); }
double GAEvent::GetUTC() const { return App::Current().wallClock->LocalNow(); }

void GAEvent::FetchAndShowBigAD(EAdName kind, Action ready) {
  double wait = 0;
  if (kind == resume) wait = m_ResumeInterval - (GetUTC() - m_ResumeDate);
  if (kind == pause) wait = m_PauseInterval - (GetUTC() - m_PauseDate);
  m_StartFetchTime = Time().now + std::max(wait, 0.0);
  m_ShowAdCallBack = std::move(ready);
  m_FetchAd = true;
  if (wait <= 0) Serve();
}

void GAEvent::Serve() {
  if (!m_FetchAd || Time().now < m_StartFetchTime || !FetchBigAd(unknow)) return;
  m_FetchAd = false;
  if (!AdManager::instance->IsInterAllowed()) return;  // nothing would show
  if (const Action ready = std::exchange(m_ShowAdCallBack, {})) ready();
}

void GAEvent::OnFrame() { Serve(); }

void GAEvent::ShowBigAd(EAdName kind) {
  AdManager::instance->ShowFull([] { GAEvent::instance->OnBigAdCloseCallBack(); });
  if (kind == pause) {
    m_PauseInterval = 20;
    m_Pause = true;
  } else if (kind == resume) {
    m_ResumeInterval = 15;
    m_PauseInterval = 35;
    m_Resume = true;
  }
}

void GAEvent::OnBigAdCloseCallBack() { GameManager::instance->BigVideoEnd(0); }

void GAEvent::ResetTimer() {
  if (std::exchange(m_Resume, false)) m_ResumeDate = GetUTC();
  if (std::exchange(m_Pause, false)) m_PauseDate = GetUTC();
}

// --- Videos for coins ---

void GAEvent::ShowVideo() {
  if (!FetchVideo()) return;
  AdManager::instance->ShowReward([](bool watched) {
    const Ref<GAEvent> events = GAEvent::instance;
    watched ? events->OnRewardedVideoFinishCallBack() : events->OnRewardedVideoFailCallBack();
  });
}

void GAEvent::OnRewardedVideoFinishCallBack() {
  const Ref<GameManager> game = GameManager::instance;
  game->m_isCallback = 2;
  const EAdName video = std::exchange(game->m_showVideoType, unknow);
  if (video == doubleVideo) Saved()->DoubleMoney();
  if (video == overVideo) game->RewardVideoGetMoney(true);
}

void GAEvent::OnRewardedVideoFailCallBack() {
  const Ref<GameManager> game = GameManager::instance;
  game->m_isCallback = 2;
  if (std::exchange(game->m_showVideoType, unknow) == overVideo) game->RewardVideoGetMoney(false);
}

void GAEvent::OpenUrl() { App::Current().device->OpenLink("https://store.example/apps/details?id=kivora"); }

// --- Waiting for a video ---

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

REGISTER(AdManager);
REGISTER(GAEvent);
REGISTER(GameOverWatch, m_close, m_loading, m_chrysanthemum, m_fetchTip, watch, ease, OnClickFetchVideo,
         OnClickCloseWatch);

}  // namespace merge2048
