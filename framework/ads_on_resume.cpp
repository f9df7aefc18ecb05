#include "framework/ads_on_resume.h"

namespace framework {

REGISTER(AdsOnResumeController, frames, waitsForAds);

void AdsOnResumeController::OnPause(bool paused) {
  bool isPending = waiting_ && waiting_->IsRunning();
  if (!paused && !isPending) waiting_ = Run(Ask());
}

Routine AdsOnResumeController::Ask() {
  for (int i = 0; i < frames; ++i) co_await NextFrame();
  if (waitsForAds) co_await Until([] { return hub->ads && hub->ads->HasRewardedVideo(); });
  if (hub->ads) hub->ads->ShowInterstitial();
}

}  // namespace framework
