#pragma once

#include "tools/sounds/samples.h"
#include "tools/sounds/source.h"

namespace tools {

// A piece of music whose end runs into its beginning: what still rings at the end sounds on at the start.
Stereo RenderScore(const Source& source);

}  // namespace tools
