#include "kits/arcade/splash.h"

#include "kits/arcade/soft_reload.h"

namespace arcade {

void SplashScreen::OnStart() {
  if (!destroyOnSceneLoaded) object->KeepAcrossScenes();
  startedAt_ = Time().realNow;
  Run(LoadScene());
}

Routine SplashScreen::LoadScene() {
  load_ = Stage().LoadAsync(sceneToLoadName);
  load_->allowActivation = false;
  co_await Until([this] { return load_->progress >= 0.9f || load_->isDone; });
  completedAt_ = Time().realNow;
  if (destroyOnSceneLoaded) co_await WaitRemainingSecondsAndDestroy();
  load_->allowActivation = true;
}

Routine SplashScreen::WaitRemainingSecondsAndDestroy() {
  co_await Until([this] { return Time().realNow - startedAt_ >= minLoadDuration; });
  FadeFromHere();
  object->Destroy();
}

double SplashScreen::ElapsedSecondsSinceLoadingCompleted() const {
  return completedAt_ < 0 ? 0 : Time().realNow - completedAt_;
}

void SplashScreen::OnFrame() {
  if (loadingBar && load_) loadingBar->fill = std::min(1.0f, load_->progress + barAhead);
}

REGISTER(SplashScreen, sceneToLoadName, minLoadDuration, loadingBar, barAhead, destroyOnSceneLoaded,
         splashScreenTimeout);

}  // namespace arcade
