#include "kits/arcade/blocks/run.h"

#include "hub_services/ads/ads.h"
#include "hub_services/analytics/network_stats_sender.h"
#include "kits/arcade/blocks/grid.h"
#include "kits/arcade/blocks/guide.h"
#include "kits/arcade/blocks/input_handler.h"
#include "kits/arcade/one_more_chance.h"
#include "kits/arcade/score_handler.h"
#include "kits/arcade/soft_reload.h"

namespace arcade {

namespace {
void AskForInterstitial() {
  kivora::ads::ShowInterstitial([] { Log("Interstitial Shown"); });
}
}  // namespace

// --- Start ---

void BlockRun::StartMatch(bool resumeMatch) {
  Touches().multiTouch = false;
  InputHandler::instance->Drop();
  TetrimoPiece::UseMarkOf(ShopHandler::GetShopItemToUseFromPlayerPrefs());
  Ref<Grid> grid = Grid::instance;
  grid->ClearGrid();
  grid->round.tray = {};
  grid->round.deals = 0;
  if (resumeMatch) Load();
  grid->ShowBoard();
  if (grid->round.HasToSpawnNewTetrimos()) TetrimoSpawner::instance->DealNewTetrimos(false);
  else TetrimoSpawner::instance->ShowTray();
}

void BlockRun::CountGame() {
  if (!std::exchange(isNoNewGame, false)) PendryGameManager::CountGame();
}

void BlockRun::OnGameStarted() { Run(EndWhenSeen(nullptr)); }

void BlockRun::RestartGame() {
  if (MoveGuide::instance->IsShowingTutorial()) return;
  if (showInterstitialOnRestart) AskForInterstitial();
  PendryGameManager::RestartGame();
}

void BlockRun::GoHome() {
  if (showInterstitialOnHome) AskForInterstitial();
  SetHasToResumeGameState(false);
  OneMoreChanceController::instance->ResetState();
  ReloadSoftly();
}

void BlockRun::KeepForResume() {
  Save();
  SetHasToResumeGameState(true);
}

// --- A move ---

void BlockRun::MakeMove(const Ref<Tetrimo>& piece, const std::vector<Cell>& cells) {
  Ref<Grid> grid = Grid::instance;
  const int slot = TetrimoSpawner::instance->SlotOf(piece->assignedSpawnPoint);
  if (MoveGuide::instance->IsShowingTutorial()) {
    grid->round.Place(slot, cells);
    Run(Practise(grid->ShowMove(piece, cells, {})));
    return;
  }
  OnMoveBegins();
  const Outcome outcome = grid->round.Play(slot, cells);
  Ref<Task> seen = grid->ShowMove(piece, cells, outcome);
  Score(outcome);
  if (grid->round.IsOver()) OnMoveEndsRun();
  if (grid->round.HasToSpawnNewTetrimos()) TetrimoSpawner::instance->DealNewTetrimos(true);
  KeepForResume();
  Run(EndWhenSeen(seen));
}

Routine BlockRun::Practise(Ref<Task> move) {
  co_await move;
  if (MoveGuide::instance->IsShowingTutorial()) MoveGuide::instance->OnTetrimoReleasedOverGrid();
}

void BlockRun::Score(const Outcome& outcome) {
  Ref<ScoreHandler> scores = ScoreHandler::instance;
  if (outcome.points > 0) scores->IncreaseScore(outcome.points);
  if (outcome.clearings.empty()) return;
  scores->IncreaseSpecialPoints(outcome.Lines());
  OnCleared(outcome);
}

// --- The end ---

Routine BlockRun::EndWhenSeen(Ref<Task> move) {
  constexpr float kStuckSeconds = 0.25f;  // no longer: whatever the player begins now ends with the run
  auto isSeen = [] { return Grid::instance->IsQuiet() && !TetrimoSpawner::instance->IsDealing(); };
  auto isOver = [] { return Grid::instance->round.IsOver() && !MoveGuide::instance->IsShowingTutorial(); };
  if (move) co_await move;
  if (!isSeen()) co_await Until(isSeen);
  if (!isOver()) co_return;
  TetrimoSpawner::instance->ShowStuck();
  co_await Seconds(kStuckSeconds);
  if (isOver()) GameOver();
}

Routine BlockRun::Revive() {
  Ref<Grid> grid = Grid::instance;
  oneMoreChanceUsed = true;
  const std::vector<Cell> cells = grid->Collapsing();
  grid->round.board.Empty(cells);
  const Outcome outcome = grid->round.Clear();
  Score(outcome);
  grid->ShowCollapse(cells, outcome.clearings);
  if (!grid->round.HasMove()) TetrimoSpawner::instance->DealNewTetrimos(true);
  KeepForResume();
  co_return;
}

void RunQuestion::Ask() {
  if (ScoreHandler::instance->Score() > 0) object->SetActive(true);
  else onYes();
}

void RunQuestion::OnYesClick() {
  onYes();
  object->SetActive(false);  // only now: it fades away with the run
}

void CountMidRoundRewards(std::string_view name, int more) {
  Saved::SetInt(name, Saved::GetInt(name) + more);
  kivora::NetworkStatsSender::instance->SubmitCustomStats({{"mid_round_reward", Join(Saved::GetInt(name))}},
                                                          true);
}

REGISTER(BlockRun, showInterstitialOnRestart, showInterstitialOnHome, RestartGame, GoHome);
REGISTER(RunQuestion, onYes, Ask, OnYesClick);

}  // namespace arcade
