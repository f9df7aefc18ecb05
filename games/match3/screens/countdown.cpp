#include "games/match3/screens/countdown.h"

#include <algorithm>
#include <cstdio>

namespace duvovorarevuvuvi {

std::string CountdownText(double seconds, bool hasHours) {
  const int all = std::max(0, int(seconds));
  char text[32];
  if (hasHours) std::snprintf(text, sizeof text, "%02d:%02d:%02d", all / 3600, all / 60 % 60, all % 60);
  else std::snprintf(text, sizeof text, "%02d:%02d", all / 60, all % 60);
  return text;
}

}  // namespace duvovorarevuvuvi
