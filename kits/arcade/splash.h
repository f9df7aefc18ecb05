// A first scene that shows a picture and a bar while the play scene loads.
#pragma once

#include "kits/arcade/framework.h"

namespace arcade {

class SplashScreen : public Latest<SplashScreen> {
 public:
  std::string sceneToLoadName;
  float minLoadDuration = 0;  // seconds that it shows at least
  Ref<Image> loadingBar;
  float barAhead = 0;  // of what is loaded: 0.1 fills it before the play scene comes
  // Otherwise it stands at the top of its scene, stays over the play scene, and the game's manager ends it.
  bool destroyOnSceneLoaded = true;
  float splashScreenTimeout = 0;  // seconds that it then waits at most for an ad

  // 0 while it still loads.
  double ElapsedSecondsSinceLoadingCompleted() const;
  bool TimeoutElapsed() const { return ElapsedSecondsSinceLoadingCompleted() > splashScreenTimeout; }
  Routine WaitRemainingSecondsAndDestroy();

  void OnStart() override;
  void OnFrame() override;

 private:
  Routine LoadScene();
  Ref<SceneLoad> load_;
  double startedAt_ = 0, completedAt_ = -1;  // real time
};

}  // namespace arcade
