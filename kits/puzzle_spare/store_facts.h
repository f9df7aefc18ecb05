// What a game notes for stores and networks: versions, identifiers, sign-ins.
#pragma once

#include "kits/puzzle/settings.h"

namespace puzzle {

struct StoreFacts {
  static std::string GetAndroidVersion() { return Saved::GetString("android_version", "1.0"); }
  static void SetAndroidVersion(std::string_view version) { Saved::SetString("android_version", version); }
  static std::string GetIOSVersion() { return Saved::GetString("ios_version", "1.0"); }
  static void SetIOSVersion(std::string_view version) { Saved::SetString("ios_version", version); }
  static std::string GetWindowsPhoneVersion() { return Saved::GetString("wp_version", "1.0"); }
  static void SetWindowsPhoneVersion(std::string_view version) { Saved::SetString("wp_version", version); }
  static int GetVersionCode() { return Saved::GetInt("game_version_code"); }
  static void SetVersionCode(int code) { Saved::SetInt("game_version_code", code); }

  static bool IsLoggedInFb() { return Saved::GetBool("logged_in_fb"); }
  static void SetLoggedInFb(bool isIn) { Saved::SetBool("logged_in_fb", isIn); }
  static int GetAutoSigninGPS() { return Saved::GetInt("auto_sign_in_gps"); }
  static void SetAutoSigninGPS(int count) { Saved::SetInt("auto_sign_in_gps", count); }
  // "/42/picture?width=100&height=100&redirect=false"; 0 and empty leave a part out.
  static std::string GetFacePictureURL(const std::string& userId, int width = 0, int height = 0,
                                       const std::string& type = {}) {
    std::string parts;
    if (width > 0) parts += Join("&width=", width);
    if (height > 0) parts += Join("&height=", height);
    if (!type.empty()) parts += "&type=" + type;
    return Join("/", userId, "/picture?", (parts + "&redirect=false").substr(1));
  }
};

}  // namespace puzzle
