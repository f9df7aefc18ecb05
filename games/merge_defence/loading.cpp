#include "games/merge_defence/loading.h"

#include "games/merge_defence/saved.h"

namespace cardefender {

void ExecuteLoading(SceneID scene, std::function<void()> onBegin, std::function<void()> onEnd) {
  ExecuteLoading(std::string(SceneEnums.GetKey(scene)), std::move(onBegin), std::move(onEnd));
}

void ExecuteLoading(const std::string& scene, std::function<void()> onBegin, std::function<void()> onEnd) {
  if (auto loading = LoadingManager::InstanceAwake()) {
    loading->_OnBeginLoading = std::move(onBegin);
    loading->_OnEndLoading = std::move(onEnd);
    return loading->Execute(scene, true, true);
  }
  if (onBegin) onBegin();
  Stage().Load(scene);
  if (onEnd) onEnd();
}

// The cover would lie over the catalogue, too.
void LoadingManager::OnStart() {
  hub->onReturnBegins.Add(this, [this] { _CanvasGroup->object->SetActive(false); });
}

void LoadingManager::Execute(const std::string& sceneLoad, bool isFade, bool isUseSplashScreen,
                             const std::string& message) {
  _CanvasGroup->object->SetActive(true);
  _CanvasGroup->alpha = 0;
  UILoadingInformation->text = message;
  Run(Load(sceneLoad, isFade, isUseSplashScreen));
}

Routine LoadingManager::Load(std::string scene, bool isFade, bool isUseSplashScreen) {
  constexpr double kSplash = 1;
  auto callOnce = [](std::function<void()>& callback) {
    if (auto once = std::exchange(callback, nullptr)) once();
  };
  if (isFade && isUseSplashScreen) co_await FadeTo(1);
  else if (isFade) co_await NextFrame();
  callOnce(_OnBeginLoading);
  if (isFade) {
    const double begin = Time().realNow;
    Ref<SceneLoad> load = Stage().LoadAsync(scene);
    load->allowActivation = false;
    auto isReady = [load] { return load->progress >= 0.9f || !load->error.empty(); };
    co_await Until(isReady);
    _CanvasGroup->alpha = 1;
    if (isUseSplashScreen) co_await RealSeconds(kSplash - (Time().realNow - begin));
    load->allowActivation = true;
    auto isThere = [load] { return load->isDone; };
    co_await Until(isThere);
    co_await FadeTo(0);
  } else {
    Stage().Load(scene);
  }
  callOnce(_OnEndLoading);
  _CanvasGroup->object->SetActive(false);
}

Routine LoadingManager::FadeTo(float alpha) {
  constexpr float kPerSecond = 5;
  while (_CanvasGroup->alpha != alpha) {
    co_await NextFrame();
    _CanvasGroup->alpha = MoveTowards(_CanvasGroup->alpha, alpha, kPerSecond * Time().realStep);
  }
}

void GameInstance::OnCreate() {
  player->Load();
  contains.Reset();
}

REGISTER(LoadingManager, _CanvasGroup, UILoadingInformation);
REGISTER(GameInstance, scene);

}  // namespace cardefender
