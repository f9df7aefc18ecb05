#include "games/number_merge/ads.h"

#include <sstream>

#include "engine/device/desktop.h"
#include "engine/device/wall_clock.h"
#include "games/number_merge/run.h"
#include "games/number_merge/screens/more_diamonds.h"
#include "games/number_merge/screens/pause.h"
#include "games/number_merge/screens/revive.h"
#include "games/number_merge/screens/reward.h"
#include "hub_services/ads/ads.h"

namespace mergeblock {

namespace ads = kivora::ads;

namespace {
constexpr const char* kStorePage = "https://example.com/store?id=";
constexpr std::string_view kCalls = "AdsCounter";
}  // namespace

void AdsControl::ShowBanner() { ads::ShowBanner(); }
void AdsControl::HideBanner() { ads::HideBanner(); }
bool AdsControl::GetRewardAvailable() { return *GameLogic::isDebug || ads::RewardedVideoLoaded(); }
bool AdsControl::GetInterstitalAvailable() const { return ads::InterstitialLoaded(); }

void AdsControl::ShowAds() {
  const int calls = PlayerPrefsManager::GetInt(kCalls);
  if (calls > 1) ads::ShowInterstitial();
  PlayerPrefsManager::SetInt(kCalls, calls > 1 ? 0 : calls + 1);
}

void AdsControl::WatchVideo(std::function<void()> onWatched) {
  if (*GameLogic::isDebug) return onWatched();
  if (!GetRewardAvailable()) return;
  ads::ShowRewardedVideo([self = Ref(this), onWatched = std::move(onWatched)](bool isWatched) {
    if (isWatched && self && !*GameLogic::isLeaving) onWatched();
  });
}
void AdsControl::ShowRewardedVideo(const std::string& type) {
  WatchVideo([type] { GameSdkManager::Instance()->PayReward(type); });
}

void WatchForToken() {
  AdsControl::instance->WatchVideo([] {
    Game().ChangeToken(GameStaticData::FreeReward);
    Game().curToken.CountTo(player->GameToken);
  });
}

void AdsControl::RateMyGame() { App::Current().device->OpenLink(Join(kStorePage, "mergeblock")); }
void PlatformUtil::OnGoAppStore() {
  if (!*GameLogic::isDebug) AdsControl::instance->RateMyGame();
}

void PlatformUtil::OnShock() { App::Current().device->Vibrate(Haptic::kLight); }

void GameSdkManager::SDKCallBack(const std::string& value) {
  std::istringstream words(value);
  std::string first, second, third;
  words >> first >> second >> third;
  if (first == Rewarded) {
    if (ParseInt(second).value_or(0) != 0 && !third.empty()) PayReward(third);
  } else if (first == Interstitial) {
    if (second == Pause) Pages().ShowPage<UIGamePause>();
    if (second == Result) GameStateManager::Instance()->EnterNextState(GameStateEnum::kOver);
  } else if (first == FromTypeName) {
    GameLogic::fromType = FromType::kSDK;
  }
}

void GameSdkManager::PayReward(const std::string& type) {
  GameManager& game = Game();
  if (type == TokenReward) {
    game.nextFreeDate = App::Current().wallClock->UtcNow() + GameStaticData::FreeInterval;
    UIGameReward::Pay(GameStaticData::FreeReward);
  } else if (type == ReviveReward) {
    if (Ref<UIGameResurrection> page = Pages().GetPage<UIGameResurrection>()) page->ReviveCallback();
  } else if (type == DoubleToken) {
    Pages().ClosePage<UIGameMoreGems>();
    UIGameReward::Pay(std::exchange(game.rewardDiamond, 0),
                      [] { GameStateManager::Instance()->EnterNextState(GameStateEnum::kOver); });
  }
}

void LoadingRewardedPanel::OnCreate() { _panel->SetActive(!AdsControl::GetRewardAvailable()); }
void LoadingRewardedPanel::OnFrame() {
  timer += Time().realStep;
  if (timer < 0.3) return;
  timer = 0;
  OnCreate();
}

REGISTER(AdsControl, ShowBanner, HideBanner, ShowAds, ShowRewardedVideo, RateMyGame, ShowFB);
REGISTER(GameSdkManager, SDKCallBack);
REGISTER(LoadingRewardedPanel, _panel);

}  // namespace mergeblock
