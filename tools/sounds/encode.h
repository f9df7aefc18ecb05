#pragma once

#include <string>

#include "tools/sounds/samples.h"

namespace tools {

std::string EncodeWav(const Samples& sound);  // 16 bits
std::string EncodeOgg(const Stereo& sound);

}  // namespace tools
