#include "games/shoot_merge/ads.h"

#include "games/shoot_merge/game_manager.h"
#include "games/shoot_merge/saved.h"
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

REGISTER(AdManager);
REGISTER(GAEvent);

}  // namespace merge2048
