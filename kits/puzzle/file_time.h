// Moments as some games keep them: a whole number of 100-nanosecond steps since 1601, in decimal.
#pragma once

#include <cmath>
#include <string>

namespace puzzle {

// Moments are seconds since 1970, of UTC.
struct FileTime {
  static std::string Text(double utc) {
    return std::to_string(std::llround((utc + kFrom1601To1970) * 1000) * kStepsInMillisecond);
  }
  // `otherwise` for anything that is no such number.
  static double Parse(const std::string& text, double otherwise) {
    if (text.empty() || text.size() > 18 || text.find_first_not_of("0123456789") != std::string::npos)
      return otherwise;
    return double(std::stoll(text) / kStepsInMillisecond) / 1000 - kFrom1601To1970;
  }

 private:
  static constexpr double kFrom1601To1970 = 11644473600;  // seconds
  static constexpr long long kStepsInMillisecond = 10000;
};

}  // namespace puzzle
