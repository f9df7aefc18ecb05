#include "hub/unlocking/social_login.h"

#include <cctype>

#include "engine/device/http.h"
#include "engine/store/preferences.h"
#include "framework/data_manager.h"
#include "hub/unlocking/daily_packs_controller.h"
#include "hub_services/analytics/outside.h"

namespace kivora {

namespace {

constexpr const char* kLogins = "facebook_logins_count";
constexpr const char* kLaunches = "launches_counter";
constexpr int kLaunchesBefore = 3;

std::string UrlEscaped(const std::string& text) {
  constexpr const char* kDigits = "0123456789ABCDEF";
  std::string escaped;
  for (unsigned char c : text) {
    if (std::isalnum(c) || std::string_view("-_.~").find(char(c)) != std::string_view::npos)
      escaped += char(c);
    else escaped += {'%', kDigits[c >> 4], kDigits[c & 15]};
  }
  return escaped;
}

}  // namespace

// --- The button ---

int VeliskFacebookLoginButton::successfullLoginsCount() { return Stored().GetInt(kLogins); }

void VeliskFacebookLoginButton::OnStart() {
  HideIfUseless();
  RequestAdvertisingID();
}

void VeliskFacebookLoginButton::HideIfUseless() {
  if (successfullLoginsCount() > 0 || !*socialNetwork) Hide(false);
}

void VeliskFacebookLoginButton::Login() {
  if (!*socialNetwork) return;
  (*socialNetwork)
      ->LogInWithReadPermissions({"public_profile", "email"},
                                 [self = Ref<VeliskFacebookLoginButton>(this)](bool hasToken) {
                                   if (self && hasToken) self->OnLoggedIn();
                                 });
}

void VeliskFacebookLoginButton::OnLoggedIn() {
  Stored().SetInt(kLogins, successfullLoginsCount() + 1);
  if (!statsAddress.empty())
    App::Current().network->Get(Join(statsAddress, "/game_progress?game_id=", UrlEscaped(packageName),
                                     "&gaid=", UrlEscaped(advertisingID), "&type=fb_login"));
  Hide(true);
}

void VeliskFacebookLoginButton::Hide(bool isHideOthers) {
  if (Ref<Button> button = object->GetBelow<Button>()) button->object->SetActive(false);
  for (const Ref<Object>& thing : _hide) {
    if (thing) thing->SetActive(false);
  }
  if (!isHideOthers) return;
  for (const Ref<VeliskFacebookLoginButton>& other : Stage().FindAll<VeliskFacebookLoginButton>()) {
    if (other.Get() != this) other->Hide(false);
  }
}

void VeliskFacebookLoginButton::RequestAdvertisingID() {
  if (!advertisingID.empty()) return;
  Outside().advertisingIds->Request(
      [self = Ref<VeliskFacebookLoginButton>(this)](const std::string& id, bool, const std::string&) {
        if (self) self->advertisingID = id;
      });
}

// --- The tile ---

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

REGISTER(VeliskFacebookLoginButton, _hide, statsAddress, packageName, Login);
REGISTER(FacebookGamePanel, hideTimeMinutes, _otherButtons, _hand, Check);

}  // namespace kivora
