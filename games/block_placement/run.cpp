#include "games/block_placement/run.h"

#include "games/block_placement/grid.h"
#include "games/block_placement/saved.h"
#include "games/block_placement/tray.h"
#include "games/block_placement/tutorial.h"

namespace blocks {

PendryGameManager::PendryGameManager() {
  using enum EndStep;
  ending = {kStop,        kShowNoMoreMoves, kWait,        kTellHub,         kPlaySound,
            kOfferRevive, kShowGameOver,    kReportScore, kShowInterstitial};
  resumeKey = "LOAD_GAME_STATE";
}

void PendryGameManager::StartMatch(bool resumeMatch) {
  Touches().multiTouch = false;
  InputHandler::instance->Drop();
  TetrimoPiece::UseMarkOf(Skins::InUse());
  Grid::instance->ClearGrid();
  if (resumeMatch) GameStateSerializer::LoadLastState();
  if (resumeMatch && !Grid::instance->round.IsTrayEmpty()) TetrimoSpawner::instance->ShowTray();
  else TetrimoSpawner::instance->DealNewTetrimos(false, false);
}

void PendryGameManager::OnGameStarted() {
  KeepForResume();
  TutorialManager::instance->ShowIfNeverAppeared();
  if (Grid::instance->IsGameOver()) GameOver();
}

Routine PendryGameManager::Revive() {
  Grid::instance->ClearCenter();
  if (Ref<HighscorePopup> newBest = Stage().Find<HighscorePopup>(true)) newBest->Hide();
  KeepForResume();
  co_return;
}

void PendryGameManager::KeepForResume() {
  GameStateSerializer::SaveCurrentState();
  SetHasToResumeGameState(true);
}

// --- What is kept ---

namespace {
constexpr std::string_view kBoard = "LAST_GRID_STATE", kTray = "LAST_SPAWNER_STATE", kScore = "LAST_SCORE";
}

void GameStateSerializer::SaveCurrentState() {
  const Round& round = Grid::instance->round;
  SaveText(kBoard, TextOf(round.board));
  SaveText(kTray, TextOf(round.tray));
  SaveInt(kScore, ScoreHandler::instance->Score());
}

void GameStateSerializer::LoadLastState() {
  Ref<Grid> grid = Grid::instance;
  try {
    ReadBoard(SavedText(kBoard, "0"), grid->round.board);
  } catch (const UnreadableBoard& error) {
    throw std::runtime_error(Join("ERROR IN THE SAVED CONFIGURATION, RELOADING: ", error.what()));
  }
  grid->ShowBoard();
  grid->round.tray = ReadTray(SavedText(kTray, "null"));
  Ref<ScoreHandler> scores = ScoreHandler::instance;
  const int score = SavedInt(kScore);
  scores->Deserialize({score, score > 0 && score >= scores->HighScore()});
}

REGISTER(PendryGameManager);

}  // namespace blocks
