// A level: the goal, what the player begins with, and the way there.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "games/move_lines/rules.h"

namespace line {

enum class GameMode { Normal, Copy, Double };

struct LevelModule {
  Figure goal_line, init_line;
  std::vector<Pull> tips;
  Figure init_line_2;  // empty: only one set of lines
  std::vector<Pull> tips_2;
  std::string name{};  // of the figure
};

LevelModule ReadLevel(const std::string& json);  // throws std::runtime_error when it is no level

// Whether its tips lead to the goal, and not before the last one.
bool IsSound(const LevelModule& level);

// All levels of a mode, by their numbers from 1 on. A file that can't be read is left out.
const std::map<int, LevelModule>& LevelsOf(GameMode mode);

}  // namespace line
