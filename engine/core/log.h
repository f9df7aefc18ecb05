// The program's log. Lines go to the sinks of the running app (standard error, a test's list).
#pragma once

#include <exception>
#include <functional>
#include <string>
#include <string_view>
#include <utility>

namespace engine {

enum class LogLevel { kInfo, kWarning, kError };

struct LogLine {
  LogLevel level;
  std::string text;
};

// A line of the log; several values are joined without blanks: Log("Load ", name).
void WriteLog(LogLevel level, std::string text);
// Where lines go from now on, for this thread; the previous sink is returned.
using LogSink = std::function<void(const LogLine&)>;
LogSink SetLogSink(LogSink sink);

inline void AppendText(std::string& out, std::string_view text) { out += text; }
inline void AppendText(std::string& out, const char* text) { out += text; }
inline void AppendText(std::string& out, bool value) { out += value ? "true" : "false"; }
void AppendText(std::string& out, double value);
void AppendText(std::string& out, float value);
template <class T>
requires std::is_integral_v<T>
void AppendText(std::string& out, T value) { out += std::to_string(value); }

// Values side by side in one text, numbers in the one fixed format.
template <class... Parts>
std::string Join(const Parts&... parts) {
  std::string out;
  (AppendText(out, parts), ...);
  return out;
}

template <class... Parts>
void Log(const Parts&... parts) {
  WriteLog(LogLevel::kInfo, Join(parts...));
}
template <class... Parts>
void LogWarning(const Parts&... parts) {
  WriteLog(LogLevel::kWarning, Join(parts...));
}
template <class... Parts>
void LogError(const Parts&... parts) {
  WriteLog(LogLevel::kError, Join(parts...));
}

// Runs a callback; an exception is logged as an error with the place where it happened, and ends only the
// callback.
template <class Callback>
bool Guarded(std::string_view where, Callback&& callback) {
  try {
    callback();
    return true;
  } catch (const std::exception& e) {
    LogError(where, ": ", e.what());
  }
  return false;
}
// For what is tried again and again, as saving is: a series of failures is logged once, or a full disk would
// fill the log, too. `isFailing` remembers the last try.
template <class Callback>
bool GuardedEachTime(std::string_view where, bool& isFailing, Callback&& callback) {
  try {
    callback();
    isFailing = false;
  } catch (const std::exception& e) {
    if (!std::exchange(isFailing, true)) LogError(where, ": ", e.what());
  }
  return !isFailing;
}

}  // namespace engine
