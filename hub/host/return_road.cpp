#include "hub/host/return_road.h"

#include "engine/audio/audio.h"
#include "engine/ui/alert.h"
#include "hub/host/loader.h"
#include "hub_services/services.h"

namespace kivora {

// --- What stays ---

void KivoraPersistentObjectsContainer::OnCreate() {
  if (*instance) {
    object->SetActive(false);
    object->Destroy();
    return;
  }
  instance = this;
  object->SetName(kName);
  object->KeepAcrossScenes();
  framework::hub->root = object;
  if (hasServices) StartServices();
}

// --- The tear-down ---

namespace {

bool IsSpared(const Object& root) { return framework::hub->root == &root || root.Get<Alert>(); }

// All that is not the hub's.
void DestroyAll() {
  for (const Ref<Scene>& scene : {Stage().Active(), Stage().Kept()}) {
    if (!scene) continue;
    for (const Ref<Object>& root : scene->Roots()) {
      if (!IsSpared(*root)) root->Destroy();
    }
  }
}

}  // namespace

void KivoraReloader::Reload() { Loader::instance->Run(Reloading()); }

Routine KivoraReloader::Reloading() {
  isReloading_ = true;
  co_await NextFrame();
  DestroyAll();
  co_await NextFrame();
  Stage().Unload();
  DestroyAll();  // also what their last callbacks, or a scene that came late, wanted to keep
  App::Current().audio->StopAll();
  Loader::instance->CloseGame();
  Time().scale = 1;  // not before: behind a pause nothing goes on while the player leaves
  co_await NextFrame();
  Log("Assets Unloaded");
  isReloading_ = false;
}

// --- Settings ---

void SettingsSaver::Save() {
  physics_ = Space().settings;
  framesPerSecond_ = Time().framesPerSecond;
}

void SettingsSaver::Restore() {
  Physics::Settings& now = Space().settings;
  Physics::Settings restored = physics_;
  std::copy(now.masks + layerMax, std::end(now.masks), restored.masks + layerMax);
  now = restored;
  App::Current().audio->effectsOn = true;
  App::Current().audio->isListenerOn = true;
  Time().framesPerSecond = framesPerSecond_;
  Touches().multiTouch = true;
  Touches().isBlocked = false;
}

// --- What games made at run time ---

void CacheResourcesManager::ClearCache() {
  int destroyed = 0, gone = 0;
  for (const Ref<Shared>& thing : std::exchange(cached_, {})) {
    ++(thing ? destroyed : gone);
    if (Ref<Object> object = thing.As<Object>()) object->Destroy();
    else if (Ref<Component> component = thing.As<Component>()) component->Destroy();
    else if (Ref<Asset> asset = thing.As<Asset>()) asset->Destroy();
  }
  Log("CleanedUp ", destroyed, "/", gone, " objects");
}

REGISTER(KivoraPersistentObjectsContainer, hasServices);
REGISTER(CacheResourcesManager);

}  // namespace kivora
