// The whole kit, for the play scene of a game. In the game's namespace,
//
//   using namespace arcade;
//
// gives all of it the game's own names, such as blocks::ScoreHandler.
#pragma once

#include "framework/package_lookup.h"
#include "templates/arcade/board_picture.h"
#include "templates/arcade/clock_text.h"
#include "templates/arcade/game_manager.h"
#include "templates/arcade/links.h"
#include "templates/arcade/lip.h"
#include "templates/arcade/one_more_chance.h"
#include "templates/arcade/popups.h"
#include "templates/arcade/routines.h"
#include "templates/arcade/saved.h"
#include "templates/arcade/score_handler.h"
#include "templates/arcade/screen_effects.h"
#include "templates/arcade/screens.h"
#include "templates/arcade/skin_shop.h"
#include "templates/arcade/sounds_manager.h"
#include "templates/arcade/splash.h"
