#pragma once

#include <string>

namespace duvovorarevuvuvi {

// What is left of a time: "07:05:09", or "05:09" without the hours.
std::string CountdownText(double seconds, bool hasHours = true);

}  // namespace duvovorarevuvuvi
