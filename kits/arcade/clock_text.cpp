#include "kits/arcade/clock_text.h"

#include <cmath>

#include "engine/core/log.h"
#include "framework/time_span.h"

namespace arcade {

using engine::Join;

namespace {

struct Format {
  std::string_view name;
  size_t minuteDigits, secondDigits, fractionDigits;  // 0: left out
};
constexpr Format kFormats[] = {
    {"0:00.0", 1, 2, 1},   {"#0:00.0", 1, 2, 1},   {"0:00.00", 1, 2, 2}, {"#0:00.00", 1, 2, 2},
    {"0:00.000", 1, 2, 3}, {"#0:00.000", 1, 2, 3}, {"#0:00", 1, 2, 0},   {"#00:00", 2, 2, 0},
    {"#0.0", 0, 1, 1},     {"00.0", 0, 2, 1},      {"00.00", 0, 2, 2},   {"00.000", 0, 2, 3},
    {"#00.000", 0, 2, 3},
};

std::string Padded(int number, size_t digits) {
  std::string text = Join(number);
  return text.size() < digits ? std::string(digits - text.size(), '0') + text : text;
}

}  // namespace

std::string FloatToTime(float toConvert, std::string_view format) {
  const int whole = int(std::floor(toConvert));
  if (format == "custom") return framework::CountdownText(toConvert);
  for (const Format& known : kFormats) {
    if (known.name != format) continue;
    std::string text = Padded(whole % 60, known.secondDigits);
    if (known.minuteDigits > 0) text = Join(Padded(whole / 60, known.minuteDigits), ":", text);
    if (known.fractionDigits > 0) {
      const float parts = std::pow(10.0f, float(known.fractionDigits));
      text += known.minuteDigits > 0 ? "." : ":";
      text += Padded(int(std::fmod(toConvert * parts, parts)), known.fractionDigits);
    }
    return text;
  }
  return "error";
}

std::string GetDurationString(float seconds) {
  const int whole = int(seconds);
  const std::string text = Join(whole % 3600 / 60, ":", whole % 60);
  return std::abs(whole) < 3600 ? text : Join(whole / 3600, ":", text);
}

}  // namespace arcade
