// Advertising for games: one line each.
//
//   ads::ShowBanner();
//   ads::ShowInterstitial();                                      // between two rounds; often shows nothing
//   if (ads::RewardedVideoLoaded()) button->SetActive(true);
//   ads::ShowRewardedVideo([run = Ref(this)](bool watched) { if (run) run->GoOn(watched); });
//
// All of it can be called at any time, also in a game that runs without the hub: then nothing is loaded and
// nothing shows. While a full-screen ad is open the game stands still, and is neither paused nor resumed.
#pragma once

#include <functional>

namespace kivora::ads {

// The strip below the game. It stays until it is hidden.
void ShowBanner();
void HideBanner();
float BannerHeight();  // pixels; whether it shows or not

// Shows one when enough time has passed since the last. `onAdClosed` runs only after an ad that really
// showed.
void ShowInterstitial(std::function<void()> onAdClosed = {});
bool InterstitialLoaded();

// Whether a "watch to earn" button makes sense now.
bool RewardedVideoLoaded();
// The answer always comes, once: true when the video was watched to its end, false when it was closed before
// or could not be shown.
void ShowRewardedVideo(std::function<void(bool watched)> onRewardVideoWatched);

// Whether one of these two covers the screen.
bool IsShowingAd();

}  // namespace kivora::ads
