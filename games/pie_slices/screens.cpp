#include "games/pie_slices/screens.h"

#include "games/pie_slices/run.h"
#include "games/pie_slices/skins.h"
#include "games/pie_slices/tutorial.h"

namespace slices {

using arcade::IsPageOpen;
using arcade::ShowPage;

// --- Screens ---

void Screens::OnPlayHomeClick() {
  ShowPage(homeScreenObj, false, kScreenFade);
  if (Tutorial::instance) Tutorial::instance->Begin();
}

void Screens::OnPauseClick() {
  if (!MainController::instance->IsPlaying()) return;
  CUtils::ShowInterstitialAd();
  pauseScreenObj->Open();
}

void Screens::OnHomeClick() {
  pauseScreenObj->Close();
  ShowPage(homeScreenObj, true, kScreenFade);
}
void Screens::OnReplayClick() {
  pauseScreenObj->Close();
  MainController::instance->SetupNewGame();
}

void Screens::OnBack() {
  if (IsPageOpen(skins->collectionScreen)) skins->OnCollectionBackClick();
  else if (IsPageOpen(homeScreenObj)) QuitGame::ShowConfirmDialog();
  else OnPauseClick();
}

// --- Switches ---

void Screens::OnStart() { ShowSettings(); }

void Screens::ShowSettings() {
  App::Current().audio->effectsOn = Prefs::IsSoundEnabled();
  soundIconHome->Set(Prefs::IsSoundEnabled());
  soundIcon->SetSilently(Prefs::IsSoundEnabled());
  vibrateIconHome->Set(Prefs::IsVibrateEnabled());
  vibrateIcon->SetSilently(Prefs::IsVibrateEnabled());
}
void Screens::OnToggleSound() {
  Prefs::SetSoundEnabled(!Prefs::IsSoundEnabled());
  ShowSettings();
}
void Screens::OnToggleVibrate() {
  Prefs::SetVibrateEnabled(!Prefs::IsVibrateEnabled());
  ShowSettings();
}

// --- What tells how the run goes ---

void Banner::Show() {
  constexpr float kGrowSeconds = 0.5f;
  ShowPage(object, true);
  text->SetLocalScale(0);
  Tween::ScaleTo(text, 1, kGrowSeconds)->With(textEase);
}

void LevelHead::OnCreate() {
  circleColor_ = circle2->color;
  circle1->color = progressImage->color = progressColor;
}

void LevelHead::ShowLevel(int level) {
  currentLevelText->text = Join(level);
  nextLevelText->text = Join(level + 1);
  circle2->color = circleColor_;
}

void LevelHead::ShowScore(int score, int fullScore) {
  constexpr float kFillSeconds = 0.2f;
  scoreText->text = Join(score);
  Tween::StopAll(progressImage);
  Tween::FillTo(progressImage, std::min(1.0f, float(score) / float(fullScore)), kFillSeconds);
}

void ContinueText::OnLateFrame() {
  Get<Text>()->color = Mix(continueTextTo, continueTextFrom, clockImage->fill);
}

REGISTER(Screens, homeScreenObj, pauseScreenObj, skins, soundIconHome, vibrateIconHome, soundIcon,
         vibrateIcon, OnPlayHomeClick, OnPauseClick, OnPauseClose, OnHomeClick, OnReplayClick, OnRateClick,
         OnToggleSound, OnToggleVibrate, OnBack);
REGISTER(Banner, text, textEase);
REGISTER(LevelHead, scoreText, currentLevelText, nextLevelText, progressImage, circle1, circle2,
         progressColor);
REGISTER(ContinueText, clockImage, continueTextFrom, continueTextTo);

}  // namespace slices
