#include "games/sliding_bars/end_level_dialog.h"

#include "games/sliding_bars/saved.h"

namespace unblockbar {

void EndLevelDialog::SetInfo(int moves, int designMove) {
  const int world = LevelController::GetCurrentWorld(), level = LevelController::GetCurrentLevel(world);
  title->text = Join("Level ", level);
  if (level >= RoadOf(world).Last()) nextLabel->text = "Back";
  moveText->text = Join("Moves: ", moves);
  // All worlds share their records by number: fewer moves than this level needs are another one's.
  const int best = std::min(moves, LevelController::GetBestMove(level, moves));
  bestMoveText->text = best >= designMove ? Join("Best Move: ", best) : "";
  earned_ = StarsFor(moves, designMove);
}

void EndLevelDialog::Show() {
  Dialog::Show();
  stars->Show(earned_);
}

void EndLevelDialog::Leave(Way way) {
  if (!IsShowing()) return;
  way_ = way;
  OnCloseClick();
}

void EndLevelDialog::OnDialogCompleteClosed() {
  CUtils::ShowInterstitialAd();
  const int world = LevelController::GetCurrentWorld(), level = LevelController::GetCurrentLevel(world);
  const bool isLast = level >= RoadOf(world).Last();
  if (way_ == Way::kMenu || (way_ == Way::kNextLevel && isLast))
    return CUtils::LoadLevel(SceneNumber::kLevels);
  if (way_ == Way::kNextLevel) LevelController::SetCurrentLevel(world, level + 1);
  CUtils::LoadLevel(SceneNumber::kPlay);
}

REGISTER(EndLevelDialog, moveText, bestMoveText, nextLabel, stars, OnNextButtonClick, OnMenuClick,
         OnRetryClick);

}  // namespace unblockbar
