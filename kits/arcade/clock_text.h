// Times as texts, for labels of scores and timers.
#pragma once

#include <string>
#include <string_view>

namespace arcade {

// A time in seconds in one of these forms; "error" for any other.
//
//   "0:00.0" "0:00.00" "0:00.000"   1:15.2       also with a "#" before them
//   "#0:00" "#00:00"                1:15  01:15
//   "#0.0" "00.0" "00.00" "00.000" "#00.000"     15:2, the seconds of the minute and what is behind them
//   "custom"                        00:01:15
std::string FloatToTime(float toConvert, std::string_view format);

// "2:5" for two minutes and five seconds, with the hours before them from one hour on.
std::string GetDurationString(float seconds);

}  // namespace arcade
