#include "games/colour_gates/screens.h"

#include "engine/device/wall_clock.h"
#include "engine/draw/screen.h"
#include "engine/store/files.h"
#include "games/colour_gates/run.h"
#include "games/colour_gates/saved.h"
#include "games/colour_gates/sounds.h"
#include "kits/arcade/screens.h"

namespace zorvane {

void GUIManager::OnStart() {
  if (!canvasMenu) canvasMenu = TagManager::FindWithTag("CanvasMenu");
  if (!canvasAbout) canvasAbout = TagManager::FindWithTag("CanvasAbout");
  if (moreGames) moreGames->SetActive(!urlMoreGames.empty());
}

// --- From one scene to the next ---

void GUIManager::PlayButtonSound() { PlayFrom(soundSourceTag, soundLoad); }

// Real time counts, so a halted game goes on, too.
void GUIManager::Change(std::function<void()> arrive, bool withEffect) {
  if (withEffect && transitionEffect) transitionEffect->Copy();
  PlayButtonSound();
  Run([this, arrive]() -> Routine {
    co_await RealSeconds(loadDelay);
    Time().scale = 1;
    arrive();
  });
}

void GUIManager::ChangeTo(const std::string& scene, const std::string& backTo, bool withEffect) {
  Change(
      [scene, backTo] {
        Stage().Load(scene);
        SaveLoad::SaveLastScene(backTo);
      },
      withEffect);
}

void GUIManager::LoadLevel() {
  if (!LacksLives(GameMode::kNormalMode)) Change([scene = levelName] { Stage().Load(scene); });
}
void GUIManager::LoadGameModeScene() {
  if (!LacksLives(GameMode::kSplitMode)) ChangeTo(gameModeName, homeSceneName);
}
void GUIManager::LoadWheelPrizeScene() { ChangeTo(wheelSceneName, homeSceneName, false); }
// Without the effect, which covers a screen that is left.
void GUIManager::LoadURLMoreGames() {
  Change([url = urlMoreGames] { App::Current().device->OpenLink(url); }, false);
}
void GUIManager::ChooseMode(GameMode mode) {
  SaveLoad::SavedGame().lastGameMode = mode;
  ChangeTo(selectGameLevelScene, gameModeName);
}
void GUIManager::RestartLevel() {
  Ref<GameController> run = GameController::instance;
  if (!run || !LacksLives(run->gameMode)) Change([] { Stage().Reload(); });
}

void GUIManager::GoToHomeScene() {
  Time().scale = 1;
  PlayButtonSound();
  if (Ref<GameController> run = GameController::instance) {
    run->Leave();
    run->onGameOver();
  }
  LoadSoftly(homeSceneName);
}
void GUIManager::GoToShopScene() {
  PlayButtonSound();
  LoadSoftly(shopSceneName);
  SaveLoad::SaveLastScene(homeSceneName);
}

void GUIManager::ShowAbout(bool isOpen) {
  if (canvasMenu) canvasMenu->Get<Canvas>()->SetEnabled(!isOpen);
  if (canvasAbout) ShowPage(canvasAbout, isOpen);
  if (circlePanel) circlePanel->SetActive(!isOpen);
  if (isOpen) PlayButtonSound();
}

void GUIManager::RateToUnlock() {
  PlayButtonSound();
  SaveLoad::SaveIsRate(1);
}

// --- Lives ---

bool GUIManager::CheckIsLimitedLives(GameMode gameMode) {
  const GameInfo& info = SaveLoad::SavedGame();
  return info.levelLives < 1 || (gameMode == GameMode::kNormalMode && info.normalLives < 1);
}

bool GUIManager::LacksLives(GameMode mode) {
  const bool lacks = limitedPanel && StartManager::HasLivesEngine() && CheckIsLimitedLives(mode);
  if (lacks) limitedPanel->SetActive(true);
  return lacks;
}

// The lives are given whatever becomes of the picture.
void GUIManager::OpenShareUIForLives() {
  if (buttonShare) buttonShare->interactable = false;
  if (isProcessing_) return;
  PlayButtonSound();
  GameInfo& info = SaveLoad::SavedGame();
  for (int* lives : {&info.normalLives, &info.levelLives, &info.bonusNormalLives, &info.bonusLevelLives})
    ++*lives;
  SaveLoad::SaveGame();
  if (limitedPanel) limitedPanel->SetActive(false);
  Run(ShareScreenshot());
}

Routine GUIManager::ShareScreenshot() {
  isProcessing_ = true;
  co_await FrameEnd();
  Guarded("picture of the screen", [] {
    const Date now = Date::At(Now());
    auto two = [](int value) { return FormatNumber(value, "00"); };
    const std::string name = Join(now.year, "-", two(now.month), "-", two(now.day), "-", two(now.hour),
                                  two(now.minute), two(now.second), ".png");
    App& app = App::Current();
    WriteFile(Join(app.options.dataFolder, "/", name), app.screen->Capture().ToPng(), false);
  });
  isProcessing_ = false;
  if (buttonShare) buttonShare->interactable = true;
}

// --- Small parts ---

void ButtonUiMenu::Ads() {
  GameController::instance->ExchangeVideoAds();
  Get<Button>()->interactable = false;
}

void Balance::OnStart() {
  best->text = Grouped(SaveLoad::GetHighcore());
  best->object->Parent()->SetActive(SaveLoad::GetHighcore() > 0);
  coins->text = Grouped(SaveLoad::SavedGame().coins);
}

void PauseScript::SwitchHalt(bool isOn) {
  Ref<Halt> halt = Get<Halt>();
  if (!halt) halt = Add<Halt>();
  halt->SetEnabled(isOn);
}

REGISTER(GUIManager, loadDelay, levelName, gameModeName, shopSceneName, homeSceneName, selectGameLevelScene,
         wheelSceneName, urlMoreGames, moreGames, transitionEffect, soundLoad, soundSourceTag, canvasMenu,
         canvasAbout, circlePanel, limitedPanel, buttonShare, LoadLevel, LoadGameModeScene,
         LoadChallengeModeScene, LoadReservedModeScene, LoadCaveModeScene, LoadFlyModeScene,
         LoadSplitModeScene, LoadWheelPrizeScene, LoadURLMoreGames, RestartLevel, GoToHomeScene,
         GoToShopScene, OpenCanvasAbout, CloseCanvasAbout, OpenShareUIForLives, CloseLimitedPanel,
         RateToUnlock, PlayButtonSound);
REGISTER(ButtonUiMenu, Home, Reload, Shop, Ads);
REGISTER(Balance, best, coins);
REGISTER(PauseScript, pauseOnStart, Pause, Resume);
REGISTER(TextByPlatform, computerText, mobileText, consoleText);
REGISTER(SelectButton, selectedButton);
REGISTER(PrefabsStorageController, prefabTextTapToJump);

}  // namespace zorvane
