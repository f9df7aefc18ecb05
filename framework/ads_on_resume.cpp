#include "framework/ads_on_resume.h"

namespace framework {

void AsksOnReturn::OnPause(bool paused) {
  const bool isPending = waiting_ && waiting_->IsRunning();
  if (!paused && !isPending && MayAsk()) waiting_ = Run(Wait());
}

Routine AsksOnReturn::Wait() {
  for (int i = 0; i < frames; ++i) co_await NextFrame();
  if (!IsReady()) co_await Until([this] { return IsReady(); });
  Ask();
}

bool AdsOnResumeController::IsReady() const {
  return !waitsForAds || (hub->ads && hub->ads->HasRewardedVideo());
}
void AdsOnResumeController::Ask() {
  if (hub->ads) hub->ads->ShowInterstitial();
}

REGISTER(AdsOnResumeController, frames, waitsForAds);

}  // namespace framework
