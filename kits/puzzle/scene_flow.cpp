#include "kits/puzzle/scene_flow.h"

#include "kits/puzzle/cutils.h"
#include "kits/puzzle/dialogs.h"
#include "kits/puzzle/players.h"
#include "kits/puzzle/progress.h"
#include "kits/puzzle/promotes.h"
#include "kits/puzzle/rewards.h"

namespace puzzle {

// --- What outlives the scenes ---

void JobWorker::OnRegistered() {
  CUtils::SetPreviousScene();
  if (GameSettings().keepsBestBalance)
    CurrencyController::onBallanceIncreased->Add(this, &JobWorker::KeepBestBalance);
}
void JobWorker::OnStart() { GTil::Init(this); }
void JobWorker::KeepBestBalance(int earned) {
  const int best = CUtils::GetLeaderboardScore();
  CUtils::SetLeaderboardScore(best + std::min(earned, std::numeric_limits<int>::max() - best));
}

namespace {

std::string NameIn(const std::vector<std::string>& names, int index) {
  return index >= 0 && index < int(names.size()) ? names[size_t(index)] : "";
}

}  // namespace

std::string SceneMapper::GetSceneName(int index) const {
  return NameIn(_scenes.empty() ? Stage().Names() : _scenes, index);
}
std::string SceneMapper::NameOf(int index) {
  return instance ? instance->GetSceneName(index) : NameIn(Stage().Names(), index);
}

// --- Fader ---

void ScreenFader::OnRegistered() {
  Stage().onLoaded.Add(this, &ScreenFader::Uncover);
  Stage().onFailed.Add(this, &ScreenFader::Uncover);
  image->SetEnabled(false);
}

void ScreenFader::Fade(const char* trigger, Wait wait, std::function<void()> onComplete) {
  if (fading_) fading_->Stop();
  anim->SetTrigger(trigger);
  fading_ = Run([wait, onComplete = std::move(onComplete)]() -> Routine {
    co_await wait;
    onComplete();
  });
}
void ScreenFader::FadeOut(std::function<void()> onComplete) {
  least_ = IsCovering() ? image->color.a : 0;
  image->SetEnabled(true);
  image->takesTouches = true;
  Fade("fade_out", Seconds(DURATION), std::move(onComplete));
}
void ScreenFader::FadeIn(std::function<void()> onComplete) {
  least_ = 0;
  image->takesTouches = false;  // what is seen can be touched; it may open a window that halts the game
  Fade("fade_in", RealSeconds(DURATION), [this, onComplete] {
    image->SetEnabled(false);
    if (onComplete) onComplete();
  });
}

void ScreenFader::OnLateFrame() { image->color.a = std::max(image->color.a, least_); }

void ScreenFader::GotoScene(const std::string& sceneName) {
  FadeOut([sceneName] { Stage().Load(sceneName); });
}

void ScreenFader::Uncover() {
  if (anim->CurrentState() == "ScreenFader_Out") FadeIn();
}

// --- Controllers ---

void BaseController::OnCreate() {
  if (!GameMaster::instance && gameMaster) gameMaster->Copy();
  if (sceneName.empty()) sceneName = Stage().Active()->Name();
  numofEnterScene = CUtils::IncreaseNumofEnterScene(sceneName);
}

void BaseController::OnStart() {
  Saved::Save();
  if (JobWorker::instance) JobWorker::instance->onEnterScene(sceneName);
  if (Music::instance) Music::instance->Play(music);
}

bool BaseController::OnBackKey() {
  const bool isWanted = onBackKey.HasHandlers();
  onBackKey();
  return isWanted;
}

void BaseController::OnBannerChanged(bool hasBanner) {
  for (size_t i = 0; hasBanner && i < std::min(noAdTransforms.size(), hasAdTransforms.size()); ++i)
    noAdTransforms[i]->SetPosition(hasAdTransforms[i]->Position());
}

void BaseController::OnPause(bool paused) {
  constexpr float kUntilAd = 0.5f;
  Log("On Application Pause");
  Saved::Save();
  if (!paused && GameSettings().interstitialOnResume)
    Timer::Schedule(this, kUntilAd, &CUtils::ShowInterstitialAd);
}

void FirstSceneController::OnRegistered() {
  constexpr const char* kStores[] = {"android_version", "ios_version", "wp_version"};
  Time().framesPerSecond = 60;
  CUtils::SetInitGame();
  for (size_t i = 0; i < std::min(versions.size(), std::size(kStores)); ++i)
    Saved::SetString(kStores[i], versions[i]);
}
bool FirstSceneController::OnBackKey() {
  if (asksToQuit) QuitGame::ShowConfirmDialog();
  return asksToQuit;
}

void QuitGame::ShowConfirmDialog() {
  Ref<DialogController> dialogs = DialogController::instance;
  if (!dialogs) return;
  const Ref<PromoteController> games = PromoteController::instance;
  Ref<Dialog> dialog;
  if (games && games->GetPromote(PromoteType::QuitDialog)) dialog = dialogs->GetDialog<PromoteQuitDialog>();
  else dialog = dialogs->GetDialog<QuitGameDialog>();
  dialogs->ShowDialog(dialog, DialogShow::REPLACE_CURRENT);
}

REGISTER(GameMaster);
REGISTER(JobWorker, onEnterScene, onLink2Store, onDailyGiftReceived, onShowBanner, onCloseBanner,
         onShowFixedBanner, onShowInterstitial);
REGISTER(SceneMapper, _scenes);
REGISTER(ScreenFader, anim, image, GotoScene);
REGISTER(BaseController, gameMaster, sceneName, music, onBackKey, noAdTransforms, hasAdTransforms,
         OnBannerChanged);
REGISTER(FirstSceneController, asksToQuit, versions);

}  // namespace puzzle
