#include "games/merge_defence/amount.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace cardefender {

namespace {
constexpr double kMost = 1'000'000;
constexpr int kHighestUnit = 1000;

// How much more a is than b, in the higher unit of the two. What only the last digits of a double tell apart
// is the same amount in another form.
double Difference(Amount a, Amount b) {
  const int unit = std::max(a.unit, b.unit);
  const double one = a.In(unit), other = b.In(unit), difference = one - other;
  return std::abs(difference) <= 1e-12 * std::max(std::abs(one), std::abs(other)) ? 0 : difference;
}
}  // namespace

Amount& Amount::FixUnit() {
  while (value > kMost && unit < kHighestUnit) value /= 1000, ++unit;
  return *this;
}

Amount& Amount::FixNumber(double atLeast) {
  while (value < atLeast && unit > 0) value *= 1000, --unit;
  return *this;
}

double Amount::In(int otherUnit) const { return value * std::pow(1000.0, unit - otherUnit); }

bool Amount::IsSound() const {
  return std::isfinite(value) && value >= 0 && unit >= 0 && unit <= kHighestUnit;
}

void Amount::AddValue(Amount more, double times) {
  more.value *= times;
  if (more.value == 0) return;
  const int higher = std::max(unit, more.unit);
  *this = {In(higher) + more.In(higher), higher};
  FixUnit();
}

void Amount::AddPercents(Amount percents) { AddValue({value * percents.value / 100, unit + percents.unit}); }

Amount Amount::MinusValue(Amount less) const {
  const double rest = Difference(*this, less);
  if (rest <= 0) return {};
  return Amount{rest, std::max(unit, less.unit)}.FixNumber();
}

Amount Amount::GetTimesValue(Amount each) const {
  if (each.value == 0) return {};
  Amount times{value / each.value, unit - each.unit};
  if (times.unit < 0) times = {times.In(0), 0};
  return times.FixNumber();
}

std::partial_ordering Amount::operator<=>(Amount other) const { return Difference(*this, other) <=> 0; }

// --- Texts ---

StringFast& StringFast::Append(int value) {
  char digits[16];
  buffer_.append(digits, std::to_chars(digits, digits + sizeof digits, value).ptr);
  return *this;
}

StringFast& StringFast::Append(double value, int decimals) {
  if (value < 0) Append("-");
  value = std::abs(value);
  int places = 0;
  for (; places < decimals && value < kMost; ++places) value *= 10;
  char digits[400];
  const double whole = std::nearbyint(value);
  std::string text(digits,
                   std::to_chars(digits, digits + sizeof digits, whole, std::chars_format::fixed).ptr);
  if (places > 0) {
    if (int(text.size()) <= places) text.insert(0, size_t(places) + 1 - text.size(), '0');
    text.insert(text.size() - size_t(places), ".");
    text.erase(text.find_last_not_of('0') + 1);
    if (text.back() == '.') text.pop_back();
  }
  return Append(text);
}

std::string Filled(std::string text, std::initializer_list<std::string_view> values) {
  char mark[] = "{0}";
  for (std::string_view value : values) {
    if (const size_t at = text.find(mark); at != text.npos) text.replace(at, 3, value);
    ++mark[1];
  }
  return text;
}

}  // namespace cardefender
