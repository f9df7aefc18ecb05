// Numbers as texts and back, the same on every machine whatever its language. For the shortest text that
// reads back exactly, use Join (log.h).
#pragma once

#include <cmath>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// At most 15 significant digits: 0.1 + 0.2 is "0.3". Very large and small ones are written as "1.5E+20".
std::string NumberText(double value);

// By a pattern of "0" (a digit that always shows) and "#" (one that shows when needed), as "#.##" or "00".
// Halves go away from zero, judged on the number as people read it: 1.005 is "1.01" in "0.00". So "#" writes
// nothing for 0.
std::string FormatNumber(double value, std::string_view pattern);

// None when the text is something else than one number. White space around it and commas between its whole
// digits are accepted.
std::optional<double> ParseNumber(std::string_view text);
std::optional<int> ParseInt(std::string_view text);

// Halves go to the even neighbour: 2.5 is 2, 3.5 is 4. Values beyond the range of int stop at its ends.
int RoundToInt(double value);

}  // namespace engine
