#include "hub/host/user_infos_getter.h"

#include "engine/device/http.h"
#include "engine/scene/data.h"
#include "hub_services/analytics/outside.h"

namespace kivora {

void UserInfosGetter::OnStart() {
  if (!url.empty()) Run(AskForCountry());
  Outside().advertisingIds->Request(
      [self = Ref<UserInfosGetter>(this)](const std::string& id, bool, const std::string&) {
        if (!self || id.empty()) return;
        self->userInfos.advertisingID = id;
        self->AdvertisingIDRetrived(id);
        self->TellIfComplete();
      });
}

Routine UserInfosGetter::AskForCountry() {
  std::shared_ptr<HttpRequest> request = App::Current().network->GetText(url);
  while (!request->isFinished) co_await NextFrame();
  if (request->HasFailed()) co_return;
  GeoData answer;
  try {
    ReadValue(answer, ParseData(request->body));
  } catch (const std::exception& e) {
    LogWarning("the player's country can't be read: ", e.what());
  }
  if (answer.status != "success") co_return;
  userInfos.geoData = answer;
  GeoDataRetrived(answer);
  TellIfComplete();
}

void UserInfosGetter::TellIfComplete() {
  if (userInfos.allDataRetrived()) AllUserInfoRetrived(userInfos);
}

REGISTER_RECORD(GeoData, countryCode, status);
REGISTER(UserInfosGetter, url, GeoDataRetrived, AdvertisingIDRetrived, AllUserInfoRetrived);

}  // namespace kivora
