// How far down the tree something stands: parents come before what they carry, or after it.
#pragma once

#include "engine/scene/object.h"

namespace engine {

inline int DepthOf(const Object& object) {
  int depth = 0;
  for (Ref<Object> above = object.Parent(); above; above = above->Parent()) ++depth;
  return depth;
}

}  // namespace engine
