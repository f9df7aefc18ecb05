#include "kits/arcade/blocks/undo.h"

#include "framework/game_file.h"
#include "hub_services/ads/ads.h"
#include "kits/arcade/blocks/grid.h"
#include "kits/arcade/blocks/input_handler.h"
#include "kits/arcade/blocks/lesson.h"
#include "kits/arcade/score_handler.h"

namespace arcade {

namespace ads = kivora::ads;

namespace {
constexpr std::string_view kBeforeMove = "serialized_game_state_before_latest_move",
                           kPointsBeforeMove = "special_points_before_latest_move";
}

// --- What is kept ---

std::string UndoableRun::SavePath() {
  return Join(App::Current().options.dataFolder, "/", Stage().Home()->Name(), "-gamedata.json");
}

void UndoableRun::Save() { framework::WriteGameFile(SavePath(), SerializeGameState(), "Save state failed"); }

void UndoableRun::Load() {
  DeserializeGameState(framework::ReadGameFile(SavePath()));
  // A program that was killed during a move has kept the state before it, which is the present one.
  if (Saved::GetString(kBeforeMove) == SerializeGameState()) ForgetMove();
}

void UndoableRun::StartMatch(bool resumeMatch) {
  if (!resumeMatch) ForgetMove();
  BlockRun::StartMatch(resumeMatch);
}

Routine UndoableRun::Revive() {
  ForgetMove();
  return BlockRun::Revive();
}

// --- The latest move ---

void UndoableRun::OnMoveBegins() {
  Saved::SetString(kBeforeMove, SerializeGameState());
  Saved::SetInt(kPointsBeforeMove, ScoreHandler::instance->SpecialPoints());
}

void UndoableRun::ForgetMove() { Saved::SetString(kBeforeMove, ""); }
bool UndoableRun::HasMoveToTakeBack() const { return !Saved::GetString(kBeforeMove).empty(); }

void UndoableRun::TakeMoveBack() {
  if (gameState != GameState::kGame || !HasMoveToTakeBack()) return;
  InputHandler::instance->Drop();
  try {
    DeserializeGameState(Saved::GetString(kBeforeMove));
  } catch (const std::exception& error) {
    LogError("The latest move can't be taken back. ", error.what());
    return ForgetMove();
  }
  StopEnding();  // a second chance may have been offered just before the video began
  Ref<ScoreHandler> scores = ScoreHandler::instance;
  scores->RemoveSpecialPoints(std::max(0, scores->SpecialPoints() - Saved::GetInt(kPointsBeforeMove)));
  Grid::instance->ShowBoard();
  TetrimoSpawner::instance->ShowTray();
  ForgetMove();
  Save();
}

// --- The button ---

bool UndoButton::CanUndo() const {
  Ref<Lesson> lesson = Lesson::instance;
  if (lesson->IsShowingTutorial()) return lesson->canClickUndo;
  Ref<UndoableRun> run = UndoableRun::instance;
  return run->gameState == PendryGameManager::GameState::kGame && run->HasMoveToTakeBack() &&
         ads::RewardedVideoLoaded();
}

void UndoButton::OnFrame() {
  Get<Button>()->interactable = CanUndo();
  video->SetActive(!Lesson::instance->IsShowingTutorial());
}

void UndoButton::OnClick() {
  if (!CanUndo()) return;
  if (Lesson::instance->IsShowingTutorial()) return Lesson::instance->Undo();
  const Ref<Halt> halt = Add<Halt>();  // a run that this move has ended waits for the answer
  ads::ShowRewardedVideo([halt, run = Ref<UndoableRun>(UndoableRun::instance)](bool watched) {
    if (halt) halt->DestroyNow();
    if (watched && run) run->TakeMoveBack();
  });
}

REGISTER(UndoableRun);
REGISTER(UndoButton, video, OnClick);

}  // namespace arcade
