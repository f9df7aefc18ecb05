// What a player has reached. Worlds and levels count from 0; screens show them from 1.
#pragma once

#include "games/sliding_tiles/framework.h"
#include "games/sliding_tiles/level.h"

namespace roll {

struct Const {
  static constexpr int NUMWORLD = 4, NUMLEVEL = 60;  // of each mode; of each world
};

// A mode is known by its name, "Classic" or "Star".
struct Place {
  std::string mode;
  int world = 0, level = 0;
};

struct Prefs {
  static Place Current();
  static void SetCurrent(const Place& place);
  static Place Continue();  // where the home screen's button leads
  static void SetContinue(const Place& place);

  static LevelRoad Road(const std::string& mode, int world);
  static LevelRoad CurrentRoad() { return Road(Current().mode, Current().world); }
  static bool IsWorldUnlocked(const std::string& mode, int world);
  static void UnlockWorld(const std::string& mode, int world);

  static int BestMove(const Place& place);  // -1: none
  static void SetBestMove(const Place& place, int moves);
  static void SetNumStar(const Place& place, int stars);  // of the latest solve
};

// Of both modes together.
int LevelsNumber();
void TellHub();  // for the game's tile in the hub
// Opens what follows, lets the home screen go on there, and pays to the hub for the newest solved level.
void RecordSolved(const Place& place);

std::string PathOf(const Place& place);  // of its record, in the content folder
// Throws as ReadLevel does.
Level LoadLevelAt(const Place& place);

}  // namespace roll
