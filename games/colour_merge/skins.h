// What the blocks look like: the look that the player has chosen in the shop.
#pragma once

#include "games/colour_merge/framework.h"
#include "kits/arcade/blocks/board.h"

namespace merge {

// "block", or the bridge to the block beside or below it: "join-side", "join-down".
Ref<Sprite> PictureOf(std::string_view part, Content color);

}  // namespace merge
