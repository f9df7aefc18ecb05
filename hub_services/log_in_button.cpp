#include "hub_services/log_in_button.h"

#include <cctype>

#include "engine/app.h"
#include "engine/device/http.h"
#include "engine/store/preferences.h"
#include "hub_services/analytics/outside.h"

namespace kivora {

namespace {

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

int VeliskFacebookLoginButton::successfullLoginsCount() const { return Stored().GetInt(countedAs); }

void VeliskFacebookLoginButton::OnStart() {
  HideIfUseless();
  RequestAdvertisingID();
}

void VeliskFacebookLoginButton::HideIfUseless() {
  if (successfullLoginsCount() > 0 || !Outside().socialNetwork) Hide(false);
}

void VeliskFacebookLoginButton::Login() {
  if (!Outside().socialNetwork) return;
  Outside().socialNetwork->LogInWithReadPermissions(
      {"public_profile", "email"}, [self = Ref<VeliskFacebookLoginButton>(this)](bool hasToken) {
        if (self && hasToken) self->OnLoggedIn();
      });
}

void VeliskFacebookLoginButton::OnLoggedIn() {
  Stored().SetInt(countedAs, successfullLoginsCount() + 1);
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

REGISTER(VeliskFacebookLoginButton, _hide, countedAs, statsAddress, packageName, Login);

}  // namespace kivora
