// Texts made unreadable for whoever opens a saved file.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace framework {

// Bytes as letters. White space between them is skipped; damaged ones read as none.
std::string Base64Of(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);

// How a game enciphers its texts. In ASCII every other character becomes "?".
enum class TextCipher { kNone, kAscii, kUtf8 };

class Cryptography {
 public:
  constexpr explicit Cryptography(TextCipher cipher) : cipher_(cipher) {}

  // The same text and password always give the same result.
  std::string EncryptString(std::string_view plainText, std::string_view password) const;
  // Throws engine::DataError when the text is damaged or was enciphered under another password.
  std::string DecryptString(std::string_view cipherText, std::string_view password) const;
  // A form of the text that is a file name.
  std::string ToBase64(std::string_view text) const;

  std::string PassCryptography(std::string_view data) const;  // a digest in 32 hexadecimal digits
  std::string GetSolt() const;
  std::string GeneratePassword() const;  // 8 letters and digits

 private:
  std::string Encoded(std::string_view text) const;
  TextCipher cipher_;
};

// A game's own: using CryptographyManager = framework::CryptographyOf<TextCipher::kUtf8>;
// then CryptographyManager::instance->EncryptString(...).
template <TextCipher cipher>
class CryptographyOf : public Cryptography {
  static constexpr Cryptography theOne_{cipher};

 public:
  static constexpr const Cryptography* instance = &theOne_;
};
using CryptographyManager = CryptographyOf<TextCipher::kNone>;

}  // namespace framework
