// Numbers that are exact in the digits that people write: 28 of them, and up to 28 behind the point.
#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace framework {

// Results that need more digits are rounded, halves to the even neighbour; too large ones throw
// std::overflow_error. Zeros at the end are kept: "1.50" stays "1.50".
class Decimal {
 public:
  Decimal() = default;
  Decimal(int value) : Decimal(int64_t(value)) {}
  Decimal(int64_t value);
  explicit Decimal(double value);  // 15 digits
  explicit Decimal(float value);   // 7 digits
  // As NumberText and Text write them; none for anything else.
  static std::optional<Decimal> Parse(std::string_view text);

  std::string Text() const;  // never with an exponent
  explicit operator double() const;

  Decimal operator-() const;
  friend Decimal operator+(const Decimal& a, const Decimal& b);
  friend Decimal operator-(const Decimal& a, const Decimal& b) { return a + -b; }
  friend Decimal operator*(const Decimal& a, const Decimal& b);
  friend std::strong_ordering operator<=>(const Decimal& a, const Decimal& b);
  friend bool operator==(const Decimal& a, const Decimal& b) { return (a <=> b) == 0; }

 private:
  Decimal(bool isNegative, std::string digits, int decimals);
  std::string Aligned(int decimals) const;

  bool isNegative_ = false;
  std::string digits_ = "0";  // without zeros in front
  int decimals_ = 0;          // how many of them stand behind the point
};

}  // namespace framework
