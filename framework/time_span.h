// Lengths of time as games store and show them.
#pragma once

#include <algorithm>
#include <chrono>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace framework {

// In steps of 100 ns; seconds, minutes and days of std::chrono turn into it by themselves.
using TimeSpan = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;

inline TimeSpan SpanOf(double seconds) {
  return std::chrono::round<TimeSpan>(std::chrono::duration<double>(seconds));
}
inline double SecondsOf(TimeSpan span) { return std::chrono::duration<double>(span).count(); }

// "1.02:03:04.5000000": days, hours, minutes, seconds and a fraction; days and fraction only when there are
// any.
std::string TimeSpanText(TimeSpan span);
std::optional<TimeSpan> ParseTimeSpan(std::string_view text);

// What is left of a wait, as screens show it: "07:05:09", or "05:09" without the hours.
std::string CountdownText(double seconds, bool hasHours = true);

// Seconds until something comes again that came at `last` and comes every `period` seconds; 0 when it is due.
// Where the clock was wrong once, `last` lies ahead of `now`: the wait begins anew with `store(now)`, and is
// never longer than the period.
template <class Store>
double SecondsLeft(double last, double period, double now, Store&& store) {
  if (last > now) store(last = now);
  return std::max(0.0, last + period - now);
}

}  // namespace framework
