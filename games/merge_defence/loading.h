// Changes scenes behind a cover.
#pragma once

#include "games/merge_defence/enums.h"
#include "games/merge_defence/framework.h"

namespace cardefender {

// Its cover outlives the scenes.
class LoadingManager : public Singleton<LoadingManager> {
 public:
  Ref<Group> _CanvasGroup;  // the cover
  Ref<Text> UILoadingInformation;

  void Execute(const std::string& sceneLoad, bool isFade, bool isUseSplashScreen,
               const std::string& message = {});
  void OnStart() override;

 private:
  friend void ExecuteLoading(const std::string&, std::function<void()>, std::function<void()>);
  Routine Load(std::string scene, bool isFade, bool isUseSplashScreen);
  Routine FadeTo(float alpha);
  std::function<void()> _OnBeginLoading, _OnEndLoading;
};

void ExecuteLoading(const std::string& scene, std::function<void()> onBegin = {},
                    std::function<void()> onEnd = {});
void ExecuteLoading(SceneID scene, std::function<void()> onBegin = {}, std::function<void()> onEnd = {});

// Begins the game: reads what the player has, then opens a scene.
class GameInstance : public Component {
 public:
  SceneID scene = SceneID::SceneDev;
  void OnCreate() override;
  void OnStart() override { ExecuteLoading(scene); }
};

}  // namespace cardefender
