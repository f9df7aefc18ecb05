#include "framework/cryptography.h"

#include <openssl/evp.h>

#include "engine/app.h"
#include "engine/scene/data.h"

namespace framework {
using namespace engine;

namespace {

constexpr std::string_view kBase64 = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr size_t kBlock = 16;
// Fixed, so that a text always looks the same in its file.
constexpr unsigned char kFirstBlock[kBlock + 1] = "k1v0ra-0pen-b0x7";
constexpr std::string_view kPasswordLetters = "QWERTYUIOPASDFGHJKLZXCVBNMqwertyuiopasdfghjkzxcvbnm0123456789";
constexpr std::string_view kPasswordSalt = "w7Kd", kDataSalt = "p9Rt-3x";
static_assert(kPasswordLetters.size() == 61 && kPasswordSalt.size() == 4 && kDataSalt.size() == 7);

const unsigned char* Bytes(std::string_view text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}
unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

std::string Digest(const EVP_MD* kind, std::string_view data) {
  std::string digest(EVP_MAX_MD_SIZE, '\0');
  unsigned length = 0;
  if (!EVP_Digest(data.data(), data.size(), Bytes(digest), &length, kind, nullptr))
    throw std::runtime_error("the digest is not available");
  digest.resize(length);
  return digest;
}

// AES-256 in CBC mode. Fails only when deciphering what is damaged or has another key.
std::string Cipher(bool isEncrypting, std::string_view bytes, const std::string& key) {
  std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(),
                                                                     EVP_CIPHER_CTX_free);
  std::string result(bytes.size() + kBlock, '\0');
  int length = 0, last = 0;
  bool isDone = EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, Bytes(std::string_view(key)),
                                  kFirstBlock, isEncrypting) &&
                EVP_CipherUpdate(context.get(), Bytes(result), &length, Bytes(bytes), int(bytes.size())) &&
                EVP_CipherFinal_ex(context.get(), Bytes(result) + length, &last);
  if (!isDone) throw DataError("the text is damaged or was enciphered under another password");
  result.resize(size_t(length + last));
  return result;
}

bool IsContinuation(char c) { return (c & 0xC0) == 0x80; }

std::string ToAscii(std::string_view utf8) {
  std::string ascii;
  for (char c : utf8) {
    if (!IsContinuation(c)) ascii += c & 0x80 ? '?' : c;
  }
  return ascii;
}

// Bytes that are no UTF-8 become the character that stands for them.
std::string Repaired(const std::string& text) {
  std::string quoted = nlohmann::json(text).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
  return nlohmann::json::parse(quoted).get<std::string>();
}

}  // namespace

std::string Base64Of(std::string_view bytes) {
  std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // the library ends it with a zero
  text.resize(size_t(EVP_EncodeBlock(Bytes(text), Bytes(bytes), int(bytes.size()))));
  return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
  std::string letters(text);
  std::erase_if(letters, [](char c) { return c == ' ' || (c >= '\t' && c <= '\r'); });
  size_t end = std::min(letters.find_first_not_of(kBase64), letters.size());
  size_t padding = letters.size() - end;
  if (letters.size() % 4 || padding > 2 || letters.find_first_not_of('=', end) != letters.npos) return {};
  std::string bytes(letters.size() / 4 * 3, '\0');
  EVP_DecodeBlock(Bytes(bytes), Bytes(letters), int(letters.size()));
  bytes.resize(bytes.size() - padding);
  return bytes;
}

std::string Cryptography::Encoded(std::string_view text) const {
  return cipher_ == TextCipher::kAscii ? ToAscii(text) : std::string(text);
}

std::string Cryptography::EncryptString(std::string_view plainText, std::string_view password) const {
  if (cipher_ == TextCipher::kNone) return std::string(plainText);
  return Base64Of(Cipher(true, Encoded(plainText), Digest(EVP_sha256(), Encoded(password))));
}

std::string Cryptography::DecryptString(std::string_view cipherText, std::string_view password) const {
  if (cipher_ == TextCipher::kNone || cipherText.empty()) return std::string(cipherText);
  const std::optional<std::string> bytes = FromBase64(cipherText);
  if (!bytes) throw DataError("expected an enciphered text, found something else");
  std::string text = Cipher(false, *bytes, Digest(EVP_sha256(), Encoded(password)));
  if (cipher_ == TextCipher::kUtf8) return Repaired(text);
  std::replace_if(
      text.begin(), text.end(), [](char c) { return c & 0x80; }, '?');
  return text;
}

std::string Cryptography::ToBase64(std::string_view text) const {
  if (cipher_ == TextCipher::kNone) return std::string(text);
  std::string name = Base64Of(text);
  std::replace(name.begin(), name.end(), '/', '-');
  return name;
}

std::string Cryptography::PassCryptography(std::string_view data) const {
  std::string digits;
  for (unsigned char byte : Digest(EVP_md5(), ToAscii(Join(data, kDataSalt)))) {
    digits += {"0123456789ABCDEF"[byte >> 4], "0123456789ABCDEF"[byte & 15]};
  }
  return digits;
}

std::string Cryptography::GetSolt() const { return std::string(kPasswordSalt); }

std::string Cryptography::GeneratePassword() const {
  std::string password;
  for (int i = 0; i < 8; ++i)
    password += kPasswordLetters[size_t(Dice().Below(int(kPasswordLetters.size())))];
  return password;
}

}  // namespace framework
