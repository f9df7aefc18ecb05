#include "games/sliding_tiles/saved.h"

#include "framework/hub.h"
#include "hub_services/analytics/network_stats_sender.h"
#include "kits/puzzle/levels/editor.h"

namespace roll {

namespace {

std::string BestMoveKey(const Place& place) {
  return Join("best_move_", place.mode, "_", place.world, "_", place.level);
}

// What was stored may be damaged.
Place NearestTo(const Place& stored) {
  return {stored.mode == "Star" ? "Star" : "Classic", std::clamp(stored.world, 0, Const::NUMWORLD - 1),
          std::clamp(stored.level, 0, Const::NUMLEVEL - 1)};
}

}  // namespace

Place Prefs::Current() {
  return NearestTo({Saved::GetString("currentMode", "Classic"), Saved::GetInt("currentWorld"),
                    Saved::GetInt("currentLevel")});
}
void Prefs::SetCurrent(const Place& place) {
  Saved::SetString("currentMode", place.mode);
  Saved::SetInt("currentWorld", place.world);
  Saved::SetInt("currentLevel", place.level);
}

Place Prefs::Continue() {
  return NearestTo({Saved::GetString("continue_play_mode", "Star"), Saved::GetInt("continue_play_world"),
                    Saved::GetInt("continue_play_level")});
}
void Prefs::SetContinue(const Place& place) {
  Saved::SetString("continue_play_mode", place.mode);
  Saved::SetInt("continue_play_world", place.world);
  Saved::SetInt("continue_play_level", place.level);
}

LevelRoad Prefs::Road(const std::string& mode, int world) {
  return {.count = Const::NUMLEVEL,
          .first = 0,
          .openKey = Join("unlocked_level_", mode, "_", world),
          .keptAtFirst = 0,
          .starsKey = Join("num_star_", mode, "_", world, "_")};
}

bool Prefs::IsWorldUnlocked(const std::string& mode, int world) {
  return world == 0 || Saved::GetInt(Join("unlock_world_", mode, "_", world)) == 1;
}
void Prefs::UnlockWorld(const std::string& mode, int world) {
  Saved::SetInt(Join("unlock_world_", mode, "_", world), 1);
}

int Prefs::BestMove(const Place& place) { return Saved::GetInt(BestMoveKey(place), -1); }
void Prefs::SetBestMove(const Place& place, int moves) { Saved::SetInt(BestMoveKey(place), moves); }
void Prefs::SetNumStar(const Place& place, int stars) {
  Saved::SetInt(Join(Road(place.mode, place.world).starsKey, place.level), stars);
}

int LevelsNumber() {
  int solved = 0;
  for (const char* mode : {"Classic", "Star"}) {
    for (int world = 0; world < Const::NUMWORLD; ++world) {
      if (Prefs::IsWorldUnlocked(mode, world)) solved += Prefs::Road(mode, world).Solved();
    }
  }
  return solved;
}
void TellHub() { Saved::SetInt("completed_levels", LevelsNumber()); }

void RecordSolved(const Place& place) {
  constexpr int kReward = 5;
  const bool isLast = place.level == Const::NUMLEVEL - 1,
             isLastOfAll = isLast && place.world == Const::NUMWORLD - 1;
  if (Prefs::Road(place.mode, place.world).Solve(place.level) && isLast)
    Prefs::UnlockWorld(place.mode, place.world + 1);
  TellHub();
  // After the very last level there is nothing to go on with but itself.
  if (isLastOfAll) Prefs::SetContinue(place);
  else if (isLast) Prefs::SetContinue({place.mode, place.world + 1, 0});
  else Prefs::SetContinue({place.mode, place.world, place.level + 1});

  // The latest level pays each time that it is solved.
  if (place.level >= Prefs::Road(place.mode, place.world).Newest() - 1)
    framework::KivoraEvents::AddCurrencyToUnlockGames(kReward);
  kivora::NetworkStatsSender::instance->SubmitScore(LevelsNumber(), true);
}

std::string PathOf(const Place& place) {
  return Join(place.mode, "/World_", place.world, "/Level_", place.level);
}
Level LoadLevelAt(const Place& place) { return ReadLevel(LevelTexts::Read(PathOf(place))); }

}  // namespace roll
