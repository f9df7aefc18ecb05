// The pictures of pieces, goals and cells, by their names in the package.
#pragma once

#include "engine/draw/sprite.h"
#include "games/match3/board/level.h"

namespace duvovorarevuvuvi {

std::string PictureName(ITEM_TYPE type);
std::string PictureName(const Target& target);  // of a goal: what flies to it

Ref<Sprite> Picture(const std::string& name);  // none when there is none

// The face of a colour, for white parts that take it.
Color ColorOfPieces(int color);

}  // namespace duvovorarevuvuvi
