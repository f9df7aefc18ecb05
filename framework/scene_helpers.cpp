#include "framework/scene_helpers.h"

#include <filesystem>

#include "engine/draw/camera.h"
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
#include "engine/store/files.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "framework/hub.h"

namespace framework {

REGISTER(SceneMapper, scenes, logsDuplicates);
REGISTER(DisableByTimer, time);
REGISTER(ShadowRotate, reference, angleOffset, widthCoef);
REGISTER(HurriedByTouch, times);
REGISTER(DragTresholdFixer);
REGISTER(TakeScreenshot, LandscapeScreenshots, currentscreenNumber);

void SceneMapper::OnCreate() {
  if (*instance) {
    if (logsDuplicates) Log("DESTROYED!!");
    return object->Destroy();
  }
  instance = this;
  object->KeepAcrossScenes();
}

std::string SceneMapper::GetSceneName(int internalId) const {
  return internalId >= 0 && internalId < int(scenes.size()) ? scenes[size_t(internalId)] : "";
}

void DisableByTimer::OnEnable() {
  if (Ref<Animation> motion = Get<Animation>()) motion->Play();
  After(time, [this] { object->SetActive(false); });
}

void ShadowRotate::OnLateFrame() {
  const Vec2 diagonal = reference->Size();
  object->SetLocalAngle(diagonal.AngleDegrees() + angleOffset);
  object->SetSize({diagonal.Length() * widthCoef, object->Size().y});
}

void ToastMessage::showToastOnUiThread(const std::string& text) {
  constexpr float kShown = 3.5f, kFade = 0.22f;
  constexpr float kFromTop = 300;  // what stands at the top and the bottom stays readable
  toastString = text;
  Ref<Object> screen = Object::Create("Toast");
  screen->KeepAcrossScenes();
  Ref<Canvas> canvas = screen->Add<Canvas>();
  canvas->layer = Layer::kToast;
  canvas->takesTouches = false;
  Ref<Object> toast = App::Current().common->Load<Object>("toast")->Copy(screen);
  toast->SetAnchors({{0.5f, 1}, {0.5f, 1}, {0.5f, 1}, toast->Size()});
  toast->SetAnchoredPosition({0, -kFromTop});
  toast->GetBelow<Text>()->text = text;
  Ref<Group> group = toast->Get<Group>();
  group->alpha = 0;
  Tween::FadeTo(group, 1, kFade)->InRealTime();
  Tween::FadeTo(group, 0, kFade)->After(kShown)->InRealTime()->Then([screen] { screen->Destroy(); });
}

// Time that stands still, as on the way back to the catalogue, is left alone.
void HurriedByTouch::OnFrame() {
  if (Time().scale == 1 && Touches().WentDown()) Time().scale = times;
}
void HurriedByTouch::OnDisable() {
  if (Time().scale == times) Time().scale = 1;
}

namespace {

struct Listing {
  const char* folder;
  int width, height;
};
constexpr Listing kListings[] = {{"listing/3.5/", 640, 960},   {"listing/4/", 640, 1096},
                                 {"listing/4.7/", 750, 1334},  {"listing/5.5/", 1242, 2208},
                                 {"listing/ipad/", 768, 1004}, {"listing/ipadPRO/", 2048, 2732}};

}  // namespace

void TakeScreenshot::OnStart() {
  if (hub->isDeveloper) CreateAllDirectories();
}

void TakeScreenshot::OnFrame() {
  bool isBusy = taking_ && taking_->IsRunning();
  if (hub->isDeveloper && !isBusy && Touches().WentDown(Key::kK)) taking_ = Run(takeAllScreenShots());
}

void TakeScreenshot::CreateAllDirectories() {
  for (const Listing& listing : kListings) std::filesystem::create_directories(listing.folder);
  while (std::filesystem::exists(Join(kListings[0].folder, currentscreenNumber, ".png")))
    ++currentscreenNumber;
}

Routine TakeScreenshot::takeAllScreenShots() {
  float scale = std::exchange(Time().scale, 0);
  for (const Listing& listing : kListings) {
    TakeHQScreenshot(listing.folder, listing.width, listing.height);
    co_await NextFrame();
  }
  ++currentscreenNumber;
  Time().scale = scale;
}

void TakeScreenshot::TakeHQScreenshot(const std::string& path, int resWidth, int resHeight) {
  if (LandscapeScreenshots) std::swap(resWidth, resHeight);
  WriteFile(Join(path, currentscreenNumber, ".png"), Camera::Main()->Capture(resWidth, resHeight).ToPng());
}

}  // namespace framework
