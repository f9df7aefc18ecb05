// The clock on the wall: what time and day it is for the player. For the time of a game, see scene/clock.h.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Moments are seconds since 1970-01-01 00:00:00, of UTC or of the player's own clock.
class WallClock {
 public:
  virtual ~WallClock() = default;
  virtual double UtcNow() const = 0;
  // Seconds that the player's clock is ahead of UTC at a moment of UTC.
  virtual double LocalOffset(double utc) const = 0;
  double LocalNow() const {
    double utc = UtcNow();
    return utc + LocalOffset(utc);
  }
};

class SystemClock : public WallClock {
 public:
  double UtcNow() const override;
  double LocalOffset(double utc) const override;
};

// Stands still until it is told otherwise: for tests.
class SettableClock : public WallClock {
 public:
  explicit SettableClock(double utc = 1735725600) : start_(utc) {}  // 2025-01-01 10:00:00
  double UtcNow() const override { return start_ + passed_; }
  double LocalOffset(double) const override { return offset; }
  void Set(double utc) { start_ = utc, passed_ = 0; }
  void Advance(double seconds) { passed_ += seconds; }

  double offset = 0;  // of the local clock

 private:
  // Apart from the start, so that a million short steps add up to their sum.
  double start_, passed_ = 0;
};

// A day and a time of day, in whole seconds.
struct Date {
  int year = 1970, month = 1, day = 1;
  int hour = 0, minute = 0, second = 0;

  static Date At(double seconds);
  double Seconds() const;
  bool operator==(const Date&) const = default;
};

// The one form in which dates are stored: "12/31/2025 23:59:59".
std::string DateText(double seconds);
// Reads that form, or its day alone; none for anything else and for days that no calendar has.
std::optional<double> ParseDate(std::string_view text);

}  // namespace engine
