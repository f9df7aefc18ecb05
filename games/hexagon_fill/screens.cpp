#include "games/hexagon_fill/screens.h"

#include "framework/hub.h"
#include "hub_services/analytics/network_stats_sender.h"

namespace hexa {

namespace {

constexpr float kUntilGift = 0.5f;
constexpr const char* kGiftWaits = "daily_gift_waits";

// A box with hints in it; `onGift` hears that it was opened.
void ShowGift(int dialogType, const std::function<void()>& onGift = {}) {
  const Ref<GiftDialog> gift = DialogController::instance->GetDialog<GiftDialog>(dialogType);
  gift->onGift.Add([gift = gift.Get(), onGift](int hints) {
    gift->message->text = Join("Congratulations! You got ", hints, hints == 1 ? " hint" : " hints");
    GameState::hint->ChangeValue(hints);
    if (onGift) onGift();
  });
  DialogController::instance->ShowDialog(gift, DialogShow::REPLACE_CURRENT);
}

// For the game's tile in the hub.
void TellHub() { Saved::SetInt("completed_levels", MainController::LevelsCountToSubmit()); }

}  // namespace

// --- Home ---

void HomeController::OnStart() {
  BaseController::OnStart();
  TellHub();  // whoever comes with an older save has solved some already
}

// --- Worlds ---

void WorldController::OnStart() {
  BaseController::OnStart();
  for (int i = 0; i < int(worlds.size()); ++i)
    worlds[size_t(i)]->Show(true, Join(RoadOf(i + 1).Solved(), "/", Const::MAX_LEVEL));
  After(kUntilGift, [this] { ShowDailyGift(); });
}

void WorldController::StartWorld(int index) {
  Sound::instance->PlayButton();
  GameState::chosenWorld = index + 1;
  CUtils::LoadScene(SceneNumber::kLevels, true);
}

void WorldController::OnHomeClick() {
  Sound::instance->PlayButton();
  CUtils::LoadScene(SceneNumber::kHome, true);
}

// The box waits until it is opened, also when the player is gone before it has come.
void WorldController::OnDailyGiftReached() { Saved::SetBool(kGiftWaits, true); }

void WorldController::ShowDailyGift() {
  if (Saved::GetBool(kGiftWaits)) ShowGift(DialogType::DailyGift, [] { Saved::SetBool(kGiftWaits, false); });
}

// --- Levels ---

void SelectLevelController::OnStart() {
  BaseController::OnStart();
  titleText->text = Const::WORLD_NAME.at(size_t(*GameState::chosenWorld - 1));
  levels->pages->onPageChanged.Add(this, &SelectLevelController::OnPageChanged);
  levels->onChosen.Add(this, &SelectLevelController::Choose);
  levels->Show(RoadOf(*GameState::chosenWorld));
  CUtils::ShowInterstitialAd();
}

void SelectLevelController::OnPageChanged(int page) {
  pageText->text = Join(page + 1, "/", levels->pages->screens);
}

void SelectLevelController::Choose(int level) {
  Sound::instance->PlayButton();
  GameState::chosenLevel = level;
  CUtils::LoadScene(SceneNumber::kPlay, true);
}

void SelectLevelController::OnBackClick() {
  Sound::instance->PlayButton();
  CUtils::LoadScene(SceneNumber::kWorlds, true);
}

// --- Play ---

void MainController::OnStart() {
  BaseController::OnStart();
  world = *GameState::chosenWorld;
  level = *GameState::chosenLevel;
  levelText->text = Join("Level ", level);
  GameState::canPlay = true;
  try {
    const Ref<TextAsset> record = Utils::GetLevel("Levels", world, level);
    if (!record) throw DataError("there is no such level");
    tileRegion->Load(GameLevel::Read(record->text), LevelPrefs::Read(Utils::GetLevelData(world, level)));
  } catch (const DataError& error) {
    LogError("world ", world, ", level ", level, ": ", error.what());
    return CUtils::LoadScene(SceneNumber::kLevels);
  }
  tileRegion->onComplete.Add(this, &MainController::OnComplete);
  if (tileRegion->IsFull()) {  // solved on an earlier day
    GameState::canPlay = false;
    untilDialog_ = After(kUntilGift, [this] { ShowWhatNext(); });
  }
  ProcessLevelGift();
  ShowPaidHints();
  ShowFirstMove();
  if (*GameState::canPlay && tileRegion->pieces.back()->record.isExtra)
    After(kUntilGift, [] { Toast::instance->ShowMessage("One piece is not needed here"); });
  Utils::IncreaseNumMoves(world, level);
  After(0, &CUtils::ShowBannerAd);
}

void MainController::ProcessLevelGift() {
  constexpr int kEvery = 4;
  if (level % kEvery != kEvery - 1 || Utils::IsGiftReceived(world, level)) return;
  Timer::Schedule(this, kUntilGift, [world = world, level = level] {
    ShowGift(DialogType::LevelGift, [=] { Utils::ReceiveGift(world, level); });
  });
}

// Whoever begins anew before the level was solved sees as many hints again.
void MainController::ShowPaidHints() {
  const int paid = std::min(Saved::GetInt(PaidHintsKey()), int(tileRegion->pieces.size()));
  for (int i = int(tileRegion->hintPieces.size()); i < paid; ++i) tileRegion->ShowHint();
}

void MainController::ShowFirstMove() {
  const Ref<Piece> first = tileRegion->pieces.front();
  if (world != 1 || level != 1 || first->status != Piece::OnBottom) return;
  hand->from = first->object;
  hand->to = Object::Create("End of the hand", hand->object->Parent());
  hand->object->SetActive(true);
  tileRegion->ShowHint();  // it costs none: the outline shows where the hand leads
}

// The hand goes as a finger has to: the piece floats above it.
void MainController::OnFrame() {
  if (!hand->object->IsActiveSelf()) return;
  const Ref<Piece> first = tileRegion->pieces.front();
  if (first->status != Piece::OnBottom) return hand->object->SetActive(false);
  const Ref<Tile> slot = tileRegion->slots.at(first->record.defaultPositions.front());
  hand->to->SetPosition(slot->object->Position() - Vec3{0, first->HeightAboveFinger()});
}

void MainController::OnPauseClick() {
  Sound::instance->PlayButton();
  const Ref<PauseDialog> pause = DialogController::instance->GetDialog<PauseDialog>(DialogType::Pause);
  pause->onReplay.Add(this, &MainController::Replay);
  DialogController::instance->ShowDialog(pause, DialogShow::REPLACE_CURRENT);
}

void MainController::ShowHint() {
  if (!*GameState::canPlay) return;
  if (GameState::hint->GetValue() < 1) return Toast::instance->ShowMessage("No hints left");
  if (!tileRegion->ShowHint()) return Toast::instance->ShowMessage("Follow the outlines on the board");
  Saved::SetInt(PaidHintsKey(), Saved::GetInt(PaidHintsKey()) + 1);
  AddHint(-1);
}

void MainController::AddHint(int count) { GameState::hint->ChangeValue(count); }
void MainController::OnVideoRewarded(int hints) {
  AddHint(hints);
  Toast::instance->ShowMessage(Join("You've received ", hints, hints == 1 ? " hint" : " hints"), 3);
}

void MainController::Replay() {
  if (untilDialog_) untilDialog_->Stop();
  GameState::canPlay = true;
  tileRegion->Replay();
  ShowPaidHints();
  CUtils::ShowInterstitialAd();
  Sound::instance->Play(Sound::Replay);
}

int MainController::LevelsCountToSubmit() {
  int solved = 0;
  for (int world = 1; world <= int(Const::WORLD_NAME.size()); ++world) solved += RoadOf(world).Solved();
  return solved;
}

void MainController::SavePrefs() {
  tileRegion->SavePrefs();
  Utils::SetLevelData(world, level, tileRegion->levelPrefs.Write());
}

void MainController::OnComplete(int cells) {
  constexpr int kReward = 5;
  constexpr float kPerCell = 0.03f, kAfterwards = 0.7f, kAfterLanding = 0.15f;  // seconds
  GameState::canPlay = false;
  LevelController::SetLevelCompletions(LevelController::LevelCompletions() + 1);
  SavePrefs();
  Saved::DeleteKey(PaidHintsKey());
  if (RoadOf(world).Solve(level)) {
    framework::KivoraEvents::AddCurrencyToUnlockGames(kReward);
    kivora::NetworkStatsSender::instance->SubmitScore(LevelsCountToSubmit(), true);
    TellHub();
  }
  Saved::Save();
  After(kAfterLanding, [] { Sound::instance->Play(Sound::Complete); });
  untilDialog_ = After(float(cells) * kPerCell + kAfterwards, [this] { ShowWhatNext(); });
}

void MainController::ShowWhatNext() {
  const Ref<CompleteDialog> dialog =
      DialogController::instance->GetDialog<CompleteDialog>(DialogType::Complete);
  dialog->title->text = Join("Level ", level, " solved");
  if (level >= Const::MAX_LEVEL) dialog->nextLabel->text = "Worlds";
  dialog->onReplay.Add(this, &MainController::Replay);
  DialogController::instance->ShowDialog(dialog, DialogShow::REPLACE_CURRENT);
}

void HintText::OnStart() {
  auto show = [this] { Get<Text>()->text = Join(GameState::hint->GetValue()); };
  GameState::hint->onValueChanged.Add(this, show);
  show();
}

// --- After a level ---

void CompleteDialog::Leave(Way way) {
  if (!IsShowing()) return;
  way_ = way;
  OnCloseClick();
}

void CompleteDialog::Close() {
  if (IsShowing()) CUtils::ShowInterstitialAd();
  Dialog::Close();
}

void CompleteDialog::OnDialogCompleteClosed() {
  if (way_ == Way::kReplay) return onReplay();
  if (way_ == Way::kLevels) return CUtils::LoadScene(SceneNumber::kLevels, true);
  if (*GameState::chosenLevel >= Const::MAX_LEVEL) return CUtils::LoadScene(SceneNumber::kWorlds, true);
  ++*GameState::chosenLevel;
  CUtils::LoadScene(SceneNumber::kPlay, true);
}

REGISTER(HomeController);
REGISTER(WorldController, worlds, StartWorld, OnHomeClick, OnDailyGiftReached);
REGISTER(SelectLevelController, levels, titleText, pageText, OnBackClick);
REGISTER(MainController, tileRegion, levelText, hand, OnPauseClick, ShowHint, AddHint, OnVideoRewarded,
         Replay, SavePrefs);
REGISTER(HintText);
REGISTER(CompleteDialog, nextLabel, OnNextClick, OnReplayClick, onReplay);

}  // namespace hexa
