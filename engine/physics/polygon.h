// Cuts outlines into convex parts.
#pragma once

#include <span>
#include <vector>

#include "engine/core/math.h"

namespace engine {

// The convex parts of a simple polygon, each with at most `mostCorners` corners, counter-clockwise. The
// polygon may run either way round. Nothing is left of one without an area.
std::vector<std::vector<Vec2>> ConvexParts(std::span<const Vec2> outline, size_t mostCorners = 8);

}  // namespace engine
