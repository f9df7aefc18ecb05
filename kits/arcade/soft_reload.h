#pragma once

#include <string>

namespace arcade {

// Call it before another screen takes the place of this one: what is seen now fades away over it.
void FadeFromHere();
// The play scene anew, or another one. What was seen until then fades away over it.
void ReloadSoftly();
void LoadSoftly(const std::string& scene);

}  // namespace arcade
