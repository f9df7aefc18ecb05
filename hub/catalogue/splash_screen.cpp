#include "hub/catalogue/splash_screen.h"

namespace kivora {

Routine SplashScreen::LoadingRoutine() {
  loadingOperation = Stage().LoadAsync(sceneToLoadName);
  loadingOperation->allowActivation = false;
  co_await Seconds(minLoadingSeconds);
  loadingOperation->allowActivation = true;
}

void SplashScreen::OnFrame() {
  if (loadingOperation) loadingBar->fill = loadingOperation->progress;
}

REGISTER(SplashScreen, sceneToLoadName, minLoadingSeconds, loadingBar);

}  // namespace kivora
