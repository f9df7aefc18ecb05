#include "framework/stored_lists.h"

#include "engine/core/log.h"
#include "framework/cryptography.h"

namespace framework {
using engine::LogError;

namespace {

constexpr char kStrings = 3, kBools = 2;  // the first byte tells what follows

// In UTF-16, which counts a character of four UTF-8 bytes twice.
size_t UnitsAt(char byte) { return (byte & 0xC0) == 0x80 ? 0 : (byte & 0xF8) == 0xF0 ? 2 : 1; }

size_t UnitsOf(std::string_view text) {
  size_t units = 0;
  for (char byte : text) units += UnitsAt(byte);
  return units;
}

// The first so many units; none when the text is shorter or a character would be cut.
std::optional<std::string_view> Head(std::string_view text, size_t units) {
  size_t end = 0;
  for (; end < text.size() && UnitsAt(text[end]) <= units; ++end) units -= UnitsAt(text[end]);
  if (units > 0) return {};
  return text.substr(0, end);
}

template <class Item>
std::vector<Item> Corrupt(std::string_view key) {
  LogError("Corrupt preference file for ", key);
  return {};
}

}  // namespace

// The lengths of all items, then "|", then the items with nothing between them.
std::optional<std::string> StringListText::Of(const std::vector<std::string>& items, std::string_view key) {
  std::string lengths(1, kStrings), joined;
  for (const std::string& item : items) {
    const size_t units = UnitsOf(item);
    if (units > 255) {
      LogError("Strings cannot be longer than 255 characters when setting ", key);
      return {};
    }
    lengths += char(units);
    joined += item;
  }
  return Base64Of(lengths) + "|" + joined;
}

std::vector<std::string> StringListText::Read(std::string_view text, std::string_view key) {
  constexpr size_t kShortest = 4;  // what a single byte becomes
  const size_t bar = text.find('|');
  if (bar == text.npos || bar < kShortest) return Corrupt<std::string>(key);
  const std::optional<std::string> lengths = FromBase64(text.substr(0, bar));
  if (!lengths) return Corrupt<std::string>(key);
  if ((*lengths)[0] != kStrings) {
    LogError(key, " is not a string array");
    return {};
  }
  std::vector<std::string> items;
  std::string_view rest = text.substr(bar + 1);
  for (char units : lengths->substr(1)) {
    const std::optional<std::string_view> item = Head(rest, uint8_t(units));
    if (!item) return Corrupt<std::string>(key);
    items.emplace_back(*item);
    rest.remove_prefix(item->size());
  }
  return items;
}

// Their count in four bytes, the lowest first, then eight to a byte from the lowest bit on.
std::string BoolListText::Of(const std::vector<bool>& items) {
  std::string bytes(1, kBools);
  for (int shift = 0; shift < 32; shift += 8) bytes += char(items.size() >> shift);
  const size_t head = bytes.size();
  bytes.resize(head + (items.size() + 7) / 8);
  for (size_t i = 0; i < items.size(); ++i) bytes[head + i / 8] |= char(items[i] << i % 8);
  return Base64Of(bytes);
}

std::vector<bool> BoolListText::Read(std::string_view text, std::string_view key) {
  constexpr size_t kHead = 5;
  const std::optional<std::string> bytes = FromBase64(text);
  if (!bytes || bytes->size() < kHead) return Corrupt<bool>(key);
  if ((*bytes)[0] != kBools) {
    LogError(key, " is not a boolean array");
    return {};
  }
  size_t count = 0;
  for (size_t i = 1; i < kHead; ++i) count |= size_t(uint8_t((*bytes)[i])) << 8 * (i - 1);
  if (count > 8 * (bytes->size() - kHead)) return Corrupt<bool>(key);
  std::vector<bool> items(count);
  for (size_t i = 0; i < count; ++i) items[i] = (*bytes)[kHead + i / 8] >> i % 8 & 1;
  return items;
}

}  // namespace framework
