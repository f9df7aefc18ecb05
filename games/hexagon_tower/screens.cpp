#include "games/hexagon_tower/screens.h"

#include "kits/arcade/best_score.h"

namespace hexagon {

using enum BrickManager::GameStatus;

void Screens::OnStart() {
  BrickManager::instance->onStatusChanged.Add(this, &Screens::Follow);
  BrickManager::instance->onScoreChanged.Add(this, &Screens::ShowScore);
  scoreTxt->text = Join(MyUtils::GetScore());
  ShowBest();
  ShowSound();
  CUtils::ShowBannerAd();
}

void Screens::Follow(BrickManager::GameStatus status) {
  if (status == StartGame) {
    newBest->SetActive(BrickManager::instance->IsNewBest());
    help->SetActive(!BrickManager::instance->IsNewBest());
  }
  startPanel->Show(status == StartGame);
  const bool isUnasked = status == StartGame && playPanel->IsActiveSelf();  // the hexagon fell
  if (isUnasked) PassFirstTaps(startPanel->Get<Group>());  // whoever taps fast still means the bricks
  pausePanel->Show(status == PauseGame);
  playPanel->SetActive(status == PlayGame);
  if (status == PlayGame) return CUtils::CloseBannerAd();
  CUtils::ShowInterstitialAd();
  CUtils::ShowBannerAd();
}

void Screens::ShowBest() { bestTxt->text = arcade::BestText(MyUtils::GetBestScore()); }

void Screens::ShowScore(int score) {
  scoreTxt->text = Join(score);
  ShowBest();
  if (score == 0) return;
  Tween::StopAll(scoreTxt->object);
  scoreTxt->object->SetLocalScale(1.12f);
  Tween::ScaleTo(scoreTxt->object, 1, 0.14f);
}

// --- Buttons ---

void Screens::OnPlayClick() { BrickManager::instance->Begin(); }
void Screens::OnPauseClick() {
  if (BrickManager::instance->IsPlaying()) BrickManager::instance->SwitchStatus(PauseGame);
}
void Screens::OnResumeClick() { BrickManager::instance->SwitchStatus(PlayGame); }
void Screens::OnHomeClick() { BrickManager::instance->GiveUp(); }

void Screens::OnSoundClick() {
  Sound::instance->SetEnabled(!Sound::IsEnabled());
  ShowSound();
  PlayerPrefsManager::Save();
}

void Screens::ShowSound() {
  for (const Ref<Toggle>& toggle : {sound1, sound2}) toggle->SetSilently(Sound::IsEnabled());
}

// The second press within the toast's time keeps its promise.
void Screens::OnBackClick() {
  if (BrickManager::instance->IsPlaying()) return AskToLeave::Ask();
  constexpr double kBetweenToasts = 4;
  if (Time().realNow - lastBackTime_ <= kBetweenToasts) return App::Current().RequestQuit();
  lastBackTime_ = Time().realNow;
  Toast::instance->ShowMessage("Press back again to quit!", 1.5f);
}

REGISTER(Screens, startPanel, pausePanel, playPanel, help, newBest, scoreTxt, bestTxt, sound1, sound2,
         OnPlayClick, OnPauseClick, OnResumeClick, OnHomeClick, OnSoundClick, OnBackClick);

}  // namespace hexagon
