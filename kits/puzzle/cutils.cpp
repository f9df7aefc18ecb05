#include "kits/puzzle/cutils.h"

#include "framework/hub.h"
#include "hub_services/ads/ads.h"
#include "kits/puzzle/progress.h"
#include "kits/puzzle/scene_flow.h"
#include "kits/puzzle/timers.h"

namespace puzzle {

// --- Scenes ---

namespace {

std::string PresentScene() { return Stage().Active() ? Stage().Active()->Name() : ""; }

}  // namespace

void CUtils::LoadScene(int sceneIndex, bool useScreenFader) {
  std::string name = SceneMapper::NameOf(sceneIndex);
  if (name.empty()) LogError("there is no scene number ", sceneIndex);
  else LoadScene(name, useScreenFader);
}
void CUtils::LoadScene(const std::string& sceneName, bool useScreenFader) {
  if (useScreenFader && ScreenFader::instance) ScreenFader::instance->GotoScene(sceneName);
  else Stage().Load(sceneName);
}
void CUtils::ReloadScene(bool useScreenFader) { LoadScene(PresentScene(), useScreenFader); }
void CUtils::LoadLevel(int sceneIndex, bool useScreenFader) {
  SetPreviousScene();
  LoadScene(sceneIndex, useScreenFader);
}

void CUtils::SetPreviousScene() {
  std::vector<std::string> names = Stage().Names();
  auto present = std::find(names.begin(), names.end(), PresentScene());
  if (present != names.end()) SetPreviousScene(int(present - names.begin()));
}

int CUtils::GetNumofEnterScene(const std::string& sceneName) {
  return Saved::GetInt(Join("numof_enter_scene_", sceneName));
}
void CUtils::SetNumofEnterScene(const std::string& sceneName, int count) {
  Saved::SetInt(Join("numof_enter_scene_", sceneName), count);
}
int CUtils::IncreaseNumofEnterScene(const std::string& sceneName) {
  int count = GetNumofEnterScene(sceneName) + 1;
  SetNumofEnterScene(sceneName, count);
  return count;
}

// --- Actions that need a rest ---

double CUtils::GetActionDeltaTime(std::string_view action) {
  double time = GetActionTime(action);
  return time == 0 ? 0 : GetCurrentTime() - time;
}

bool CUtils::IsActionAvailable(std::string_view action, int seconds, bool availableFirstTime) {
  if (Saved::HasKey(Join(action, "_time")))
    return std::trunc(GetCurrentTime() - GetActionTime(action)) >= seconds;
  if (!availableFirstTime) SetActionTime(action);
  return availableFirstTime;
}

// --- Ads ---

void CUtils::ShowInterstitialAd() {
  using Pacing = Settings::Interstitials;
  constexpr const char* kAction = "show_ads";
  constexpr int kLevelsWithoutAds = 2;
  const Pacing pacing = GameSettings().interstitials;
  if (pacing == Pacing::kAfterLevels) {
    if (LevelController::LevelCompletions() > kLevelsWithoutAds) kivora::ads::ShowInterstitial();
    return;
  }
  if (pacing != Pacing::kAlways && !IsActionAvailable(kAction, ConfigHolder::Shared().interstitialAdPeriod))
    return;
  if (pacing == Pacing::kPeriodicAfterClose) {
    kivora::ads::ShowInterstitial([] { SetActionTime(kAction); });
  } else {
    kivora::ads::ShowInterstitial();
    SetActionTime(kAction);
  }
}

void CUtils::ShowBannerAd() { kivora::ads::ShowBanner(); }
void CUtils::CloseBannerAd() { kivora::ads::HideBanner(); }
void CUtils::ShowFixedBannerAd() {
  if (JobWorker::instance) JobWorker::instance->onShowFixedBanner();
}

// --- Links ---

namespace {

void OpenPage(const std::string& link, const std::string& id) {
  if (!link.empty() && !id.empty()) App::Current().device->OpenLink(link + id);
}

}  // namespace

void CUtils::OpenStore() { OpenStore(ConfigHolder::Shared().androidPackageID); }
void CUtils::OpenStore(const std::string& packageName) { OpenPage(GameSettings().storeLink, packageName); }
void CUtils::RateGame() {
  if (JobWorker::instance) JobWorker::instance->onLink2Store();
  OpenStore();
  SetRateGame();
}
void CUtils::LikeFacebookPage(const std::string& pageId) {
  OpenPage(GameSettings().pageLink, pageId);
  SetLikeFbPage(pageId);
}

// --- Chance ---

int CUtils::ChooseRandomWithProbs(const std::vector<float>& weights) {
  float total = 0;
  for (float weight : weights) total += weight;
  float rest = Dice().Float() * total;
  for (size_t i = 0; i < weights.size(); ++i) {
    if (rest < weights[i]) return int(i);
    rest -= weights[i];
  }
  return int(weights.size()) - 1;
}

// --- Texts and assets ---

std::string CUtils::ReadFileContent(std::string_view path) {
  Ref<TextAsset> file = framework::LoadedResources()->Load<TextAsset>(path);
  return file ? file->text : "";
}

Ref<Sprite> CUtils::GetSprite(std::string_view folder, std::string_view name) {
  for (const Ref<Sprite>& sprite : framework::LoadedResources()->LoadAll<Sprite>(folder)) {
    if (sprite->ShortName() == name) return sprite;
  }
  return nullptr;
}

std::vector<std::string> CUtils::SeparateLines(const std::string& text) {
  std::vector<std::string> lines(1);
  for (size_t i = 0; i < text.size(); ++i) {
    bool isReturn = text[i] == '\r';
    if (isReturn && i + 1 < text.size() && text[i + 1] == '\n') ++i;
    if (isReturn || text[i] == '\n') lines.emplace_back();
    else lines.back() += text[i];
  }
  return lines;
}

void CUtils::ShowToast(const std::string& message) {
  if (Toast::instance) Toast::instance->ShowMessage(message);
}

void CExtension::SetText(const Ref<Object>& object, const std::string& text) {
  if (Ref<Text> component = object ? object->Get<Text>() : nullptr) component->text = text;
}
void CExtension::SetTimeText(const Ref<Text>& component, const std::string& prefix, int seconds) {
  component->text = prefix + ClockDigits(seconds, false, true);
}

// --- Objects ---

std::vector<Ref<Object>> CUtils::GetActiveChildren(const Ref<Object>& object) {
  std::vector<Ref<Object>> active = object->Children();
  std::erase_if(active, [](const Ref<Object>& child) { return !child->IsActiveSelf(); });
  return active;
}

void CUtils::ChangeSortingLayerRecursively(const Ref<Object>& object, int layer, int offset) {
  for (const Ref<Drawable>& drawable : object->GetAllBelow<Drawable>()) {
    drawable->sortingLayer = layer;
    drawable->sortingOrder += offset;
  }
}
void CUtils::ChangeRendererColorRecursively(const Ref<Object>& object, Color color) {
  for (const Ref<SpriteView>& view : object->GetAllBelow<SpriteView>()) view->color = color;
}
void CUtils::ChangeImageColorRecursively(const Ref<Object>& object, Color color) {
  for (const Ref<Image>& image : object->GetAllBelow<Image>()) image->color = color;
}

Ref<AnimationClip> CUtils::GetAnimationClip(const Ref<Animator>& animator, const std::string& name) {
  for (const Animator::State& state : animator->states) {
    if (state.clip && state.clip->ShortName() == name) return state.clip;
  }
  return nullptr;
}

// --- Places ---

Vec3 CUtils::GetMiddlePoint(Vec3 a, Vec3 b, float height) {
  Vec3 way = (b - a).Normalized();
  return (a + b) / 2 + Vec3(-way.y, way.x) * height;
}
Vec3 CUtils::RotatePointAroundPivot(Vec3 point, Vec3 pivot, float degrees) {
  return pivot + Vec3((point - pivot).xy().Rotated(degrees), point.z - pivot.z);
}
bool CUtils::EqualVector3(Vec3 a, Vec3 b) { return (a - b).LengthSquared() < 1e-7f; }

bool CUtils::IsObjectSeenByCamera(const Ref<Camera>& camera, const Ref<Object>& object, float margin) {
  Vec2 place = camera->ToViewport(object->Position());
  return place.x > -margin && place.x < 1 + margin && place.y > -margin && place.y < 1 + margin;
}
bool CUtils::IsOutOfScreen(float x, float y, float margin) {
  Vec2 half = Camera::Main()->VisibleWorld().Size() / 2;
  return std::abs(x) > half.x + margin || std::abs(y) > half.y + margin;
}

}  // namespace puzzle
