#include "hub/unlocking/social_login.h"

#include "framework/data_manager.h"
#include "hub/unlocking/daily_packs_controller.h"

namespace kivora {

constexpr const char* kLaunches = "launches_counter";
constexpr int kLaunchesBefore = 3;

void FacebookGamePanel::OnStart() {
  if (DailyPacksController::instance->isDebugTimings()) hideTimeMinutes = 1;
  if (_hand) {
    _hand->SetActive(true);
    After(10, [this] { _hand->SetActive(false); });
  }
  Check();
}

void FacebookGamePanel::Check() {
  Ref<VeliskFacebookLoginButton> button = Get<VeliskFacebookLoginButton>();
  const int launches = framework::DataManager::instance->GetInt(kLaunches);
  if (launches < kLaunchesBefore) {
    framework::DataManager::instance->SetInt(kLaunches, launches + 1);
    return button->Hide(false);
  }
  if (DailyPacksController::instance->timeToNextUnlock() <= std::chrono::minutes(hideTimeMinutes))
    return button->Hide(false);
  Run(ComeFirst());
  for (const Ref<VeliskFacebookLoginButton>& other : _otherButtons) other->Hide(false);
}

// Twice, since tiles may still be on their way to their places.
Routine FacebookGamePanel::ComeFirst() {
  for (int i = 0; i < 2; ++i) {
    co_await NextFrame();
    object->MoveToBack();
  }
}

REGISTER(FacebookGamePanel, hideTimeMinutes, _otherButtons, _hand, Check);

}  // namespace kivora
