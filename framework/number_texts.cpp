#include "framework/number_texts.h"

#include "engine/core/log.h"
#include "engine/core/numbers.h"

namespace framework {

std::string ShortNumber(double value, std::string_view thousandMillions) {
  if (!std::isfinite(value)) return engine::NumberText(value);
  if (value < 1000) return engine::FormatNumber(value, "#");
  int thousands = 0;
  for (; value >= 1000; value /= 1000) ++thousands;

  constexpr std::string_view kNames[] = {"K",  "M",  "G",  "T",  "P",  "E",  "Z",  "Y",   "KY",
                                         "MY", "GY", "TY", "PY", "EY", "ZY", "YY", "KYY", "MYY"};
  std::string name = thousands <= int(std::size(kNames)) ? std::string(kNames[thousands - 1])
                     : thousands == 100                  ? "Googol"
                                                         : engine::Join("x10^", thousands);
  if (thousands == 3) name = thousandMillions;
  return engine::FormatNumber(value, value < 10 ? "#.##" : value < 100 ? "#.#" : "#") + name;
}

std::string ClockText(TimeSpan time, ClockStyle style) {
  using namespace std::chrono;
  int64_t whole = duration_cast<seconds>(time).count();
  int64_t hour = whole / 3600 % 24, minute = whole / 60 % 60, second = whole % 60;
  bool isPadded = style == ClockStyle::kPadded;
  std::string text;
  if (hour >= 1) text += engine::Join(hour, ":");
  if (hour >= 1 || minute >= (isPadded ? 0 : 1)) text += engine::Join(minute, ":");
  return engine::Join(text, isPadded && second <= 9 ? "0" : "", second);
}

}  // namespace framework
