// The kit for games that consist of levels.
#pragma once

#include "kits/puzzle/levels/choice.h"
#include "kits/puzzle/levels/commit.h"
#include "kits/puzzle/levels/flight.h"
#include "kits/puzzle/levels/gift.h"
#include "kits/puzzle/levels/grid_drag.h"
#include "kits/puzzle/levels/help.h"
#include "kits/puzzle/levels/moves.h"
#include "kits/puzzle/levels/road.h"
#include "kits/puzzle/levels/tutorial_hand.h"
