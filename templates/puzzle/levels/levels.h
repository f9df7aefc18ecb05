// The kit for games that consist of levels.
#pragma once

#include "templates/puzzle/levels/choice.h"
#include "templates/puzzle/levels/commit.h"
#include "templates/puzzle/levels/flight.h"
#include "templates/puzzle/levels/gift.h"
#include "templates/puzzle/levels/grid_drag.h"
#include "templates/puzzle/levels/help.h"
#include "templates/puzzle/levels/moves.h"
#include "templates/puzzle/levels/road.h"
#include "templates/puzzle/levels/star_show.h"
#include "templates/puzzle/levels/tutorial_hand.h"
