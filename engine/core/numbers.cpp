#include "engine/core/numbers.h"

#include <algorithm>
#include <charconv>
#include <limits>

namespace engine {

namespace {

constexpr int kDigits = 15;  // what a double holds of any decimal number

std::string_view Trimmed(std::string_view text) {
  constexpr std::string_view kBlank = " \t\r\n\v\f";
  size_t first = text.find_first_not_of(kBlank);
  if (first == text.npos) return {};
  return text.substr(first, text.find_last_not_of(kBlank) - first + 1);
}

// The whole text as one number of the type, or none.
template <class Number>
std::optional<Number> ParseAll(std::string_view text) {
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  Number value{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return value;
}

// Decimal digits with the point behind the first `whole` of them.
struct Decimal {
  std::string digits;
  int whole = 0;

  explicit Decimal(double positive) {
    char text[32];
    auto end =
        std::to_chars(text, text + sizeof text, positive, std::chars_format::scientific, kDigits - 1).ptr;
    std::string_view all(text, size_t(end - text));  // d.dddde+xx
    size_t exponent = all.find('e');
    digits = std::string(all.substr(0, 1)) + std::string(all.substr(2, exponent - 2));
    whole = *ParseAll<int>(all.substr(exponent + 1)) + 1;
    if (whole < 0) digits.insert(0, size_t(-whole), '0'), whole = 0;
    if (whole > int(digits.size())) digits.resize(size_t(whole), '0');
  }

  void RoundTo(int decimals) {
    size_t kept = size_t(whole + decimals);
    if (kept >= digits.size()) return;
    bool up = digits[kept] >= '5';
    digits.resize(kept);
    for (size_t i = kept; up && i-- > 0;) {
      up = digits[i] == '9';
      digits[i] = up ? '0' : char(digits[i] + 1);
    }
    if (up) digits.insert(0, 1, '1'), ++whole;
  }
};

}  // namespace

std::string NumberText(double value) {
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
  if (value == 0) return "0";
  char text[32];
  auto end = std::to_chars(text, text + sizeof text, value, std::chars_format::general, kDigits).ptr;
  std::replace(text, end, 'e', 'E');
  return std::string(text, end);
}

std::string FormatNumber(double value, std::string_view pattern) {
  if (!std::isfinite(value)) return NumberText(value);
  size_t point = std::min(pattern.find('.'), pattern.size());
  std::string_view wholePart = pattern.substr(0, point);
  std::string_view fraction = pattern.substr(std::min(point + 1, pattern.size()));
  size_t leastWhole = size_t(std::count(wholePart.begin(), wholePart.end(), '0'));
  size_t leastDecimals = fraction.find_last_of('0') + 1;  // npos + 1 is 0

  Decimal number(std::abs(value));
  number.RoundTo(int(fraction.size()));
  std::string whole = number.digits.substr(0, size_t(number.whole));
  std::string decimals = number.digits.substr(size_t(number.whole));
  whole.erase(0, std::min(whole.find_first_not_of('0'), whole.size()));
  decimals.erase(decimals.find_last_not_of('0') + 1);

  bool isZero = whole.empty() && decimals.empty();
  if (whole.size() < leastWhole) whole.insert(0, leastWhole - whole.size(), '0');
  if (decimals.size() < leastDecimals) decimals.resize(leastDecimals, '0');
  std::string text = value < 0 && !isZero ? "-" + whole : whole;
  return decimals.empty() ? text : text + "." + decimals;
}

std::optional<double> ParseNumber(std::string_view text) {
  std::string plain(Trimmed(text));
  // Only whole digits are grouped: "1,234.5", never "1.2,3".
  auto wholeEnd =
      std::find_if(plain.begin(), plain.end(), [](char c) { return c == '.' || c == 'e' || c == 'E'; });
  plain.erase(std::remove(plain.begin(), wholeEnd, ','), wholeEnd);
  return ParseAll<double>(plain);
}
std::optional<int> ParseInt(std::string_view text) { return ParseAll<int>(Trimmed(text)); }

int RoundToInt(double value) {
  if (std::isnan(value)) return 0;
  constexpr double kLow = std::numeric_limits<int>::min(), kHigh = std::numeric_limits<int>::max();
  return int(std::clamp(std::nearbyint(value), kLow, kHigh));
}

}  // namespace engine
