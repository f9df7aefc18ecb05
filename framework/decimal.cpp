#include "framework/decimal.h"

#include <algorithm>
#include <charconv>
#include <stdexcept>
#include <vector>

#include "engine/core/numbers.h"

namespace framework {

namespace {

constexpr int kMostDecimals = 28;
constexpr std::string_view kLargest = "79228162514264337593543950335";  // 96 bits

void DropZerosInFront(std::string& digits) {
  digits.erase(0, std::min(digits.find_first_not_of('0'), digits.size() - 1));
}

// Whole numbers as digits, without zeros in front.
bool IsLess(std::string_view a, std::string_view b) {
  return a.size() != b.size() ? a.size() < b.size() : a < b;
}

std::string Sum(std::string a, std::string b) {
  if (a.size() < b.size()) std::swap(a, b);
  b.insert(0, a.size() - b.size(), '0');
  int carry = 0;
  for (size_t i = a.size(); i-- > 0;) {
    int sum = (a[i] - '0') + (b[i] - '0') + carry;
    a[i] = char('0' + sum % 10);
    carry = sum / 10;
  }
  return carry ? "1" + a : a;
}

std::string Difference(std::string larger, std::string smaller) {
  smaller.insert(0, larger.size() - smaller.size(), '0');
  int borrowed = 0;
  for (size_t i = larger.size(); i-- > 0;) {
    int left = larger[i] - smaller[i] - borrowed;
    borrowed = left < 0;
    larger[i] = char('0' + left + 10 * borrowed);
  }
  DropZerosInFront(larger);
  return larger;
}

std::string Product(const std::string& a, const std::string& b) {
  std::vector<int> places(a.size() + b.size());
  for (size_t i = a.size(); i-- > 0;) {
    for (size_t j = b.size(); j-- > 0;) {
      int sum = places[i + j + 1] + (a[i] - '0') * (b[j] - '0');
      places[i + j + 1] = sum % 10;
      places[i + j] += sum / 10;
    }
  }
  std::string digits;
  for (int place : places) digits += char('0' + place);
  DropZerosInFront(digits);
  return digits;
}

// Without its last digits; halves go to the even neighbour.
std::string Rounded(const std::string& digits, size_t dropped) {
  std::string kept = "0" + (dropped < digits.size() ? digits.substr(0, digits.size() - dropped) : "");
  std::string rest = digits;
  rest.insert(0, dropped > rest.size() ? dropped - rest.size() : 0, '0');
  rest.erase(0, rest.size() - dropped);
  std::string half = "5" + std::string(dropped - 1, '0');
  if (rest > half || (rest == half && (kept.back() - '0') % 2)) kept = Sum(kept, "1");
  DropZerosInFront(kept);
  return kept;
}

}  // namespace

Decimal::Decimal(bool isNegative, std::string digits, int decimals) : isNegative_(isNegative) {
  DropZerosInFront(digits);
  // Each try begins with the exact number: one that is rounded twice is rounded wrongly.
  for (int dropped = std::max(0, decimals - kMostDecimals); dropped <= decimals; ++dropped) {
    digits_ = dropped ? Rounded(digits, size_t(dropped)) : digits;
    decimals_ = decimals - dropped;
    if (!IsLess(kLargest, digits_)) return;
  }
  throw std::overflow_error("a decimal number beyond 28 digits");
}

Decimal::Decimal(int64_t value) : isNegative_(value < 0), digits_(std::to_string(value)) {
  if (isNegative_) digits_.erase(0, 1);
}
Decimal::Decimal(double value) {
  std::optional<Decimal> read = Parse(engine::NumberText(value));
  if (!read) throw std::overflow_error("not a decimal number: " + engine::NumberText(value));
  *this = *read;
}
Decimal::Decimal(float value) {
  char text[32];
  auto end = std::to_chars(text, text + sizeof text, double(value), std::chars_format::general, 7).ptr;
  std::optional<Decimal> read = Parse(std::string_view(text, size_t(end - text)));
  if (!read) throw std::overflow_error("not a decimal number");
  *this = *read;
}

std::optional<Decimal> Decimal::Parse(std::string_view text) {
  bool isNegative = text.starts_with('-');
  if (isNegative || text.starts_with('+')) text.remove_prefix(1);
  size_t e = text.find_first_of("eE");
  int exponent = 0;
  if (e != text.npos) {
    std::optional<int> read = engine::ParseInt(text.substr(e + 1));
    if (!read || *read < -400 || *read > 400) return std::nullopt;
    exponent = *read;
  }
  std::string digits(text.substr(0, e));
  size_t point = digits.find('.');
  int decimals = -exponent;
  if (point != digits.npos) {
    digits.erase(point, 1);
    decimals += int(digits.size() - point);
  }
  if (digits.empty() || digits.find_first_not_of("0123456789") != digits.npos) return std::nullopt;
  if (decimals < 0) digits.append(size_t(-decimals), '0'), decimals = 0;
  return Decimal(isNegative, digits, decimals);
}

std::string Decimal::Text() const {
  std::string text = digits_;
  if (decimals_ > 0) {
    if (int(text.size()) <= decimals_) text.insert(0, size_t(decimals_) + 1 - text.size(), '0');
    text.insert(text.size() - size_t(decimals_), 1, '.');
  }
  return isNegative_ && digits_ != "0" ? "-" + text : text;
}
Decimal::operator double() const { return *engine::ParseNumber(Text()); }

std::string Decimal::Aligned(int decimals) const {
  std::string digits = digits_ + std::string(size_t(decimals - decimals_), '0');
  DropZerosInFront(digits);
  return digits;
}

Decimal Decimal::operator-() const {
  Decimal result = *this;
  result.isNegative_ = !isNegative_;
  return result;
}
Decimal operator+(const Decimal& a, const Decimal& b) {
  int decimals = std::max(a.decimals_, b.decimals_);
  std::string x = a.Aligned(decimals), y = b.Aligned(decimals);
  if (a.isNegative_ == b.isNegative_) return Decimal(a.isNegative_, Sum(x, y), decimals);
  return IsLess(x, y) ? Decimal(b.isNegative_, Difference(y, x), decimals)
                      : Decimal(a.isNegative_, Difference(x, y), decimals);
}
Decimal operator*(const Decimal& a, const Decimal& b) {
  return Decimal(a.isNegative_ != b.isNegative_, Product(a.digits_, b.digits_), a.decimals_ + b.decimals_);
}
std::strong_ordering operator<=>(const Decimal& a, const Decimal& b) {
  int decimals = std::max(a.decimals_, b.decimals_);
  std::string x = a.Aligned(decimals), y = b.Aligned(decimals);
  bool isNegative = a.isNegative_ && x != "0";
  if (isNegative != (b.isNegative_ && y != "0")) {
    return isNegative ? std::strong_ordering::less : std::strong_ordering::greater;
  }
  if (x == y) return std::strong_ordering::equal;
  return IsLess(x, y) != isNegative ? std::strong_ordering::less : std::strong_ordering::greater;
}

}  // namespace framework
