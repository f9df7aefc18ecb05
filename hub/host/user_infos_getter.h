// What advertisers ask about the player: the country, and the name under which they know the device.
#pragma once

#include <string>

#include "framework/one_of_scene.h"

namespace kivora {
using namespace engine;

struct GeoData {
  std::string countryCode;  // "US"
  std::string status;       // "success", or the country is not known
};

struct UserInfos {
  GeoData geoData;
  std::string advertisingID;
  bool allDataRetrived() const { return geoData.status == "success" && !advertisingID.empty(); }
};

// Asks for both as soon as it starts. What can't be found out stays empty.
class UserInfosGetter : public framework::OneOfScene<UserInfosGetter> {
 public:
  std::string url;  // answers with a GeoData for the caller's address; empty: nobody is asked

  Event<const GeoData&> GeoDataRetrived;
  Event<const std::string&> AdvertisingIDRetrived;
  Event<const UserInfos&> AllUserInfoRetrived;  // once both are known
  UserInfos userInfos;

  void OnStart() override;

 private:
  Routine AskForCountry();
  void TellIfComplete();
};

}  // namespace kivora
