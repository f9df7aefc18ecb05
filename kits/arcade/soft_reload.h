#pragma once

namespace arcade {

// Begins the play scene anew. What was seen until then fades away over it.
void ReloadSoftly();

}  // namespace arcade
