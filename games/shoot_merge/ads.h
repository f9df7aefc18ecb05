// Advertising of this game: what is shown when, and what a video brings.
#pragma once

#include "games/shoot_merge/screens/panel.h"

namespace merge2048 {

// The way to the hub's advertising.
class AdManager : public SingletonMono<AdManager> {
 public:
  static inline const PerApp<bool> IsBannerShowing{true};

  void ShowFull(Action onClosed);  // called only when one has really shown
  bool IsInterLoaded() const;
  bool IsInterAllowed() const;  // enough time has passed since the last one
  bool IsRewardLoaded() const;
  void ShowReward(std::function<void(bool watched)> onClosed);
  void ShowBanner() { IsBannerShowing = true; }
  void HideBanner() { IsBannerShowing = false; }
};

class GAEvent : public SingletonMono<GAEvent> {
 public:
  enum EAdName { unknow, open, resume, pause, end, test, overVideo, doubleVideo };

  bool FetchVideo() const;
  bool FetchBigAd(EAdName kind) const;
  // Calls `ready` as soon as an ad of this kind may show and there is one. A later request takes its place.
  void FetchAndShowBigAD(EAdName kind, Action ready);
  void ShowOpenAd(Action ready) { FetchAndShowBigAD(open, std::move(ready)); }
  void ShowPauseAd(Action ready) { FetchAndShowBigAD(pause, std::move(ready)); }
  void ShowResumeAd(Action ready) { FetchAndShowBigAD(resume, std::move(ready)); }
  void ShowBigEndAd(Action ready) { FetchAndShowBigAD(end, std::move(ready)); }
  void StopFetchAd() { m_FetchAd = false; }
  void ShowBigAd(EAdName kind);
  void OnBigAdCloseCallBack();
  void ResetTimer();

  void ShowVideo();
  void OnRewardedVideoFinishCallBack();
  void OnRewardedVideoFailCallBack();

  void ShowGameCenter() { Log("game center"); }
  void SubmitScore(int) { Log("submit score"); }
  void Share(int) {}
  double GetUTC() const;  // seconds of the player's own clock
  void OpenUrl();         // the store's page of this app
  void OnFrame() override;

 private:
  void Serve();
  double m_PauseDate = -1e12, m_ResumeDate = -1e12;    // when the last ones closed
  double m_PauseInterval = 20, m_ResumeInterval = 15;  // seconds from there to the next
  bool m_Pause = false, m_Resume = false;              // handed over, and not closed yet
  bool m_FetchAd = false;
  double m_StartFetchTime = 0;  // game time
  Action m_ShowAdCallBack;
};

}  // namespace merge2048
