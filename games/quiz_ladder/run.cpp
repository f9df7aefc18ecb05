#include "games/quiz_ladder/run.h"

#include "engine/core/strings.h"
#include "games/quiz_ladder/sounds.h"
#include "hub_services/ads/ads.h"
#include "hub_services/analytics/network_stats_sender.h"

namespace triviamillion {

namespace {
constexpr float kDelayAnsweredCorrect = 3, kLadderAfter = 0.9f, kPauseAfterSound = 0.1f;
constexpr int kSafeRungs = 5;  // every fifth
constexpr std::string_view kWonSoFar = "wonSoFar";
}  // namespace

std::string Money(int amount) {
  std::string digits = Join(amount);
  for (int at = int(digits.size()) - 3; at > 0; at -= 3) digits.insert(size_t(at), ",");
  return "$" + digits;
}

std::string Localized(const std::string& key, const std::string& value) {
  return Replaced(Localization->GetLocalizedString(key), "{0}", value);
}

// --- The game ---

void GameplayController::OnCreate() {
  Latest::OnCreate();
  hub->onReturnBegins.Add(this, &GameplayController::PayOnLeaving);
  PlayerStats::TellHub();  // whoever comes with an older save has won some already
  if (const int won = PlayerStats::Count(kWonSoFar); won > 0) {  // when the program was killed in a game
    KeepWon();
    playerStats.AddCredits(won);
  }
}

Level& GameplayController::level() {
  if (!_levelCurrent) {
    _levelCurrent = std::make_unique<Level>(int(_levelParameter.levelsCosts.size()));
    playerStats.AddGame();
  }
  return *_levelCurrent;
}

void GameplayController::StartNewGame() {
  if (_state == State::GAME) return;
  PayOut(safeMoneyReward);
  ResetGame();
  ChangeState(State::GAME);
}

void GameplayController::TakeMoney() {
  if (!IsAsking() && !isWaitNextLevel) return;
  PayOut(earnedMoneyOnLevel);
  ChangeState(State::GAME_WIN);
}

void GameplayController::MainMenu() {
  if (_state == State::GAME && (earnedMoneyOnLevel > 0 || isLost_)) return;
  ChangeState(State::MENU);
}

void GameplayController::ResetGame() {
  Log("### RESET LEVEL");
  if (turn_) turn_->Stop();
  _levelCurrent.reset();
  earnedMoneyOnLevel = safeMoneyReward = 0;
  isWaitNextLevel = isLost_ = isPaid_ = false;
  OneMoreChanceController::instance->ResetState();
  onGameReset();
  if (_resetCounter++ > 0) {
    Log("### INTERSTITITAL");
    kivora::ads::ShowInterstitial();
  }
}

void GameplayController::ChangeState(State next) {
  using enum State;
  if (next == _state || (_state == MENU && next != GAME)) return;
  const State before = _state;
  if (turn_) turn_->Stop();
  if (before == GAME_OVER && next == MENU) {
    PayOut(safeMoneyReward);
    ResetGame();
  }
  if (before == GAME_WIN && next != GAME_OVER) ResetGame();
  _state = next;
  isWaitNextLevel = false;
  if (next == GAME) PlayCue("letsplay");
  if (next == GAME_OVER) PlayCue("break");
  onStateChanged(next);
}

void GameplayController::Answer(bool isCorrect) {
  if (!IsAsking()) return;
  playerStats.AddAnswer(isCorrect);
  if (!isCorrect) {
    isLost_ = true;
    PlayCue("answer_wrong");
    const float sound = AudioController::instance->GetClipLengt("answer_wrong") + kPauseAfterSound;
    turn_ = After(std::max(sound, wrongAnswerShows), [this] { Fail(); });
    return;
  }
  PlayCue("answer_correct");
  const int rung = level().currentQuestionId + 1;
  earnedMoneyOnLevel = _levelParameter.levelsCosts[size_t(rung - 1)];
  if (rung % kSafeRungs == 0) safeMoneyReward = earnedMoneyOnLevel;
  kivora::NetworkStatsSender::instance->SubmitScore(rung, true);
  if (rung == int(_levelParameter.levelsCosts.size())) return Win();
  isWaitNextLevel = true;
  turn_ = After(kLadderAfter, [this] {
    onLadder();
    turn_ = After(kDelayAnsweredCorrect - kLadderAfter, [this] { NextQuestion(); });
  });
}

void GameplayController::Win() {
  Log("Level completed!");
  PayOut(earnedMoneyOnLevel);
  playerStats.AddWin();
  ChangeState(State::GAME_WIN);
}

void GameplayController::GoOn() {
  if (isWaitNextLevel) NextQuestion();
}

void GameplayController::NextQuestion() {
  turn_->Stop();
  isWaitNextLevel = false;
  level().NextQuestion();
}

void GameplayController::Fail() {
  PlayCue("break");
  Log("Level failed!");
  OneMoreChanceController::instance->Activate(
      this, [this] { Revive(); }, [this] { ChangeState(State::GAME_OVER); });
}

void GameplayController::Revive() {
  isLost_ = false;
  level().PickOneQuestion();
}

// --- Money ---

void GameplayController::PayOut(int amount) {
  if (isPaid_ || amount <= 0) return;
  isPaid_ = true;
  KeepWon();
  playerStats.AddCredits(amount);
}

// Whoever goes in the middle of a game takes the money, as with the button for it.
int GameplayController::WonSoFar() const {
  if (_state == State::MENU || isPaid_) return 0;
  return _state == State::GAME && !isLost_ ? earnedMoneyOnLevel : safeMoneyReward;
}

// The program may be killed at any moment.
void GameplayController::KeepWon() {
  const int won = WonSoFar();
  if (PlayerStats::Count(kWonSoFar) != won) DataManager::instance->SetInt(kWonSoFar, won);
}

REGISTER_RECORD(LevelParameter, levelsCosts);
REGISTER(GameplayController, _levelParameter, wrongAnswerShows, StartNewGame, TakeMoney, MainMenu, GoOn,
         onStateChanged, onGameReset, onLadder);

}  // namespace triviamillion
