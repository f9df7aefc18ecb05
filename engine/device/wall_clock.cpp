#include "engine/device/wall_clock.h"

#include <chrono>
#include <cmath>
#include <cstdio>
#include <ctime>

namespace engine {

double SystemClock::UtcNow() const {
  return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}
double SystemClock::LocalOffset(double utc) const {
  auto moment = time_t(std::floor(utc));
  tm local{};
  return localtime_r(&moment, &local) ? double(local.tm_gmtoff) : 0;
}

Date Date::At(double seconds) {
  using namespace std::chrono;
  sys_seconds moment{std::chrono::seconds(int64_t(std::floor(seconds)))};
  auto midnight = floor<days>(moment);
  year_month_day day(midnight);
  hh_mm_ss time(moment - midnight);
  return {int(day.year()),           int(unsigned(day.month())),  int(unsigned(day.day())),
          int(time.hours().count()), int(time.minutes().count()), int(time.seconds().count())};
}
double Date::Seconds() const {
  using namespace std::chrono;
  sys_days midnight = std::chrono::year(year) / month / day;
  return double(midnight.time_since_epoch().count()) * 86400 + hour * 3600 + minute * 60 + second;
}

std::string DateText(double seconds) {
  Date date = Date::At(seconds);
  char text[64];
  std::snprintf(text, sizeof text, "%02d/%02d/%04d %02d:%02d:%02d", date.month, date.day, date.year,
                date.hour, date.minute, date.second);
  return text;
}

std::optional<double> ParseDate(std::string_view text) {
  std::string whole(text);
  Date date;
  int length = 0;
  int count = std::sscanf(whole.c_str(), "%2d/%2d/%4d%n %2d:%2d:%2d%n", &date.month, &date.day, &date.year,
                          &length, &date.hour, &date.minute, &date.second, &length);
  bool isComplete = (count == 3 || count == 6) && length == int(whole.size());
  // A moment that is on the calendar comes back as the same date.
  if (!isComplete || Date::At(date.Seconds()) != date) return std::nullopt;
  return date.Seconds();
}

}  // namespace engine
