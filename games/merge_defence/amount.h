// Amounts of money, damage and hit points: they outgrow every plain number.
#pragma once

#include <compare>
#include <string>
#include <string_view>

#include "framework/time_span.h"

namespace cardefender {

// value x 1000^unit. The same amount has many forms; comparing and subtracting don't mind which.
struct Amount {
  double value = 0;
  int unit = 0;

  // Raised: at most a million, in as high a unit as that takes.
  Amount& FixUnit();
  // Lowered: at least so much, unless the unit is 0 already.
  Amount& FixNumber(double atLeast = 1'000'000);

  void AddValue(Amount more, double times = 1);
  void AddPercents(Amount percents);        // of itself
  Amount MinusValue(Amount less) const;     // never below 0; lowered
  Amount GetTimesValue(Amount each) const;  // how often `each` fits in; lowered
  Amount Times(double factor) const { return Amount{value * factor, unit}.FixUnit(); }
  Amount Times(Amount factor) const { return Amount{value * factor.value, unit + factor.unit}.FixUnit(); }

  // In another unit.
  double In(int otherUnit) const;
  // Below one, there is nothing left of it.
  bool IsGone() const { return In(0) < 1; }
  bool IsSound() const;  // finite, not negative, in a unit that exists

  std::partial_ordering operator<=>(Amount other) const;
  bool operator==(Amount other) const { return (*this <=> other) == 0; }
};

// Builds short texts many times a second in one buffer.
class StringFast {
 public:
  explicit StringFast(size_t capacity = 32) { buffer_.reserve(capacity); }
  StringFast& Clear() {
    buffer_.clear();
    return *this;
  }
  StringFast& Append(std::string_view text) {
    buffer_ += text;
    return *this;
  }
  StringFast& Append(int value);
  // Halves go to the even neighbour. Of the decimals, zeros at the end are left out, and above a million all.
  StringFast& Append(double value, int decimals = 0);
  const std::string& ToString() const { return buffer_; }

 private:
  std::string buffer_;
};

// "01:02:05" from seconds with a fraction, "62:05" from whole ones.
inline std::string ConvertToTime(double seconds) { return framework::CountdownText(seconds); }
inline std::string ConvertToTime(int seconds) { return framework::CountdownText(seconds, false); }
// "Round {0}" with its values in place.
std::string Filled(std::string text, std::initializer_list<std::string_view> values);

}  // namespace cardefender
