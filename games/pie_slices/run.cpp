#include "games/pie_slices/run.h"

namespace slices {

namespace {

constexpr float kFadeSeconds = 0.3f;

void FadeIn(const Ref<Group>& screen) {
  Tween::StopAll(screen);
  screen->object->SetActive(true);
  screen->isInteractable = screen->takesTouches = true;
  screen->alpha = 0;
  Tween::FadeTo(screen, 1, kFadeSeconds);
}

void FadeOut(const Ref<Group>& screen) {
  Tween::StopAll(screen);
  screen->isInteractable = screen->takesTouches = false;
  Tween::FadeTo(screen, 0, kFadeSeconds)->Then([screen] { screen->object->SetActive(false); });
}

bool IsOpen(const Ref<Group>& screen) { return screen->object->IsActive() && screen->takesTouches; }

}  // namespace

void MainController::OnCreate() {
  BaseController::OnCreate();
  instance = this;
  Time().framesPerSecond = 60;
  framework::hub->onReturnBegins.Add(this, &MainController::OnQuitGame);
}

void MainController::OnStart() {
  constexpr float kUntilBoard = 0.3f;
  BaseController::OnStart();
  for (const Ref<Slot>& slot : slots) slot->onChosen.Add(this, [this, slot] { OnSlotClick(slot); });
  circleColor_ = circle2->color;
  circle1->color = progressImage->color = progressColor;
  App::Current().audio->effectsOn = Prefs::IsSoundEnabled();
  Prefs::UnlockSlice(0);
  CreateSliceCollection();
  ShowSettings();
  ShowLevel();
  SetScore(Prefs::CurrentScore());
  After(kUntilBoard, [this] { ShowSliceUI(); });
  CUtils::ShowBannerAd();
  // What flies while the player goes back to the hub counts no more: its board has been kept already.
  framework::hub->onReturnBegins.Add(this, [this] {
    if (placing_) placing_->Stop();
  });
}

void MainController::OnFrame() {
  if (!framework::hub->isDeveloper) return;
  if (Touches().WentDown(Key::kO)) OutofMove();
  if (Touches().WentDown(Key::kQ)) OnQuitGame();
  if (Touches().WentDown(Key::kU)) ShowUnlockedSlice(justUnlockedSlice_);
}

// --- Screens ---

void MainController::OnPlayHomeClick() {
  PlayButton();
  FadeOut(homeScreenObj);
  if (Tutorial::instance) Tutorial::instance->Begin();
}

void MainController::OnPauseClick() {
  if (hasNoMove || isLevelComplete_) return;
  PlayButton();
  CUtils::ShowInterstitialAd();
  pauseScreenObj->Open();
}
void MainController::OnPauseClose() {
  PlayButton();
  pauseScreenObj->Close();
}
void MainController::OnHomeClick() {
  OnPauseClose();
  FadeIn(homeScreenObj);
}
void MainController::OnReplayClick() {
  OnPauseClose();
  SetupNewGame();
}
void MainController::OnRateClick() {
  PlayButton();
  CUtils::OpenStore();
}

void MainController::OnCollectionButtonClick() {
  PlayButton();
  FadeIn(collectionScreen);
  CUtils::ShowInterstitialAd();
}
void MainController::OnCollectionBackClick() {
  PlayButton();
  FadeOut(collectionScreen);
}

void MainController::OnBack() {
  if (IsOpen(collectionScreen)) OnCollectionBackClick();
  else if (IsOpen(homeScreenObj)) QuitGame::ShowConfirmDialog();
  else OnPauseClick();
}

// --- Switches ---

void MainController::ShowSettings() {
  soundIconHome->Set(Prefs::IsSoundEnabled());
  soundIcon->SetSilently(Prefs::IsSoundEnabled());
  vibrateIconHome->Set(Prefs::IsVibrateEnabled());
  vibrateIcon->SetSilently(Prefs::IsVibrateEnabled());
}
void MainController::OnToggleSound() {
  Prefs::SetSoundEnabled(!Prefs::IsSoundEnabled());
  App::Current().audio->effectsOn = Prefs::IsSoundEnabled();
  ShowSettings();
  PlayButton();
}
void MainController::OnToggleVibrate() {
  Prefs::SetVibrateEnabled(!Prefs::IsVibrateEnabled());
  ShowSettings();
  PlayButton();
}

void MainController::PlayClip(const Ref<Clip>& clip) { Play(clip); }
void MainController::Vibrate(HapticTypes type) {
  if (Prefs::IsVibrateEnabled()) Vibration::instance->Haptic(type);
}

REGISTER_RECORD(GameConfig, interstitialAdPeriod, androidPackageID, baseScore, unlockSliceInEvery_xx_Level,
                unlockSliceNumWatchAd);
REGISTER(ConfigController, config);
REGISTER(MainController, slots, slicePrefabs, centerTr, comingUpTr, scoreText, currentLevelText,
         nextLevelText, progressImage, circle1, circle2, progressColor, outofMoveObj, levelCompleteObj,
         textEase, homeScreenObj, collectionScreen, pauseScreenObj, sliceUnlockedScene, soundIconHome,
         vibrateIconHome, soundIcon, vibrateIcon, touchClip, addToSlotClip, explosionClip, buttonClip,
         cannotClip, completeClip, outofMoveClip, sliceCollection, collectionItem, collectionContent,
         sliceImage, OnPlayHomeClick, OnPauseClick, OnPauseClose, OnHomeClick, OnReplayClick, OnRateClick,
         OnToggleSound, OnToggleVibrate, OnCollectionButtonClick, OnCollectionBackClick, OnUseItClick,
         OnLaterClick, OnBack, PlayButton);

}  // namespace slices
