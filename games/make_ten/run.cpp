#include "games/make_ten/run.h"

#include "engine/store/files.h"
#include "games/make_ten/framework.h"
#include "games/make_ten/grid.h"
#include "games/make_ten/tray.h"
#include "games/make_ten/tutorial.h"
#include "hub_services/analytics/network_stats_sender.h"

namespace ten {

PendryGameManager::PendryGameManager() {
  using enum EndStep;
  ending = {kStop, kShowNoMoreMoves, kOfferRevive, kPlaySound, kShowGameOver, kShowInterstitial};
}

// --- Start ---

// The first visit begins with the tutorial, over a run that it replaces at its end.
void PendryGameManager::OnReady() {
  if (TutorialManager::HasTutorialEverBeenShown()) return arcade::PendryGameManager::OnReady();
  StartGame();
  TutorialManager::instance->ShowTutorial();
}

void PendryGameManager::CountGame() {
  if (TutorialManager::HasTutorialEverBeenShown()) arcade::PendryGameManager::CountGame();
}

void PendryGameManager::StartMatch(bool resumeMatch) {
  Touches().multiTouch = false;
  SetCurrentGameId(CurrentGameId() + 1);
  InputHandler::instance->Stop();
  TetrimoPiece::UseMarkOf(Skins::InUse());
  Ref<Grid> grid = Grid::instance;
  grid->ClearGrid();
  grid->round.tray = {};
  if (resumeMatch) GameSerializer::LoadStateFromFile();
  else GameSerializer::ForgetStateBeforeLastMove();
  grid->RefreshGridCounters();
  if (grid->round.IsTrayEmpty()) TetrimoSpawner::instance->DealNewTetrimos(false, false);
}

void PendryGameManager::OnGameStarted() {
  if (Grid::instance->IsGameOver()) GameOver();
}

void PendryGameManager::RestartGame() {
  if (!TutorialManager::instance->IsShowingTutorial()) arcade::PendryGameManager::RestartGame();
}

void PendryGameManager::GoHome() {
  SetHasToResumeGameState(false);
  OneMoreChanceController::instance->ResetState();
  Stage().Reload();
}

// --- End ---

Routine PendryGameManager::Revive() {
  Ref<Grid> grid = Grid::instance;
  oneMoreChanceUsed = true;
  co_await grid->CollapseInside();
  co_await grid->ClearCompletedRowsAndColumns(true);
  GameSerializer::ForgetStateBeforeLastMove();
  KeepForResume();
}

void PendryGameManager::OnRunLost() {
  constexpr int kPartOfScore = 4;
  kivora::NetworkStatsSender::instance->SubmitScore(ScoreHandler::instance->Score(), true);
  PayForBestScore(kPartOfScore);
}

// --- What is kept ---

namespace {
constexpr std::string_view kGameId = "CURRENTGAMEID",
                           kBeforeLastMove = "serialized_game_state_before_latest_move";
}

int PendryGameManager::CurrentGameId() { return PlayerPrefsManager::GetInt(kGameId); }
void PendryGameManager::SetCurrentGameId(int id) { PlayerPrefsManager::SetInt(kGameId, id); }

void PendryGameManager::KeepForResume() {
  SetHasToResumeGameState(true);
  GameSerializer::SaveCurrentStateToFile();
}

std::string GameSerializer::SavePath() { return App::Current().options.dataFolder + "/gamedata.json"; }

std::string GameSerializer::SerializeGameState() {
  std::vector<Vec2> waiting;
  for (const Ref<TetrimoSpawnPoint>& point : TetrimoSpawner::instance->TetrimoSpawnPoints()) {
    waiting.push_back(point->object->Position().xy());
  }
  GameData data = DataOf(Grid::instance->round, waiting);
  data.score = ScoreHandler::instance->Score();
  data.currentGameId = PendryGameManager::CurrentGameId();
  data.oneMoreChanceUsed = PendryGameManager::instance->oneMoreChanceUsed;
  return ToJson(data);
}

void GameSerializer::SaveCurrentStateToFile() {
  try {
    WriteFile(SavePath(), SerializeGameState(), false);
  } catch (const std::exception& error) {
    LogError("Save state failed. ", error.what());
  }
}

void GameSerializer::LoadStateFromFile() { LoadGameData(FromJson<GameData>(ReadFile(SavePath()))); }

void GameSerializer::LoadGameData(const GameData& data) {
  Ref<Grid> grid = Grid::instance;
  ReadRound(data, grid->round);
  grid->ShowBoard();
  grid->RefreshGridCounters();
  TetrimoSpawner::instance->ShowTray();
  Ref<ScoreHandler> scores = ScoreHandler::instance;
  const bool isBest = data.score > 0 && data.score >= scores->HighScore();
  scores->Deserialize({data.score, isBest || scores->HighscoreScoredInThisSession()});
  PendryGameManager::SetCurrentGameId(data.currentGameId);
  PendryGameManager::instance->oneMoreChanceUsed = data.oneMoreChanceUsed;
}

void GameSerializer::KeepStateBeforeLastMove() {
  PlayerPrefsManager::SetString(kBeforeLastMove, SerializeGameState());
}
void GameSerializer::ForgetStateBeforeLastMove() { PlayerPrefsManager::SetString(kBeforeLastMove, ""); }
bool GameSerializer::HasStateBeforeLastMove() {
  return !PlayerPrefsManager::GetString(kBeforeLastMove).empty();
}

void GameSerializer::TakeLastMoveBack() {
  try {
    const GameData data = FromJson<GameData>(PlayerPrefsManager::GetString(kBeforeLastMove));
    if (data.currentGameId != PendryGameManager::CurrentGameId()) return;
    LoadGameData(data);
  } catch (const std::exception& error) {
    LogError("The latest move can't be taken back. ", error.what());
  }
  ForgetStateBeforeLastMove();
  SaveCurrentStateToFile();
}

REGISTER(PendryGameManager, RestartGame, GoHome);

}  // namespace ten
