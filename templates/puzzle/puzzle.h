// The whole kit, for a puzzle game. In the game's namespace,
//
//   using namespace puzzle;
//
// gives all of it the game's own names, such as unblockbar::DialogController.
#pragma once

#include "templates/puzzle/buttons.h"
#include "templates/puzzle/cutils.h"
#include "templates/puzzle/dialogs.h"
#include "templates/puzzle/players.h"
#include "templates/puzzle/progress.h"
#include "templates/puzzle/scene_flow.h"
#include "templates/puzzle/settings.h"
#include "templates/puzzle/snap_scroll.h"
#include "templates/puzzle/timers.h"
