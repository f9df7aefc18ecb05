#include "games/move_lines/run.h"

#include "games/move_lines/saved.h"
#include "games/move_lines/screens.h"
#include "games/move_lines/sounds.h"
#include "games/move_lines/tutorial.h"
#include "hub_services/ads/ads.h"
#include "hub_services/analytics/network_stats_sender.h"

namespace line {

constexpr int kCoinsForLevel = 10, kUnlockCurrency = 5;

void GameManager::OnStart() {
  kivora::ads::ShowBanner();
  LayOutCanvases();  // the menu comes from below the screen, which has no height yet
  SetState(GameState::Menu);
}

void GameManager::SetState(GameState state) {
  PopupManager::instance->ShowPopup(state);
  state_ = state;
  const bool isOnBoard = state != GameState::Menu && state != GameState::SelectLevel;
  BackgroundControl::instance->ChangeBackground(mode_, !isOnBoard, isOnBoard ? 1 : 0.4f);
  if (state == GameState::Menu) AudioManager::instance->PlayMusic(AudioClipType::AC_BGM_MENU);
  if (state == GameState::Win) {
    AudioManager::instance->PlaySound(AudioClipType::AC_FINISH);
    if (gameOver_) gameOver_->Now();
  }
}

bool GameManager::OnBackKey() {
  if (state_ == GameState::Playing && tutorial->IsRunning()) ShowLevels();
  else if (state_ == GameState::Playing) OnPauseClick();
  else if (state_ == GameState::SelectLevel) ShowMenu();
  else return false;
  return true;
}

void GameManager::ChooseMode(int mode) {
  mode_ = GameMode(mode);
  ShowLevels();
}

void GameManager::ShowLevels() {
  tutorial->Stop();
  SetState(GameState::SelectLevel);
}

void GameManager::StartLevel(GameMode mode, int number) {
  mode_ = mode;
  SetState(GameState::Playing);
  AudioManager::instance->PlayMusic(Dice().Int(0, 100) < 51 ? AudioClipType::AC_BGM_GAME_2
                                                            : AudioClipType::AC_BGM_GAME_1);
  ShowLevel(number);
  game->ComeIn();
  panel->SlideIn(GameControl::kCardComes, 0.5f);
  if (number == 1) tutorial->StartTutorial(mode);
}

void GameManager::ShowLevel(int number) {
  currentLevel_ = number;
  tutorial->Stop();
  panel->ShowLevel(mode_, number);
  game->StartLevel(LevelsOf(mode_).at(number), mode_, number);
}

void GameManager::OnNextClick() {
  if (!LevelsOf(mode_).contains(currentLevel_ + 1)) return ShowMenu();
  SetState(GameState::Playing);
  ShowLevel(currentLevel_ + 1);
  game->ChangeCard();
  panel->SlideIn(GameControl::kCardLeaves + GameControl::kCardComes, 0.25f);
}

void GameManager::Hurry() {
  if (game->Hurry()) panel->SlideIn(2 * GameControl::kHurries, 0.25f);
}

// What was won is kept at once, whatever the player does before the panel opens.
void GameManager::CompleteLevel() {
  Log("### Level completed!");
  panel->SlideOut(0.25f);
  DataSaveModule& data = DataSave();
  wasNew_ = currentLevel_ >= data.Newest(mode_);
  if (wasNew_) {
    Log("### NEW LEVEL!");
    KivoraEvents::AddCurrencyToUnlockGames(kUnlockCurrency);
    data.Newest(mode_) = currentLevel_ + 1;
    data.coinCount += kCoinsForLevel;
    data.Save();
  }
  PlayerPrefsManager::SetInt("completed_levels", data.LevelsCompleted());
  PlayerPrefsManager::Save();
  if (auto sender = kivora::NetworkStatsSender::instance) sender->SubmitScore(data.LevelsCompleted(), true);
  gameOver_ = puzzle::Commit::On(object, &KivoraEvents::OnGameOver);
}

void GameManager::OnPauseClick() {
  if (state_ == GameState::Playing && !tutorial->IsRunning() && !game->IsWon()) SetState(GameState::Pause);
}

REGISTER_ENUM(GameState, Menu, SelectLevel, Playing, Win, Pause, Shopping);
REGISTER(GameManager, game, tutorial, panel, SetState, ChooseMode, ShowMenu, ShowLevels, OnPauseClick,
         OnContinueClick, OnNextClick);

}  // namespace line
