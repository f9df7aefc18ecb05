#include "games/make_ten/run.h"

#include <filesystem>

#include "engine/scene/data.h"
#include "games/make_ten/grid.h"
#include "games/make_ten/saved.h"
#include "games/make_ten/tray.h"
#include "games/make_ten/tutorial.h"
#include "hub_services/analytics/network_stats_sender.h"

namespace ten {

namespace {
constexpr std::string_view kClearings = "midgame_rew", kGameId = "CURRENTGAMEID";
}

PendryGameManager::PendryGameManager() {
  using enum EndStep;
  // It stops after the offer: who closes the program there still gets what the run pays.
  ending = {kShowNoMoreMoves, kOfferRevive, kStop, kPlaySound, kShowGameOver, kShowInterstitial};
}

// --- Start ---

// The first visit begins with the tutorial, over a run that it replaces at its end.
void PendryGameManager::OnReady() {
  if (TutorialManager::HasTutorialEverBeenShown()) return UndoableRun::OnReady();
  isNoNewGame = true;
  StartGame();
  TutorialManager::instance->ShowTutorial();
}

void PendryGameManager::StartMatch(bool resumeMatch) {
  PlayerPrefsManager::SetInt(kGameId, PlayerPrefsManager::GetInt(kGameId) + 1);
  UndoableRun::StartMatch(resumeMatch);
}

// --- What a run brings ---

int PendryGameManager::TotalMidGameReward() { return PlayerPrefsManager::GetInt(kClearings); }

void PendryGameManager::OnCleared(const Outcome& outcome) {
  CountMidRoundRewards(kClearings, int(outcome.clearings.size()));
  if (!TutorialManager::instance->IsShowingTutorial()) return;
  for (const Clearing& clearing : outcome.clearings) ScoreHandler::instance->ShowMore(clearing.points);
}

void PendryGameManager::OnRunLost() {
  kivora::NetworkStatsSender::instance->SubmitScore(ScoreHandler::instance->Score(), true);
  ScoreHandler::instance->PayForBestScore(kPartOfScore);
}

// --- What is kept ---

// Runs were once kept under a name that other games use, too.
void PendryGameManager::Load() {
  const std::string earlier = App::Current().options.dataFolder + "/gamedata.json";
  if (!std::filesystem::exists(SavePath()) && std::filesystem::exists(earlier)) {
    std::filesystem::rename(earlier, SavePath());
  }
  UndoableRun::Load();
}

std::string PendryGameManager::SerializeGameState() const {
  Data data = DataOf(Grid::instance->round, kFormat, TetrimoSpawner::instance->Places());
  data["score"] = ScoreHandler::instance->Score();
  data["currentGameId"] = PlayerPrefsManager::GetInt(kGameId);
  data["oneMoreChanceUsed"] = oneMoreChanceUsed;
  return JsonText(data);
}

void PendryGameManager::DeserializeGameState(const std::string& text) {
  const Data data = ParseData(text);
  const int score = data.at("score").get<int>(), id = data.at("currentGameId").get<int>();
  const bool isRevived = data.at("oneMoreChanceUsed").get<bool>();
  ReadRound(data, kFormat, Grid::instance->round);
  ScoreHandler::instance->Resume(score);
  PlayerPrefsManager::SetInt(kGameId, id);
  oneMoreChanceUsed = isRevived;
}

REGISTER(PendryGameManager);

}  // namespace ten
