#pragma once

#include "tools/sounds/samples.h"
#include "tools/sounds/source.h"

namespace tools {

// A short sound, played by one voice or by several layers of them.
Samples RenderEffect(const Source& source);

}  // namespace tools
