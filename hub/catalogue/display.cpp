#include "hub/catalogue/display.h"

#include "engine/app.h"
#include "engine/audio/audio.h"
#include "hub/host/loader.h"

namespace kivora {

// --- Tall screens ---

namespace {

// Left on whatever has been scaled. Copies carry it too: they have the scaled values already.
class WasScaled : public Component {};

bool IsScaled(const Component& component) { return bool(component.object->Get<WasScaled>()); }

bool HasFitterOfItsOwn(const Object& object) {
  const auto& components = object.Components();
  return std::any_of(components.begin(), components.end(), [](const Ref<Component>& component) {
    return component->GetType().SimpleName() == "CanvasRefiner";
  });
}

}  // namespace

void KivoraScaler::OnStart() {
  ScaleAll();
  Stage().onLoaded.Add(this, &KivoraScaler::ScaleAll);
}

void KivoraScaler::ScaleAll() {
  std::vector<Ref<Canvas>> canvases = Stage().FindAllLoaded<Canvas>();
  for (const Ref<Canvas>& canvas : canvases) {
    if (canvas->Get<ScreenScalerIgnore>() || HasFitterOfItsOwn(*canvas->object)) return;
  }
  for (const Ref<Camera>& camera : Stage().FindAllLoaded<Camera>()) {
    if (!camera->Get<ScreenScalerIgnore>()) ScaleCamera(*camera, aspectRatioOriginal);
  }
  for (const Ref<Canvas>& canvas : canvases) FitToAspectRatio(*canvas, aspectRatioOriginal);
}

void KivoraScaler::ScaleCamera(Camera& camera, float aspect) {
  if (IsScaled(camera)) return;
  // One that follows the window by itself does so later, too.
  if (camera.minHalfWidth > 0)
    camera.minHalfWidth = std::max(camera.minHalfWidth, camera.halfHeight * aspect);
  else if (camera.Aspect() < aspect) camera.halfHeight *= aspect / camera.Aspect();
  else return;
  camera.Add<WasScaled>();
}

void KivoraScaler::FitToAspectRatio(Canvas& canvas, float aspect) {
  Ref<Camera> main = Camera::Main();
  if (!main || IsScaled(canvas) || main->Aspect() >= aspect) return;
  canvas.match *= main->Aspect() / aspect;
  canvas.Add<WasScaled>();
}

// --- The hub steps aside ---

void KivoraCamera::OnStart() {
  Loader& host = *Loader::instance;
  host.GameSuccesfullyLaunched.Add(this, [this](const Ref<GameEntry>&) { object->SetActive(false); });
  host.MainMenuReloadBegin.Add(this, [this] {
    object->SetActive(true);
    App::Current().audio->isListenerOn = false;
  });
  host.MainMenuReloaded.Add(this, [] { App::Current().audio->isListenerOn = true; });
}

void KivoraEventSystem::OnStart() {
  Loader& host = *Loader::instance;
  host.GameSuccesfullyLaunched.Add(this, [this](const Ref<GameEntry>&) { object->SetActive(false); });
  host.MainMenuReloadBegin.Add(this, [this] { object->SetActive(true); });
}

REGISTER(WasScaled);
REGISTER(KivoraScaler, aspectRatioOriginal);
REGISTER(ScreenScalerIgnore);
REGISTER(KivoraCamera);
REGISTER(KivoraEventSystem);

}  // namespace kivora
