// The kit, for a puzzle game. What only scenes use as a rule (movers.h, fitters.h), promotes.h, social.h and
// achievements.h are not among it. In the game's namespace,
//
//   using namespace puzzle;
//
// gives all of it the game's own names, such as unblockbar::DialogController.
#pragma once

#include "templates/puzzle/buttons.h"
#include "templates/puzzle/cutils.h"
#include "templates/puzzle/dialogs.h"
#include "templates/puzzle/level_files.h"
#include "templates/puzzle/players.h"
#include "templates/puzzle/plugin_extension.h"
#include "templates/puzzle/progress.h"
#include "templates/puzzle/rewards.h"
#include "templates/puzzle/scene_flow.h"
#include "templates/puzzle/settings.h"
#include "templates/puzzle/small_parts.h"
#include "templates/puzzle/snap_scroll.h"
#include "templates/puzzle/timers.h"
