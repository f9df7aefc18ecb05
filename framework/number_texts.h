// Large numbers and times as players read them.
#pragma once

#include <string>
#include <string_view>

#include "framework/time_span.h"

namespace framework {

// "999", "1.23K", "15.3M"; 0 is an empty text, and negative numbers stay as they are. The name of a thousand
// millions differs between games.
std::string ShortNumber(double value, std::string_view thousandMillions = "G");

// 65 seconds and 7: "1:05" and "0:07" when padded, as solitaire shows them, "1:5" and "7" when plain. Whole
// days are left out.
enum class ClockStyle { kPadded, kPlain };
std::string ClockText(TimeSpan time, ClockStyle style);

}  // namespace framework
