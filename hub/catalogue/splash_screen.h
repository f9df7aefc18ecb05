// What is seen while the hub's scene loads.
#pragma once

#include "engine/app.h"
#include "engine/ui/image.h"

namespace kivora {
using namespace engine;

class SplashScreen : public Component {
 public:
  std::string sceneToLoadName;
  float minLoadingSeconds = 0.1f;  // long enough to be no flicker
  Ref<Image> loadingBar;
  Ref<SceneLoad> loadingOperation;

  void OnStart() override { Run(LoadingRoutine()); }
  void OnFrame() override;

 private:
  Routine LoadingRoutine();
};

}  // namespace kivora
