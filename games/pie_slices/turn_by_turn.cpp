// The run: pieces, plates, levels, and what is kept of them.
#include "games/pie_slices/run.h"
#include "hub_services/analytics/network_stats_sender.h"
#include "kits/arcade/one_more_chance.h"

namespace slices {

using arcade::OneMoreChanceController;

void MainController::ShowLevel() {
  const int level = Prefs::CurrentLevel();
  currentLevelText->text = Join(level);
  nextLevelText->text = Join(level + 1);
  circle2->color = circleColor_;
  fullScore = GetFullScore(ConfigController::Config().baseScore, level);
}

void MainController::SetScore(int score) {
  score_ = score;
  Prefs::SetCurrentScore(score);
  scoreText->text = Join(score);
  Tween::StopAll(progressImage);
  Tween::FillTo(progressImage, std::min(1.0f, float(score) / float(fullScore)), 0.2f);
  if (score >= fullScore && !isLevelComplete_) OnComplete();
}

bool MainController::HasMove(const Turn& turn) const {
  return std::any_of(slots.begin(), slots.end(), [&](const Ref<Slot>& slot) { return slot->HasMove(turn); });
}

Turn MainController::GetNewTurn() {
  return turns_.GetNewTurn([this](const Turn& turn) { return HasMove(turn); });
}

// --- Pieces ---

void MainController::ShowSliceUI() {
  if (isPlaced_) return;  // a new run has begun meanwhile
  isPlaced_ = true;
  if (std::optional<SavedData> board = ReadBoard(Prefs::SavedBoard())) {
    currentTurn = board->currentTurn;
    nextTurn = board->nextTurn;
    for (size_t i = 0; i < slots.size(); ++i) {
      const Ref<Slot>& slot = slots[i];
      slot->SetData(board->slotDatas[i].sliceDatas,
                    [&](const Turn& piece) { return MakeSlice(piece, slot->Inside()); });
    }
  } else {
    currentTurn = GetNewTurn();
    nextTurn = GetNewTurn();
  }
  ShowTurn();
  if (!HasMove(currentTurn)) OutofMove();
}

Ref<Slice> MainController::MakeSlice(const Turn& turn, const Ref<Object>& parent) {
  Ref<Slice> slice = slicePrefabs.at(size_t(turn.type))->Copy(parent)->Get<Slice>();
  slice->ApplyAngle(turn.angle);
  slice->SetSprite(CurrentSliceSprite());
  return slice;
}

void MainController::ShowTurn() {
  constexpr float kGrowSeconds = 0.22f, kSlideSeconds = 0.3f;
  currentSlice = MakeSlice(currentTurn, centerTr);
  currentSlice->object->SetLocalScale(0);
  Tween::ScaleTo(currentSlice->object, 1, kGrowSeconds)->With(Ease::kOutBack, 1.4f);

  nextSlice = MakeSlice(nextTurn, comingUpTr);
  nextSlice->object->SetLocalScale(0.8f);
  nextSlice->object->SetAnchoredPosition({200, 0});
  Tween::MoveAnchoredTo(nextSlice->object, {0, 0}, kSlideSeconds)->With(Ease::kOutCubic);
}

void MainController::NextTurn() {
  Ref<Object> leaving = nextSlice->object;
  Tween::ScaleTo(leaving, 0, 0.3f)->Then([leaving] { leaving->Destroy(); });
  currentTurn = nextTurn;
  nextTurn = GetNewTurn();
  ShowTurn();
  if (!HasMove(currentTurn)) OutofMove();
}

// --- Laying a piece ---

void MainController::OnSlotClick(const Ref<Slot>& slot) {
  if (isLocked_ || hasNoMove || isLevelComplete_ || !currentSlice) return;
  if (Tutorial::instance && !Tutorial::instance->Next(slot)) return;
  placing_ = Run(Place(slot));
}

Routine MainController::Place(Ref<Slot> slot) {
  constexpr float kFlySeconds = 0.2f;
  isLocked_ = true;
  PlayClip(touchClip);
  const bool fits = slot->HasMove(currentTurn);
  if (fits) Take(currentTurn, slot->isFilled);
  slot->anim->SetTrigger("onClick");
  Tween::MoveTo(currentSlice->object, slot->Inside()->Position(), kFlySeconds)->With(Ease::kInOutCubic);
  co_await Seconds(kFlySeconds);
  if (!fits) {
    co_await BounceBack();
    isLocked_ = false;
    co_return;
  }

  Tween::FinishAll(currentSlice->object);
  Ref<Slice> slice = std::exchange(currentSlice, nullptr);
  slot->Receive(slice);
  slice->AddScoreEffect(slot->object->Parent());
  isLocked_ = false;
  SetScore(score_ + currentTurn.Count());
  const bool hasBurst = CheckExplosion(slot);
  PlayClip(hasBurst ? explosionClip : addToSlotClip);
  Vibrate(hasBurst ? HapticTypes::HeavyImpact : HapticTypes::LightImpact);
  if (!isLevelComplete_) NextTurn();
}

Routine MainController::BounceBack() {
  constexpr float kSeconds = 0.35f;
  PlayClip(cannotClip);
  const Ref<Object> piece = currentSlice->object;
  Tween::MoveAnchoredTo(piece, {0, 0}, kSeconds)->With(Ease::kOutCubic);
  Tween::Value(piece, 0, 360, kSeconds, [piece](float angle) { piece->SetLocalAngle(angle); });
  co_await Seconds(kSeconds);
  Tween::FinishAll(piece);
  piece->SetLocalAngle(0);
}

// A full plate takes its two neighbours with it, a beat later.
bool MainController::CheckExplosion(const Ref<Slot>& slot) {
  constexpr float kBeat = 0.12f;
  if (!slot->IsFull()) return false;
  const size_t count = slots.size();
  const size_t at = size_t(std::find(slots.begin(), slots.end(), slot) - slots.begin());
  const std::array bursting{slot, slots[(at + 1) % count], slots[(at + count - 1) % count]};
  for (const Ref<Slot>& one : bursting) {
    one->AddScoreEffect();
    one->Explode(one == slot ? 0 : kBeat);
  }
  return true;
}

// --- The end of a level ---

// All that the level earns is kept at once: whoever leaves while the banner shows neither loses it nor earns
// it twice.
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
  const int unlockedSlice = every > 0 && level % every == 0 ? UnlockNextSlice() : -1;
  kivora::NetworkStatsSender::instance->SubmitScore(level + 1, true);

  circle2->color = progressColor;
  PlayClip(completeClip);
  ShowBanner(levelCompleteObj);
  Run(GoToNextLevel(unlockedSlice));
}

Routine MainController::GoToNextLevel(int unlockedSlice) {
  co_await Seconds(1);
  CUtils::ShowInterstitialAd();
  levelCompleteObj->SetActive(false);
  SetupNewGame();
  if (unlockedSlice >= 0) ShowUnlockedSlice(unlockedSlice);
}

// --- The end of a run ---

void MainController::OutofMove() {
  if (hasNoMove || isLevelComplete_) return;
  hasNoMove = true;
  Log("Game over ", score_, " of ", fullScore, ", level ", Prefs::CurrentLevel());
  PlayClip(outofMoveClip);
  ShowBanner(outofMoveObj);
  Run(OfferContinue());
}

Routine MainController::OfferContinue() {
  co_await Seconds(0.8);
  outofMoveObj->SetActive(false);
  const auto goOn = [this] {
    After(0.35, [this] {
      hasNoMove = false;
      for (const Ref<Slot>& slot : slots) slot->Explode(0);
      PlayClip(explosionClip);
      Vibrate(HapticTypes::HeavyImpact);
    });
  };
  const auto endRun = [this] {
    CUtils::ShowInterstitialAd();
    SetupNewGame();
  };
  OneMoreChanceController::instance->Activate(this, goOn, endRun);
}

void MainController::ShowBanner(const Ref<Object>& banner) {
  constexpr float kGrowSeconds = 0.5f;
  banner->SetActive(true);
  Ref<Object> text = banner->Child("Text");
  text->SetLocalScale(0);
  Tween::ScaleTo(text, 1, kGrowSeconds)->With(textEase);
}

void MainController::SetupNewGame() {
  if (placing_) placing_->Stop();
  isLocked_ = hasNoMove = isLevelComplete_ = false;
  OneMoreChanceController::instance->ResetState();
  Prefs::ClearSavedBoard();
  ShowLevel();
  SetScore(0);
  for (const Ref<Slot>& slot : slots) slot->Clear();
  for (const Ref<Slice>& slice : {currentSlice, nextSlice}) {
    if (slice) slice->object->Destroy();
  }
  turns_.Clear();
  isPlaced_ = false;
  ShowSliceUI();
}

// --- Between two visits ---

void MainController::OnQuitGame() {
  if (isLevelComplete_ || !isPlaced_) return;  // what is kept already holds
  if (hasNoMove) {
    Prefs::SetCurrentScore(0);
    Prefs::ClearSavedBoard();
    return;
  }
  SavedData board{currentTurn, nextTurn, {}};
  for (const Ref<Slot>& slot : slots) board.slotDatas.push_back({slot->GetData()});
  Prefs::SetSavedBoard(WriteBoard(board));
}

// A lost run is given up while the window is away, in case it never comes back.
void MainController::OnPause(bool paused) {
  if (paused) OnQuitGame();
  else if (hasNoMove) Prefs::SetCurrentScore(score_);
  BaseController::OnPause(paused);
}

}  // namespace slices
