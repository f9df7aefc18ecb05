// Small values that can't be read or changed in the file without the password.
#pragma once

#include "framework/cryptography.h"
#include "kits/puzzle/settings.h"

namespace puzzle {

struct CPlayerPrefs {
  static inline const PerApp<std::string> password;

  static void SetString(std::string_view key, std::string_view value) {
    Saved::SetString(Hidden(key), Cipher().EncryptString(value, *password));
  }
  // The default, too, for a value that was tampered with.
  static std::string GetString(std::string_view key, std::string_view otherwise = {}) {
    std::string value(otherwise);
    if (HasKey(key)) {
      Guarded("a secret value",
              [&] { value = Cipher().DecryptString(Saved::GetString(Hidden(key)), *password); });
    }
    return value;
  }
  static void SetInt(std::string_view key, int value) { SetString(key, Join(value)); }
  static int GetInt(std::string_view key, int otherwise = 0) {
    return ParseInt(GetString(key)).value_or(otherwise);
  }
  static void SetFloat(std::string_view key, float value) { SetString(key, Join(value)); }
  static float GetFloat(std::string_view key, float otherwise = 0) {
    return float(ParseNumber(GetString(key)).value_or(otherwise));
  }
  static bool HasKey(std::string_view key) { return Saved::HasKey(Hidden(key)); }
  static void DeleteKey(std::string_view key) { Saved::DeleteKey(Hidden(key)); }

 private:
  static const framework::Cryptography& Cipher() {
    return *framework::CryptographyOf<framework::TextCipher::kAscii>::instance;
  }
  static std::string Hidden(std::string_view key) { return Cipher().PassCryptography(Join(key, *password)); }
};

}  // namespace puzzle
