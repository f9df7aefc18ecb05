// Small changes of texts.
#pragma once

#include <locale.h>
#include <wctype.h>

#include <algorithm>
#include <cctype>
#include <string>
#include <string_view>

namespace engine {

inline std::string LowerCase(std::string_view text) {
  std::string lower(text);
  std::transform(lower.begin(), lower.end(), lower.begin(),
                 [](unsigned char c) { return char(std::tolower(c)); });
  return lower;
}
// Also letters with accents, Greek and Cyrillic ones: all that UTF-8 writes in two bytes.
inline std::string UpperCase(std::string_view text) {
  static const locale_t kLetters = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  std::string upper(text);
  for (size_t i = 0; i < upper.size(); ++i) {
    const auto c = static_cast<unsigned char>(upper[i]);
    if (c < 0x80) upper[i] = char(std::toupper(c));
    if ((c & 0xE0) != 0xC0 || i + 1 == upper.size() || !kLetters) continue;
    const wint_t letter = towupper_l(wint_t((c & 0x1F) << 6 | (upper[i + 1] & 0x3F)), kLetters);
    if (letter < 0x80 || letter >= 0x800) continue;
    upper[i] = char(0xC0 | letter >> 6);
    upper[i + 1] = char(0x80 | (letter & 0x3F));
  }
  return upper;
}

// Every `part` of the text makes way for `by`.
inline std::string Replaced(std::string text, std::string_view part, std::string_view by) {
  for (size_t at = 0; !part.empty() && (at = text.find(part, at)) != text.npos; at += by.size())
    text.replace(at, part.size(), by);
  return text;
}

}  // namespace engine
