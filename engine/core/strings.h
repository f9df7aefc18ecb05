// Small changes of texts.
#pragma once

#include <locale.h>
#include <wctype.h>

#include <algorithm>
#include <cctype>
#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

inline std::string LowerCase(std::string_view text) {
  std::string lower(text);
  std::transform(lower.begin(), lower.end(), lower.begin(),
                 [](unsigned char c) { return char(std::tolower(c)); });
  return lower;
}

// The letter that begins at this byte of a UTF-8 text; `at` goes on to the next one.
inline uint32_t NextLetter(std::string_view text, size_t& at) {
  auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : uint8_t(0); };
  uint8_t first = byte(at++);
  int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC0 ? 1 : 0;
  uint32_t letter = more == 3 ? first & 7 : more == 2 ? first & 15 : more == 1 ? first & 31 : first;
  for (; more > 0 && (byte(at) & 0xC0) == 0x80; --more) letter = letter << 6 | (byte(at++) & 63);
  return letter;
}
inline void AppendLetter(std::string& text, uint32_t letter) {
  auto later = [&](int bits) { return char(0x80 | (letter >> bits & 63)); };
  if (letter < 0x80) text += char(letter);
  else if (letter < 0x800) text += {char(0xC0 | letter >> 6), later(0)};
  else if (letter < 0x10000) text += {char(0xE0 | letter >> 12), later(6), later(0)};
  else text += {char(0xF0 | letter >> 18), later(12), later(6), later(0)};
}

// Of any alphabet.
inline std::string UpperCase(std::string_view text) {
  static const locale_t kLetters = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  std::string upper;
  for (size_t at = 0; at < text.size();) {
    const uint32_t letter = NextLetter(text, at);
    AppendLetter(upper, kLetters ? towupper_l(letter, kLetters) : towupper(letter));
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
