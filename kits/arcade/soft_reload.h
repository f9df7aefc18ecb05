#pragma once

namespace arcade {

// Call it before another screen takes the place of this one: what is seen now fades away over it.
void FadeFromHere();
// Begins the play scene anew. What was seen until then fades away over it.
void ReloadSoftly();

}  // namespace arcade
