// Advertising, what its videos pay, and the words by which the program around the game reports both.
#pragma once

#include <string>

#include "games/number_merge/framework.h"

namespace mergeblock {

class AdsControl : public SingletonMono<AdsControl> {
 public:
  void ShowBanner();
  void HideBanner();
  void ShowAds();  // an interstitial at every third call, over restarts
  static bool GetRewardAvailable();
  bool GetInterstitalAvailable() const;
  // Runs the action when the video has been watched. Without a video nothing happens.
  void WatchVideo(std::function<void()> onWatched);
  void ShowRewardedVideo(const std::string& type);  // pays that reward
  void RateMyGame();
  static void ShowFB() {}  // there is no network to share with

 protected:
  void AwakeSingleton() override { ShowBanner(); }
};

class GameSdkManager : public Singleton<GameSdkManager> {
 public:
  static constexpr const char *Rewarded = "Rewarded", *TokenReward = "TokenReward",
                              *ReviveReward = "ReviveReward", *DoubleToken = "DoubleToken",
                              *FillCard = "FillCard", *Interstitial = "Interstitial", *Pause = "Pause",
                              *Result = "Result", *LevelUp = "LevelUp", *FromTypeName = "FromType";

  // "Rewarded 1 TokenReward", "Interstitial Pause", "FromType". What it doesn't understand changes nothing.
  // From outside, its object is known by the name of this class.
  void SDKCallBack(const std::string& value);
  void PayReward(const std::string& type);
};

// What a phone does for the game. A desktop has a browser; the rest stays silent.
struct PlatformUtil {
  static void OnGoAppStore();
  static void OnShowElect(int, int, int, int) {}  // a picture of the phone's own over the title page ...
  static void OnCloseElect() {}                   // ... and away with it
  static void OnShowRanking() {}
  static void OnUploadGameCenter(const char*, int) {}
  static void OnTDEvent(const char*) {}
  static void OnTDLevel(int) {}
  static void OnShock();
};

void WatchForToken();  // a video, a token

// Covers a thing while no rewarded video is ready.
class LoadingRewardedPanel : public Component {
 public:
  Ref<Object> _panel;
  void OnCreate() override;
  void OnFrame() override;

 private:
  double timer = 0;
};

}  // namespace mergeblock
