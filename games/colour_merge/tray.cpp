#include "games/colour_merge/tray.h"

#include "games/colour_merge/skins.h"

namespace merge {

BlockLook TetrimoSpawner::LookOf(Content color) const { return {.picture = PictureOf("block", color)}; }

REGISTER(TetrimoSpawner, tetrimo);

}  // namespace merge
