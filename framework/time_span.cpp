#include "framework/time_span.h"

#include <cstdio>

#include "engine/core/log.h"
#include "engine/core/numbers.h"

namespace framework {

using namespace std::chrono;

std::string TimeSpanText(TimeSpan span) {
  const hh_mm_ss time(abs(span % days(1)));
  char text[64];
  std::snprintf(text, sizeof text, "%02d:%02d:%02d", int(time.hours().count()), int(time.minutes().count()),
                int(time.seconds().count()));
  std::string whole = text;
  if (int64_t fraction = time.subseconds().count()) {
    std::snprintf(text, sizeof text, ".%07d", int(fraction));
    whole += text;
  }
  if (int64_t count = abs(duration_cast<days>(span)).count()) whole = engine::Join(count, ".", whole);
  return span < span.zero() ? "-" + whole : whole;
}

std::optional<TimeSpan> ParseTimeSpan(std::string_view text) {
  bool isNegative = text.starts_with('-');
  std::string rest(text.substr(isNegative));
  int count = 0, hour = 0, minute = 0, second = 0, length = 0;
  size_t point = rest.find('.');
  if (point < rest.find(':')) {
    if (std::sscanf(rest.c_str(), "%7d.%n", &count, &length) != 1 || size_t(length) != point + 1) return {};
    rest.erase(0, size_t(length));
  }
  if (std::sscanf(rest.c_str(), "%2d:%2d:%2d%n", &hour, &minute, &second, &length) != 3) return {};
  std::string fraction = rest.substr(size_t(length));
  bool hasFraction = fraction.size() == 8 && fraction[0] == '.' &&
                     fraction.find_first_not_of("0123456789", 1) == fraction.npos;
  if ((!fraction.empty() && !hasFraction) || hour > 23 || minute > 59 || second > 59) return {};
  TimeSpan span = days(count) + hours(hour) + minutes(minute) + seconds(second);
  if (hasFraction) span += TimeSpan(std::stoi(fraction.substr(1)));
  return isNegative ? -span : span;
}

std::string CountdownText(double seconds, bool hasHours) {
  const auto all = int64_t(std::clamp(seconds, 0.0, 1e9));
  const auto two = [](int64_t value) { return engine::FormatNumber(double(value), "00"); };
  return hasHours ? engine::Join(two(all / 3600), ":", two(all / 60 % 60), ":", two(all % 60))
                  : engine::Join(two(all / 60), ":", two(all % 60));
}

}  // namespace framework
