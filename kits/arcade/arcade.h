// The whole kit, for the play scene of a game. In the game's namespace,
//
//   using namespace arcade;
//
// gives all of it the game's own names, such as blocks::ScoreHandler.
#pragma once

#include "framework/package_lookup.h"
#include "kits/arcade/board_picture.h"
#include "kits/arcade/clock_text.h"
#include "kits/arcade/game_manager.h"
#include "kits/arcade/links.h"
#include "kits/arcade/lip.h"
#include "kits/arcade/one_more_chance.h"
#include "kits/arcade/popups.h"
#include "kits/arcade/routines.h"
#include "kits/arcade/score_handler.h"
#include "kits/arcade/screens.h"
#include "kits/arcade/skin_shop.h"
#include "kits/arcade/sounds_manager.h"
#include "kits/arcade/splash.h"
