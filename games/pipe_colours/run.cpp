#include "games/pipe_colours/run.h"

#include "games/pipe_colours/saved.h"
#include "games/pipe_colours/screens.h"
#include "hub_services/analytics/network_stats_sender.h"

namespace harvask {

namespace {

void SayTooPoor() { Toast::instance->ShowMessage("You don't have enough coins", 1.5f); }

}  // namespace

void GamePlayManager::OnStart() {
  constexpr float kUntilMessage = 0.5f;
  BaseController::OnStart();
  const LevelGroup& pack = GameManager::CurrentLevelGroup();
  const GameConfig& config = ConfigController::Config();
  rewardValueText->text = Join("+", config.rewardedVideoAmount);
  coinForHintText->text = Join(config.numCoinForHint);
  skipCoinValueText->text = Join(config.numCoinForSkipGame);
  titleLevelNoLbl->text = Join("Level: ", GameManager::CurrentLevelNo());
  titleLevelGroupLbl->text = pack.LevelGroupName;
  titleBG->sprite = pack.LevelHeaderBG;
  panel->color = pack.bgColor;
  UpdateUI();
  CUtils::ShowBannerAd();
  try {
    level_ = pack.Load(GameManager::CurrentLevelNo());
  } catch (const std::exception& error) {
    LogError("Level Not Found at : ", pack.ResourcesFolderPath, GameManager::CurrentLevelNo(), ": ",
             error.what());
    return CUtils::LoadScene(SceneNumber::kLevels);
  }
  board_.emplace(level_);
  for (int cell : GameManager::HintedCells()) {
    if (cell >= 0 && cell < board_->Count()) board_->Hint(cell);
  }
  levelContainer->onTap.Add(this, &GamePlayManager::OnButtonClick);
  levelContainer->Build(*board_, level_);
  After(kUntilMessage, [this] { ShowMessagePopup(); });
  if (board_->IsSolved()) Solved(0);
}

void GamePlayManager::ShowMessagePopup() {
  const std::vector<std::string> messages = CUtils::SeparateLines(CUtils::ReadFileContent("Levels/messages"));
  const int index = level_.messagePopupIndex;
  if (isGameOver || index < 0 || index >= int(messages.size())) return;
  titleLevelGroupLbl->text = messages[size_t(index)];
  const std::vector<int> wrong = board_->HintCandidates();
  if (index > 0 || wrong.empty() || !undoList_.empty()) return;
  hand->to = levelContainer->At(wrong.front())->object;
  hand->object->SetActive(true);
}

void GamePlayManager::UpdateUI() {
  const bool isSolved = GameManager::CurrentLevelGroup().Road().IsSolved(GameManager::CurrentLevelNo());
  undo->interactable = !isGameOver && !undoList_.empty();
  hint->interactable = !isGameOver;
  skipText->text = isSolved ? "Next" : "Skip";
  skipCoinObj->SetActive(!isSolved);
}

// --- Turning ---

// A turn counts at once; the next one waits until it has been seen, so that quick fingers lose none.
void GamePlayManager::InTurn(std::function<void()> turn) {
  turns_.push_back(std::move(turn));
  if (!takingTurns_ || !takingTurns_->IsRunning()) takingTurns_ = Run(TakeTurns());
}

Routine GamePlayManager::TakeTurns() {
  while (!turns_.empty()) {
    while (rotatesUntil_ > Time().now) co_await Seconds(rotatesUntil_ - Time().now);
    const std::function<void()> turn = std::move(turns_.front());
    turns_.pop_front();
    if (!isGameOver) turn();
  }
}

void GamePlayManager::OnButtonClick(int index) {
  InTurn([this, index] {
    const int rotation = board_->At(index).rotation;
    undoList_.push_back({index, rotation});
    RotatePipe(index, rotation + 1);
  });
}

void GamePlayManager::Undo() {
  PlayClick();
  InTurn([this] {
    if (undoList_.empty()) return;
    const UndoAction last = undoList_.back();
    undoList_.pop_back();
    RotatePipe(last.cell, last.rotation);
  });
}

void GamePlayManager::RotatePipe(int index, int rotation) {
  constexpr float kSeconds = 0.1f;
  const Ref<CellView> view = levelContainer->At(index);
  rotatesUntil_ = Time().now + kSeconds;
  board_->Turn(index, rotation);
  if (board_->At(index).isHint) {
    view->Shake();
  } else {
    Sound::instance->Play(Sound::Turn);
    view->ApplyRotationOnImage(board_->At(index).rotation, kSeconds);
  }
  Changed();
}

void GamePlayManager::Changed() {
  UpdateUI();
  const float untilFull = levelContainer->ShowColors(*board_, true);
  if (board_->IsSolved()) Solved(untilFull);
}

void GamePlayManager::GiveHint() {
  constexpr float kSeconds = 0.05f;
  PlayClick();
  if (isGameOver) return;
  if (!CurrencyController::DebitBalance(ConfigController::Config().numCoinForHint)) return SayTooPoor();
  for (int i = 0; i < GameManager::CurrentLevelGroup().NoOfHint; ++i) {
    const std::vector<int> candidates = board_->HintCandidates();
    if (candidates.empty()) break;
    const int chosen = Dice().Pick(candidates);
    board_->Hint(chosen);
    GameManager::AddHintedCell(chosen);
    levelContainer->At(chosen)->ApplyRotationOnImage(board_->At(chosen).rotation, kSeconds);
    levelContainer->At(chosen)->ShowHinted();
  }
  Changed();
}

// --- The end of a level ---

// Praise and falling pipes wait until the last colour has come in.
void GamePlayManager::Solved(float untilFull) {
  if (std::exchange(isGameOver, true)) return;
  constexpr float kUntilEnd = 0.7f, kWithFall = 1.3f, kForPraise = 0.6f, kRest = 0.2f;
  const int rank = GameManager::StarLevel(), coins = CurrencyController::GetBalance();
  const float progress = GameManager::StarLevelProgress();
  kivora::NetworkStatsSender::instance->SubmitScore(GameManager::TotalCompletedLevels(), true);
  Record(true);

  float delay = kUntilEnd;
  for (int i = 0; i < board_->Count(); ++i) {
    if (board_->At(i).Kind().type != CellType::Middle || board_->At(i).HasAnyColor()) continue;
    After(untilFull + kRest, [view = levelContainer->At(i)] { view->Fall(); });
    delay = kWithFall;
  }
  if (level_.complimentType > 0) {
    After(untilFull + kRest, [type = level_.complimentType] { Compliment::instance->Show(type); });
    delay += kForPraise;
  }
  titleLevelGroupLbl->text = GameManager::CurrentLevelGroup().LevelGroupName;
  UpdateUI();
  Run(ShowingGameOver(untilFull + kRest, delay, rank, progress, CurrencyController::GetBalance() - coins));
}

// All that a level earns is kept at once: whoever leaves while it is celebrated neither loses it nor gets it
// twice.
void GamePlayManager::Record(bool paysStars) {
  constexpr int kLeastCoins = 30, kMostCoins = 44;
  const LevelGroup& pack = GameManager::CurrentLevelGroup();
  const int level = GameManager::CurrentLevelNo();
  if (paysStars && !pack.Road().IsSolved(level)) {
    const int rank = GameManager::StarLevel();
    for (int i = 0; i < pack.StarXPReward; ++i) GameManager::AddStar(1);  // may reach two ranks
    if (GameManager::StarLevel() > rank)
      CurrencyController::CreditBalance(Dice().Int(kLeastCoins, kMostCoins + 1));
  }
  pack.SetLevelCompleted(level, seconds_);
  GameManager::ForgetHintedCells();
}

// Once all colours are in, a tap is enough to go on. It does its own work first: it may lead to all games.
Routine GamePlayManager::ShowingGameOver(float untilFull, float delay, int rankBefore, float progressBefore,
                                         int coins) {
  co_await Seconds(untilFull);
  co_await Until([end = Time().now + delay] { return Time().now >= end || Touches().WentUp(); });
  const Ref<GameOverDialog> dialog = DialogController::instance->GetDialog<GameOverDialog>(DialogType::Win);
  dialog->SetInfo(rankBefore, progressBefore, coins);
  DialogController::instance->ShowDialog(dialog, DialogShow::REPLACE_CURRENT);
  Sound::instance->Play(Sound::Win);
}

void GamePlayManager::OnGameOverCloseBtn() { closeGameOver = true; }

void GamePlayManager::GoOn() {
  isGameOver = true;  // turns that still wait would solve the next level
  const int level = GameManager::CurrentLevelNo();
  if (level >= GameManager::CurrentLevelGroup().TotalLevel) return GoToLevels();
  GameManager::SetCurrentLevelNo(level + 1);
  CUtils::LoadScene(SceneNumber::kGame, true);
}
void GamePlayManager::GoToLevels() { CUtils::LoadScene(SceneNumber::kLevels, true); }

void GamePlayManager::NextGame() {
  PlayClick();
  if (IsCelebrating()) return;
  if (GameManager::CurrentLevelGroup().Road().IsSolved(GameManager::CurrentLevelNo())) return GoOn();
  const int price = ConfigController::Config().numCoinForSkipGame;
  if (CurrencyController::GetBalance() < price) return SayTooPoor();
  DialogController::instance->ShowYesNoDialog(
      "Skip this level?", Join("Go on to the next level for ", price, " coins."), [game = Ref(this)] {
        if (game) game->Skip();
      });
}

void GamePlayManager::Skip() {
  if (isGameOver) return;
  if (!CurrencyController::DebitBalance(ConfigController::Config().numCoinForSkipGame)) return SayTooPoor();
  isGameOver = true;
  Record(false);
  GoOn();
}

// --- Around it ---

void GamePlayManager::ShowMenuPopup() {
  PlayClick();
  if (IsCelebrating()) return;
  DialogController::instance->ShowDialog(DialogType::Pause, DialogShow::REPLACE_CURRENT);
}
void GamePlayManager::OnRestart() {
  PlayClick();
  if (!IsCelebrating()) CUtils::LoadScene(SceneNumber::kGame);
}
void GamePlayManager::OnVideoRewarded(int coins) {
  CurrencyController::CreditBalance(coins);
  Toast::instance->ShowMessage(Join("You got ", coins, " free coins"), 1.5f);
}

REGISTER_RECORD(GameConfig, interstitialAdPeriod, rewardedVideoPeriod, rewardedVideoAmount, androidPackageID,
                facebookPageID, numCoinForHint, numCoinForSkipGame, feedbackEmail);
REGISTER(ConfigController, config);
REGISTER(GamePlayManager, levelContainer, titleLevelNoLbl, titleLevelGroupLbl, titleBG, panel,
         rewardValueText, coinForHintText, skipCoinValueText, skipText, skipCoinObj, undo, hint, hand, Undo,
         GiveHint, NextGame, ShowMenuPopup, OnRestart, OnVideoRewarded);

}  // namespace harvask
