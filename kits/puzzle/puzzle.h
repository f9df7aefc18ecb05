// The kit, for a puzzle game. What no game uses yet stands in kits/puzzle_spare/. In the game's namespace,
//
//   using namespace puzzle;
//
// gives all of it the game's own names, such as unblockbar::DialogController.
#pragma once

#include "kits/puzzle/buttons.h"
#include "kits/puzzle/coming_back.h"
#include "kits/puzzle/cutils.h"
#include "kits/puzzle/dialogs.h"
#include "kits/puzzle/level_files.h"
#include "kits/puzzle/players.h"
#include "kits/puzzle/plugin_extension.h"
#include "kits/puzzle/praise.h"
#include "kits/puzzle/progress.h"
#include "kits/puzzle/promotes.h"
#include "kits/puzzle/rewards.h"
#include "kits/puzzle/scene_flow.h"
#include "kits/puzzle/settings.h"
#include "kits/puzzle/snap_scroll.h"
#include "kits/puzzle/timers.h"
