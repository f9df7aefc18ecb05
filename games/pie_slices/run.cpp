#include "games/pie_slices/run.h"

#include "games/pie_slices/screens.h"
#include "games/pie_slices/skins.h"
#include "games/pie_slices/tutorial.h"
#include "hub_services/analytics/network_stats_sender.h"
#include "kits/arcade/one_more_chance.h"

namespace slices {

using arcade::OneMoreChanceController;

void MainController::PlayAfterLanding(const Ref<Clip>& clip) {
  After(0.15, [this, clip] { Play(clip); });
}

void MainController::OnStart() {
  constexpr float kUntilBoard = 0.3f;
  BaseController::OnStart();
  for (const Ref<Slot>& slot : board->slots) slot->onChosen.Add(this, [this, slot] { OnSlotClick(slot); });
  board->onLaid.Add(this, &MainController::OnLaid);
  ShowLevel();
  SetScore(Prefs::CurrentScore());
  After(kUntilBoard, [this] { SetOut(); });
  CUtils::ShowBannerAd();
}

void MainController::OnFrame() {
  if (!framework::hub->isDeveloper) return;
  if (Touches().WentDown(Key::kO)) OutofMove();
  if (Touches().WentDown(Key::kU)) skins->ShowUnlockedSlice(0);
}

// --- Levels ---

void MainController::ShowLevel() {
  const int level = Prefs::CurrentLevel();
  Prefs::SetCurrentLevel(level);  // also the first: the catalogue shows it
  fullScore = GetFullScore(ConfigController::Config().baseScore, level);
  head->ShowLevel(level);
}

void MainController::SetScore(int score) {
  score_ = score;
  Prefs::SetCurrentScore(score);
  head->ShowScore(score, fullScore);
  if (score >= fullScore && !isLevelComplete_) OnComplete();
}

// All that the level earns is kept at once, before the banner shows.
void MainController::OnComplete() {
  const int level = Prefs::CurrentLevel();
  Log("### OnComplete ", level);
  isLevelComplete_ = true;
  Prefs::SetTotalLevelComplete(Prefs::TotalLevelComplete() + 1);
  KivoraEvents::AddCurrencyToUnlockGames(10);
  Prefs::SetCurrentLevel(level + 1);
  Prefs::SetCurrentScore(0);
  Prefs::ClearSavedBoard();
  const int every = ConfigController::Config().unlockSliceInEvery_xx_Level;
  const int unlockedSlice = every > 0 && level % every == 0 ? skins->UnlockNextSlice() : -1;
  kivora::NetworkStatsSender::instance->SubmitScore(level + 1, true);

  head->ShowComplete();
  PlayAfterLanding(completeClip);
  levelCompleteObj->Show();
  Run(GoToNextLevel(unlockedSlice));
}

Routine MainController::GoToNextLevel(int unlockedSlice) {
  co_await Seconds(1);
  CUtils::ShowInterstitialAd();
  levelCompleteObj->Hide();
  SetupNewGame();
  if (unlockedSlice >= 0) skins->ShowUnlockedSlice(unlockedSlice);
}

// --- A run ---

void MainController::SetupNewGame() {
  hasNoMove = isLevelComplete_ = false;
  OneMoreChanceController::instance->ResetState();
  Prefs::ClearSavedBoard();
  ShowLevel();
  SetScore(0);
  board->Clear();
  SetOut();
}

void MainController::SetOut() {
  if (board->IsDealt()) return;  // a new run has begun meanwhile
  if (std::optional<SavedData> kept = ReadBoard(Prefs::SavedBoard())) board->SetData(*kept);
  else board->Deal();
  Keep();
  if (!board->HasMove()) OutofMove();
}

void MainController::OnSlotClick(const Ref<Slot>& slot) {
  if (!IsPlaying() || !board->CanLay()) return;
  if (Tutorial::instance && !Tutorial::instance->Next(slot)) return;
  board->Lay(slot);
}

void MainController::OnLaid(int sixths) {
  SetScore(score_ + sixths);
  if (isLevelComplete_) return;
  board->MoveOn();
  Keep();
  if (!board->HasMove()) OutofMove();
}

// --- The end of a run ---

void MainController::OutofMove() {
  if (!IsPlaying()) return;
  hasNoMove = true;
  Prefs::SetCurrentScore(0);  // whoever leaves now gives the run up
  Prefs::ClearSavedBoard();
  Log("Game over ", score_, " of ", fullScore, ", level ", Prefs::CurrentLevel());
  PlayAfterLanding(outofMoveClip);
  outofMoveObj->Show();
  Tween::Refuse(board->currentSlice->object, 24)->After(0.25f);  // it has just come
  board->PointOutWhatIsInTheWay();
  Run(OfferContinue());
}

Routine MainController::OfferContinue() {
  co_await Seconds(0.8);
  const auto goOn = [this] {
    Prefs::SetCurrentScore(score_);
    After(0.35, [this] {
      hasNoMove = false;
      board->BurstAll();
      Keep();
    });
  };
  const auto endRun = [this] {
    CUtils::ShowInterstitialAd();
    SetupNewGame();
  };
  OneMoreChanceController& offer = *OneMoreChanceController::instance;
  offer.Activate(this, goOn, endRun);
  arcade::GiveWay(outofMoveObj->object,
                  offer.transition1 + Time().step);  // the offer begins in the next frame
}

void MainController::Keep() { Prefs::SetSavedBoard(WriteBoard(board->GetData())); }

REGISTER_RECORD(GameConfig, interstitialAdPeriod, androidPackageID, baseScore, unlockSliceInEvery_xx_Level,
                unlockSliceNumWatchAd);
REGISTER(ConfigController, config);
REGISTER(MainController, board, head, skins, outofMoveObj, levelCompleteObj, completeClip, outofMoveClip);

}  // namespace slices
