#include "games/block_placement/run.h"

#include "games/block_placement/grid.h"
#include "games/block_placement/saved.h"
#include "games/block_placement/tutorial.h"

namespace blocks {

namespace {
constexpr std::string_view kLinesCleared = "lines_cleared";
constexpr std::string_view kBoard = "LAST_GRID_STATE", kTray = "LAST_SPAWNER_STATE", kScore = "LAST_SCORE";
}  // namespace

PendryGameManager::PendryGameManager() {
  using enum EndStep;
  ending = {kStop,       kShowNoMoreMoves, kWait,         kTellHub,     kPlaySound,
            kHideInGame, kOfferRevive,     kShowGameOver, kReportScore, kShowInterstitial};
  resumeKey = "LOAD_GAME_STATE";
}

void PendryGameManager::OnGameStarted() {
  KeepForResume();
  TutorialManager::instance->ShowIfNeverAppeared();
  BlockRun::OnGameStarted();
}

Routine PendryGameManager::Revive() {
  GUIManager::instance->ShowInGameGUI();
  if (Ref<HighscorePopup> newBest = Stage().Find<HighscorePopup>(true)) newBest->Hide();
  return BlockRun::Revive();
}

// --- What a run brings ---

int PendryGameManager::TotalClearLines() { return Saved::GetInt(kLinesCleared); }

void PendryGameManager::OnCleared(const Outcome& outcome) {
  CountMidRoundRewards(kLinesCleared, outcome.Lines());
}

// --- What is kept ---

void PendryGameManager::Save() {
  const Round& round = Grid::instance->round;
  Saved::SetString(kBoard, SerializeGridState(round.board));
  Saved::SetString(kTray, SerializeSpawnerState(round.tray));
  Saved::SetInt(kScore, ScoreHandler::instance->Score());
}

void PendryGameManager::Load() {
  Round& round = Grid::instance->round;
  try {
    LoadGridConfiguration(Saved::GetString(kBoard, "0"), round.board);
  } catch (const UnreadableBoard& error) {
    throw std::runtime_error(Join("ERROR IN THE SAVED CONFIGURATION, RELOADING: ", error.what()));
  }
  round.tray = LoadSpawnerConfiguration(Saved::GetString(kTray, "null"));
  ScoreHandler::instance->Resume(Saved::GetInt(kScore));
}

REGISTER(PendryGameManager);

}  // namespace blocks
