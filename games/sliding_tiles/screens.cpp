#include "games/sliding_tiles/screens.h"

#include "engine/core/strings.h"

namespace roll {

namespace {

// Of an object to a place outside, whatever the window's shape.
Vec2 WayOut(const Ref<Object>& object) {
  const Ref<Canvas> screen = object->GetAbove<Canvas>();
  screen->Fill();  // it may have opened just now
  return {screen->object->Size().x, 0};
}

void PlayClick() { Sound::instance->PlayButton(); }

// The game's tracks take turns.
void ChangeMusic() {
  constexpr float kLeastSeconds = 30;
  Music::instance->ChangeMusic(kLeastSeconds);
}

}  // namespace

// --- Home ---

void HomeController::OnStart() {
  constexpr float kSeconds = 0.4f, kOvershoot = 1800;  // the same in each window, however long the way is
  ChangeMusic();
  TellHub();  // whoever comes with an older save has solved some already
  BaseController::OnStart();
  playIcon->sprite = Prefs::Continue().mode == "Star" ? starIcon : classicIcon;
  const Vec2 place = playButton->AnchoredPosition(), way = WayOut(playButton);
  playButton->SetAnchoredPosition(place - way);
  Tween::MoveAnchoredTo(playButton, place, kSeconds)
      ->With(Ease::kOutBack, kOvershoot / way.x)
      ->After(kSeconds);
}

void HomeController::OnClick(int button) {
  PlayClick();
  Prefs::SetCurrent({button == STAR ? "Star" : "Classic", Prefs::Current().world, Prefs::Current().level});
  CUtils::LoadScene(SceneNumber::kWorlds, true);
}

void HomeController::OnPlayClick() {
  constexpr float kSeconds = 0.4f;
  PlayClick();
  Prefs::SetCurrent(Prefs::Continue());
  Tween::MoveAnchoredTo(playButton, playButton->AnchoredPosition() + WayOut(playButton), kSeconds)
      ->With(Ease::kInBack);
  CUtils::LoadScene(SceneNumber::kPlay, true);
}

// --- Worlds ---

void WorldController::OnStart() {
  BaseController::OnStart();
  const std::string mode = Prefs::Current().mode;
  for (int i = 0; i < int(worlds.size()); ++i) {
    const Ref<WorldButton>& world = worlds[size_t(i)];
    world->Show(Prefs::IsWorldUnlocked(mode, i), Join(Prefs::Road(mode, i).Solved(), "/", Const::NUMLEVEL));
    const Ref<Object> item = world->object;
    const Vec2 place = item->AnchoredPosition();
    item->SetAnchoredPosition(place + WayOut(item));
    Tween::MoveAnchoredTo(item, place, 0.25f)->With(Ease::kOutCubic)->After(0.1f + 0.05f * float(i));
  }
}

void WorldController::OnWorldClick(int world) {
  PlayClick();
  if (!Prefs::IsWorldUnlocked(Prefs::Current().mode, world))
    return Toast::instance->ShowMessage(Join("Solve World ", world, " to open World ", world + 1), 1.5f);
  Prefs::SetCurrent({Prefs::Current().mode, world, Prefs::Current().level});
  CUtils::LoadScene(SceneNumber::kLevels, true);
}

void WorldController::OnBackClick() {
  PlayClick();
  CUtils::LoadScene(SceneNumber::kHome, true);
}

// --- Levels ---

void SelectLevelControler::OnStart() {
  BaseController::OnStart();
  titleText->text = Join("World ", Prefs::Current().world + 1);
  levels->onChosen.Add(this, [](int level) {
    Prefs::SetCurrent({Prefs::Current().mode, Prefs::Current().world, level});
    PlayClick();
    CUtils::LoadScene(SceneNumber::kPlay, true);
  });
  levels->Show(Prefs::CurrentRoad());
}

void SelectLevelControler::OnBackClick() {
  PlayClick();
  CUtils::LoadScene(SceneNumber::kWorlds, true);
}

// --- Play ---

void MainController::OnStart() {
  ChangeMusic();
  BaseController::OnStart();
  place_ = Prefs::Current();
  worldNameText->text = Join("WORLD ", place_.world + 1);
  levelNameText->text = Join("LEVEL ", place_.level + 1);
  headerStars->SetActive(place_.mode == "Star");
  targetMove->SetActive(place_.mode != "Star");
  board->onSolved.Add(this, &MainController::OnSolved);
  board->ball->onGoal.Add(this, &MainController::OnBallToGoal);
  CUtils::ShowBannerAd();
  try {
    const Level level = LoadLevelAt(place_);
    board->LoadLevel(level, Prefs::BestMove(place_));
    Prefs::SetContinue(place_);
    if (place_.world == 0 && place_.level == 0) PlaceHand(level);
  } catch (const std::runtime_error& error) {
    LogError(place_.mode, ", world ", place_.world, ", level ", place_.level, ": ", error.what());
    CUtils::LoadScene(SceneNumber::kLevels);
  }
}

void MainController::PlaceHand(const Level& level) {
  const auto way = Solve(level, level.mode == Level::Star ? 3 : 0);
  if (!way || way->empty()) return;
  hand->from = board->GetTile(way->front().fromPosition)->object;
  hand->to->SetPosition(board->WorldPlace(way->front().toPosition));
  hand->object->SetActive(true);
  for (const Ref<Tile>& tile : board->tiles) {
    tile->onTileMoveComplete.Add(this, [this, taken = way->front().toPosition](AMove move) {
      if (move.toPosition == taken) hand->object->SetActive(false);  // it would lead nowhere
    });
  }
}

void MainController::OnPauseClick() {
  PlayClick();
  if (isComplete) return;  // the result would take the window from under the finger
  DialogController::instance->ShowDialog(DialogType::Pause, DialogShow::REPLACE_CURRENT);
}

void MainController::OnSolved(int stars) {
  isComplete = true;
  hand->object->SetActive(false);
  const int moves = board->CurrentMove(), best = Prefs::BestMove(place_);
  if (best < 0 || moves < best) {
    Prefs::SetBestMove(place_, moves);
    board->SetBestMove(moves);
  }
  Prefs::SetNumStar(place_, stars);
  RecordSolved(place_);
}

void MainController::OnBallToGoal() {
  constexpr float kUntilDialog = 0.5f;
  After(kUntilDialog, [] {
    DialogController::instance->ShowDialog(DialogType::Win, DialogShow::REPLACE_CURRENT);
    Sound::instance->Play(Sound::Win);
  });
}

void MainController::SkipLevel() {
  if (isComplete) return;
  PlayClick();
  if (Prefs::CurrentRoad().IsSolved(place_.level)) return CompleteUnsolved();
  DialogController::instance->ShowDialog(DialogType::SkipLevel, DialogShow::REPLACE_CURRENT);
}

void MainController::CompleteUnsolved() {
  isComplete = true;
  board->Lock();
  RecordSolved(place_);
  OnBallToGoal();
}

// --- Dialogs ---

void WinDialog::Show() {
  const Place place = Prefs::Current();
  title->text = Join("LEVEL ", place.level + 1);
  if (place.level + 1 == Const::NUMLEVEL) nextLabel->text = "Worlds";
  Dialog::Show();
  stars->Show(Prefs::CurrentRoad().Stars(place.level));
}

void WinDialog::GoOn(int levels) {
  if (!IsShowing()) return;
  next_ = Prefs::Current().level + levels;
  OnCloseClick();
}

void WinDialog::OnDialogCompleteClosed() {
  CUtils::ShowInterstitialAd();
  const Place place = Prefs::Current();
  if (!next_) return CUtils::LoadScene(SceneNumber::kLevels, true);
  if (*next_ == Const::NUMLEVEL) return CUtils::LoadScene(SceneNumber::kWorlds, true);
  Prefs::SetCurrent({place.mode, place.world, *next_});
  CUtils::LoadScene(SceneNumber::kPlay, true);
}

void SkipLevelDialog::Show() {
  message->text = Replaced(message->text, "{0}", Join(ConfigController::Config().skipLevelCost));
  YesNoDialog::Show();
}

void SkipLevelDialog::OnYesClick() {
  Ref<MainController> game = App::Current().scenes->Find<MainController>();
  const auto skip = [&] {
    if (!game || game->isComplete) return false;
    game->CompleteUnsolved();
    return true;
  };
  if (PayFor(ConfigController::Config().skipLevelCost, skip, "You don't have enough rubies"))
    YesNoDialog::OnYesClick();
  else PlayButton();
}

REGISTER_RECORD(GameConfig, interstitialAdPeriod, rewardedVideoPeriod, rewardedVideoAmount, androidPackageID,
                facebookPageID, skipLevelCost);
REGISTER(ConfigController, config);
REGISTER(ModeName);
REGISTER(HomeController, playButton, playIcon, starIcon, classicIcon, OnClick, OnPlayClick);
REGISTER(WorldController, worlds, OnWorldClick, OnBackClick);
REGISTER(SelectLevelControler, levels, titleText, OnBackClick);
REGISTER(MainController, board, worldNameText, levelNameText, headerStars, targetMove, hand, OnPauseClick,
         SkipLevel);
REGISTER(WinDialog, stars, nextLabel, OnNextClick, OnAgainClick);
REGISTER(SkipLevelDialog);

}  // namespace roll
