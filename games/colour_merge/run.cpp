#include "games/colour_merge/run.h"

#include "games/colour_merge/grid.h"
#include "games/colour_merge/tray.h"
#include "games/colour_merge/tutorial.h"
#include "kits/arcade/blocks/input_handler.h"

namespace merge {

// --- Start ---

void PendryGameManager::OnStart() {
  UndoableRun::OnStart();
  Every(1, [this] {
    if (gameState == GameState::kGame) ++currentMatch.elapsedSecondsSinceStart;
  });
}

void PendryGameManager::StartMatch(bool resumeMatch) {
  constexpr int kFirstRuns = 2;
  RemoveBomb();
  currentMatch = {.id = int(App::Current().wallClock->UtcNow())};
  Grid::instance->round = Round(PersistentMatchesCount() < kFirstRuns ? kFirstRunsRules : kRules);
  UndoableRun::StartMatch(resumeMatch);
}

void PendryGameManager::OnGameStarted() {
  if (!TutorialManager::HasTutorialEverBeenShown()) TutorialManager::instance->ShowPopupTutorial();
  UndoableRun::OnGameStarted();
}

// --- What a run brings ---

void PendryGameManager::OnCleared(const Outcome& outcome) {
  for (int group = 0; group < outcome.Lines(); ++group) CountMidRoundRewards("midgame_rew", 1);
}

// --- Bombs ---

bool PendryGameManager::CanSpawnBomb() const {
  auto isFilled = [](Content color) { return color != kNothing; };
  const Round& round = Grid::instance->round;
  return gameState == GameState::kGame && !spawnedBomb_ && currentMatch.bombsCount > 0 &&
         !TutorialManager::instance->IsShowingTutorial() && !round.IsOver() &&
         std::ranges::any_of(round.board.Contents(), isFilled);
}

// It counts as used when it has exploded: a program that ends before that has lost nothing.
Routine PendryGameManager::BringBomb() {
  auto isBoardQuiet = [] { return Grid::instance->IsQuiet(); };
  if (!isBoardQuiet()) co_await Until(isBoardQuiet);
  if (!CanSpawnBomb()) co_return;
  InputHandler::instance->Drop();
  const Ref<TetrimoSpawnPoint>& middle = TetrimoSpawner::instance->TetrimoSpawnPoints().at(1);
  spawnedBomb_ = droppableBomb->Copy(middle->object)->Get<Bomb>();
  --currentMatch.bombsCount;
  TetrimoSpawner::instance->Clear();
  spawnedBomb_->onBombExploded.Add(this, [this] {
    TetrimoSpawner::instance->ShowTray();
    KeepForResume();
  });
}

void PendryGameManager::RemoveBomb() {
  if (spawnedBomb_) spawnedBomb_->object->DestroyNow();
}

// --- What is kept ---

std::string PendryGameManager::SerializeGameState() const {
  const ScoreHandlerData scores = ScoreHandler::instance->Serialize();
  Match match = currentMatch;
  match.oneMoreChanceUsed = oneMoreChanceUsed;
  return Serialize(Grid::instance->round, {match, scores.score, scores.highScoreScoredInThisSession},
                   TetrimoSpawner::instance->Places());
}

void PendryGameManager::DeserializeGameState(const std::string& text) {
  const GameData data = Deserialize(text, Grid::instance->round);
  RemoveBomb();
  currentMatch = data.match;
  oneMoreChanceUsed = data.match.oneMoreChanceUsed;
  ScoreHandler::instance->Deserialize({data.score, data.highScoreScoredInThisSession});
}

void PendryGameManager::LoadGameData(const std::string& text) {
  DeserializeGameState(text);
  Grid::instance->ShowBoard();
  TetrimoSpawner::instance->ShowTray();
}

REGISTER(PendryGameManager, droppableBomb);

}  // namespace merge
