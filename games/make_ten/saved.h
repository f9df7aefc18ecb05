// What a saved run says of a number on the board or in a piece.
#pragma once

#include "kits/arcade/blocks/saved_round.h"

namespace ten {

extern const arcade::BlockFormat kFormat;

}  // namespace ten
