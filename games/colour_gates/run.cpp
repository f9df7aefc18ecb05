#include "games/colour_gates/run.h"

#include "framework/hub.h"
#include "games/colour_gates/ball.h"
#include "games/colour_gates/movers.h"
#include "games/colour_gates/saved.h"
#include "games/colour_gates/screens.h"
#include "games/colour_gates/sounds.h"
#include "hub_services/ads/ads.h"
#include "hub_services/analytics/network_stats_sender.h"

namespace zorvane {

namespace ads = kivora::ads;
using framework::KivoraEvents;
using framework::KivoraScoreChecker;
using kivora::NetworkStatsSender;

namespace {
// What a scene does not have is passed over.
void Show(const Ref<Object>& panel, bool isShown) {
  if (panel) panel->SetActive(isShown);
}
}  // namespace

// --- Beginning ---

void GameController::OnRegistered() {
  if (pauseCanvas) pauseCanvas->object->SetActive(true);  // its switches are heard from now on
  for (size_t i = 0; i < colorList.size(); ++i) colorList[i].pattern = int(i);
  if (randomizeColors) Dice().Shuffle(colorList);
  for (const Ref<Object>& ball : {playerObject, playerObject2}) {
    if (ball) ball->Child("Base")->Get<SpriteView>()->sprite = SaveLoad::GetCurrentCharSprite();
  }
  if (!mainCamera) mainCamera = Camera::Main();
  framework::hub->onReturnBegins.Add(this, &GameController::Leave);
}

void GameController::OnStart() {
  OneMoreChanceController::instance->ResetState();
  highScore = float(SaveLoad::GetHighcore());
  Show(gameOverCanvas, false);
  if (pauseCanvas) pauseCanvas->object->SetActive(false);
  const bool hasLevels = LevelMode::Find(gameMode);
  if (secondLine) {
    secondLine->text = hasLevels       ? Join("Level ", SaveLoad::GetActiveLevel())
                       : highScore > 0 ? Join(highScore)
                                       : "";
  }
  Show(crown, !hasLevels && highScore > 0);
  PrepareCourse();
  Hold(true);
  ShowScore();
}

bool GameController::IsNewToPlayer() const {
  constexpr int kBeginner = 5;  // points
  const LevelMode* mode = LevelMode::Find(gameMode);
  return mode ? SaveLoad::GetCurrentLevel(mode->word) == 0 : SaveLoad::GetHighcore() < kBeginner;
}

// --- While it runs ---

void GameController::OnFrame() {
  constexpr float kCatchUp = 10;  // of the distance, each second
  if (scoreCount_ < score) {
    scoreCount_ = Mix(scoreCount_, score, Time().step * kCatchUp);
    ShowScore();
  }
  const bool wasHalted = std::exchange(isHalted_, Time().IsHalted() && !isPaused);
  if (gameState == GameState::kRunning) {
    if (wasHalted && !isHalted_ && !isPaused) {  // as after a pause
      Pause(false);
      Unpause();
    }
    if (HasTapped()) Tap();
    BuildCourse();
  } else if (gameState == GameState::kGameOver && (!gameOverCanvas || gameOverCanvas->IsActive()) &&
             Touches().WentDown(Key::kEnter)) {
    Restart();
  }
}

bool GameController::HasTapped() {
  const bool isOnField = Touches().WentDown() && !Touches().IsOverUi();
  return isOnField || Touches().WentDown(Key::kUp);
}

void GameController::Tap() {
  if (waitsForTap_) return GoOn();
  if (isPaused) return;
  for (const Ref<Object>& ball : {playerObject, playerObject2}) {
    if (ball) ball->Get<Ball>()->Jump();
  }
}

void GameController::Hold(bool isHeld) {
  isHeld_ = isHeld;
  if (Ref<BGScroller> scroller = obstacleBG ? obstacleBG->Get<BGScroller>() : nullptr)
    scroller->SetEnabled(!isHeld);
}

// What the ball touches as the run ends is not paid any more, so it does not count.
void GameController::ChangeScore(int changeValue) {
  constexpr float kPointsForReport = 2;
  if (gameState != GameState::kRunning) return;
  score += scoreMultiplier * float(changeValue);
  for (int reports = int((score - scorePrev_) / kPointsForReport); reports > 0; --reports) {
    const int total = PlayerPrefsManager::GetInt("midgame_rew") + 1;
    PlayerPrefsManager::SetInt("midgame_rew", total);
    Log("MIDGAME");
    NetworkStatsSender::instance->SubmitCustomStats({{"mid_round_reward", Join(total)}}, true);
    scorePrev_ = score;
  }
  ShowScore();
}

void GameController::ShowScore() {
  if (scoreText) scoreText->text = Join(int(std::ceil(scoreCount_)));
}

int GameController::LevelsOpened() {
  int opened = 0;
  for (const LevelMode& mode : LevelMode::All()) opened += SaveLoad::GetCurrentLevel(mode.word);
  return opened;
}

void GameController::Pause(bool showMenu) {
  isPaused = true;
  waitsForTap_ = false;
  Get<PauseScript>()->Pause();
  if (!showMenu) return;
  if (pauseCanvas) pauseCanvas->Open();
  Show(gameCanvas, false);
}

// Nobody catches a ball that falls as soon as the window has closed.
void GameController::Unpause() {
  if (pauseCanvas) pauseCanvas->Close();
  Show(gameCanvas, true);
  Ref<PlayerController> ball = PlayerController::instance;
  waitsForTap_ = gameState == GameState::kRunning && ball && !ball->IsWaiting();
  if (waitsForTap_) ball->ShowTextTap();
  else GoOn();
}

void GameController::GoOn() {
  if (std::exchange(waitsForTap_, false)) PlayerController::instance->HideTextTap();
  isPaused = false;
  Get<PauseScript>()->Resume();
}

void GameController::Restart() { ReloadSoftly(); }

// --- The end ---

// All is paid and stored before the panel shows, so that leaving in between costs nothing.
Routine GameController::GameOver(float delay) {
  constexpr float kBeforeAd = 0.1f;
  gameState = GameState::kGameOver;
  if (gameOverCanvas) {
    PayScore();
    SpendLife();
    SaveLoad::SaveGame();
  }
  co_await Seconds(delay);
  ShowEnd("FAILED", SaveLoad::GetActiveLevel());
  if (gameOverCanvas) {
    co_await Seconds(kBeforeAd);
    ads::ShowInterstitial();
  }
  NetworkStatsSender::instance->SubmitScoreAmount(int(std::ceil(score)), LevelsOpened(), true);
  onGameOver();
}

Routine GameController::Finish(float delay) {
  gameState = GameState::kOverFinished;
  const int level = SaveLoad::GetActiveLevel();
  if (gameOverCanvas) PayLevel(level);
  co_await Seconds(delay);
  ShowEnd("FINISHED", level);
}

void GameController::PayLevel(int level) {
  constexpr int kStars = 5;                           // of the hub
  const LevelMode* mode = LevelMode::Find(gameMode);  // a scene without levels may have a finish, too
  const int levelsOpened = LevelsOpened();
  if (mode) {
    score += float(mode->BonusOf(level));
    SaveLoad::SaveActiveLevel(level + 1);
    if (SaveLoad::GetCurrentLevel(mode->word) < level) {
      SaveLoad::SaveCurrentLevel(mode->word, level);
      SaveLoad::UnlockLevel(mode->word, level);
    }
    Log("FINISHED! ", level, "/", levelsOpened);
    Log("activeLevel  ", level);
    Log("levelsOpened  ", levelsOpened);
  }
  PayScore();
  SaveLoad::SaveGame();
  NetworkStatsSender::instance->SubmitScoreAmount(int(std::ceil(score)), levelsOpened, true);
  if (!mode) return;
  if (level >= levelsOpened) KivoraEvents::AddCurrencyToUnlockGames(kStars);
  KivoraScoreChecker::OnLevelComplete();
}

void GameController::Leave() {
  if (gameState != GameState::kRunning) return;
  gameState = GameState::kGameOver;
  OneMoreChanceController::instance->ResetState();
  PayScore();
  SaveLoad::SaveGame();
}

void GameController::PayScore() {
  SaveLoad::Earn(int(std::ceil(score)));
  SaveLoad::SaveScore(score);
}

void GameController::SpendLife() {
  GameInfo& info = SaveLoad::SavedGame();
  int& lives = gameMode == GameMode::kNormalMode ? info.normalLives : info.levelLives;
  lives = std::max(0, lives - 1);
  SaveLoad::SaveLimitedLivesDate(Now());
  const int dieTimes = SaveLoad::GetDieTimes();  // nobody reads it; stored as it always was
  SaveLoad::SaveIncrDieTimes();
  if (dieTimes % 5 == 0) SaveLoad::SaveDieTimes(dieTimes - 1);
}

// --- The end panel ---

void GameController::ShowEnd(const std::string& state, int level) {
  constexpr float kBeforeCamera = 0.1f;
  constexpr Vec2 kPanel{888, 1080}, kWithoutVideo{888, 932};
  const int coins = SaveLoad::SavedGame().coins, paid = int(std::ceil(score));
  if (pauseCanvas) pauseCanvas->object->Destroy();
  if (gameCanvas) gameCanvas->Destroy();
  if (!gameOverCanvas) return;
  gameOverCanvas->SetActive(true);
  PassFirstTaps(gameOverCanvas->Get<Group>());  // whoever taps fast still means the ball
  const bool hasLevels = LevelMode::Find(gameMode), isFinished = state == "FINISHED",
             isBest = !hasLevels && score > highScore, isWon = isFinished || isBest,
             hasBest = !hasLevels && !isBest && SaveLoad::GetHighcore() > 0,
             hasVideo = ads::RewardedVideoLoaded();
  auto place = [this](const char* name) { return gameOverCanvas->Child(Join("Panel/", name)); };
  const std::pair<const char*, std::string> texts[] = {
      {"ScoreText", Join(paid)},
      {"BestScoreText", Join(SaveLoad::GetHighcore())},
      {"LevelPanel/GameLevelText", FormatNumber(level, "000")},
      {"GameStateText", hasLevels || isFinished ? state : "Game over"},
      {"PaidText", Join("+", paid)},
      {"CoinText", Join(coins)},
  };
  for (const auto& [name, text] : texts) place(name)->Get<Text>()->text = text;
  const std::pair<const char*, bool> parts[] = {
      {"LevelPanel", hasLevels},
      {"ScoreText", !hasLevels},
      {"NewBest", isBest},
      {"Crown", hasBest},
      {"BestScoreText", hasBest},
      {"Keys/ButtonReplay", !isFinished || !hasLevels},
      {"Keys/ButtonPlayNext", isFinished && hasLevels},
      {"Keys/ButtonAds", hasVideo},
      {"Confetti", isWon},
  };
  for (const auto& [name, isShown] : parts) place(name)->SetActive(isShown);
  gameOverCanvas->Child("Panel")->SetSize(hasVideo ? kPanel : kWithoutVideo);
  if (Counting::instance) Counting::instance->CountTo(coins, coins);
  PlayFrom(soundSourceTag, isWon ? soundWon : soundGameOver);
  Run(SwitchCamera(kBeforeCamera));
}

// The end panel's camera shows the same place.
Routine GameController::SwitchCamera(float delayTime) {
  co_await Seconds(delayTime);
  if (!cameraUI) co_return;
  cameraUI->object->SetPosition(mainCamera->object->Position());
  for (const Ref<Camera>& camera : {cameraUI, mainCamera})
    camera->object->SetActive(!camera->object->IsActiveSelf());
}

void GameController::RateApp() { App::Current().device->OpenLink(storeAddress); }
void GameController::RateToUnlock() {
  RateApp();
  SaveLoad::SaveIsRate(1);
}

void GameController::ExchangeVideoAds() {
  if (!ads::RewardedVideoLoaded()) return;
  ads::ShowRewardedVideo([run = Ref(this)](bool isWatched) {
    if (run) run->OnVideoAdsWatched(isWatched);
  });
}

void GameController::OnVideoAdsWatched(bool isWatched) {
  if (!isWatched) return;
  SaveLoad::Earn(videoAdsCoin);
  SaveLoad::SaveGame();
  if (Counting::instance) Counting::instance->CountTo(SaveLoad::SavedGame().coins, videoAdsCoin);
}

// --- Counting ---

void Counting::CountTo(int coins, int way) {
  score = coins;
  scoreToAdd = way;
  onRoutine = true;
}

void Counting::OnFrame() {
  if (scoreToAdd > 0 && onRoutine) Run(CountingStep());
}

// The way that is left halves, and ends in single steps.
Routine Counting::CountingStep() {
  constexpr int kSingle = 11;
  constexpr float kStep = 0.1f;
  onRoutine = false;
  scoreToAdd = scoreToAdd < kSingle ? scoreToAdd - 1 : scoreToAdd / 2;
  Get<Text>()->text = FormatNumber(score - scoreToAdd, "000");
  co_await Seconds(kStep);
  onRoutine = true;
}

REGISTER_ENUM(GameState, kRunning, kGameOver, kFinished, kOverFinished);
REGISTER(GameController, gameMode, colorList, randomizeColors, playerObject, playerObject2, firstSection,
         nextSectionGap, sections, sectionFinished, obstacleBG, mainCamera, cameraUI, gameCanvas, pauseCanvas,
         gameOverCanvas, scoreText, secondLine, crown, soundGameOver, soundWon, soundSourceTag, videoAdsCoin,
         hint, storeAddress, gameState, score, scoreMultiplier, ChangeScore, ChangeGap, SetScoreMultiplier,
         Pause, Unpause, Restart, GameOver, Finish, SetSpeedMultiplier, RateApp, RateToUnlock,
         ExchangeVideoAds, OnVideoAdsWatched, OnMainMenu, onGameOver);
REGISTER(Counting, onRoutine, score, scoreToAdd, RestartCounting);

}  // namespace zorvane
