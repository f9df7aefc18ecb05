#include "kits/puzzle/cutils.h"

#include <filesystem>

#include "engine/store/files.h"
#include "framework/hub.h"
#include "hub_services/ads/ads.h"
#include "kits/puzzle/progress.h"
#include "kits/puzzle/scene_flow.h"
#include "kits/puzzle/timers.h"

namespace puzzle {

Wait UntilAnswered(const std::shared_ptr<HttpRequest>& request) {
  auto isFinished = [request] { return request->isFinished; };
  return Until(isFinished);
}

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

// --- Pictures from the web ---

namespace {

constexpr size_t kMostPictureBytes = size_t(8) << 20;

// None for anything that is no picture.
Ref<Sprite> ReadPicture(const std::string& bytes) {
  if (bytes.size() > kMostPictureBytes) return nullptr;
  Ref<Sprite> sprite;
  try {
    sprite = Picture::FromPng(bytes).ToSprite();
    framework::CacheResourcesExt::Cache(sprite);
  } catch (const std::exception& e) {
    LogWarning("not a picture: ", e.what());
  }
  return sprite;
}

void Keep(const std::string& url, const std::string& bytes) {
  std::string path = CUtils::GetLocalPath(url);
  if (!path.empty()) Guarded("keeping a picture", [&] { WriteFile(path, bytes, false); });
}

}  // namespace

std::string CUtils::GetLocalPath(const std::string& url) {
  std::string_view address = std::string_view(url).substr(0, url.find_first_of("?#"));
  std::string_view name = address.substr(address.rfind('/') + 1);
  constexpr std::string_view kPlain = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-_.";
  constexpr size_t kLongest = 100;
  bool isPlain =
      name.size() <= kLongest && name.find_first_not_of(kPlain) == name.npos && !name.starts_with('.');
  bool isPicture = name.ends_with(".png") || name.ends_with(".jpg") || name.ends_with(".jpeg");
  if (!isPlain || !isPicture) return {};
  return Join(App::Current().options.dataFolder, "/pictures/", name);
}

bool CUtils::IsCacheExists(const std::string& url) {
  std::string path = GetLocalPath(url);
  return !path.empty() && std::filesystem::is_regular_file(path);
}

bool CUtils::LoadFromLocal(const PictureCallback& callback, const std::string& path) {
  if (path.empty() || !std::filesystem::is_regular_file(path)) return false;
  Ref<Sprite> sprite = ReadPicture(ReadFile(path));
  if (sprite) callback(sprite);
  return bool(sprite);
}

Routine CUtils::LoadPicture(std::string url, PictureCallback callback, bool useCache) {
  if (useCache && LoadFromLocal(callback, GetLocalPath(url))) co_return;
  auto request = App::Current().network->Get(url);
  co_await UntilAnswered(request);
  Ref<Sprite> sprite = request->HasFailed() ? nullptr : ReadPicture(request->body);
  if (sprite) {
    callback(sprite);
    Keep(url, request->body);
  } else LoadFromLocal(callback, GetLocalPath(url));
}

Routine CUtils::CachePicture(std::string url, std::function<void(bool)> callback) {
  auto request = App::Current().network->Get(url);
  co_await UntilAnswered(request);
  bool isGood = !request->HasFailed() && ReadPicture(request->body);
  if (isGood) Keep(url, request->body);
  if (callback) callback(isGood);
}

// --- Texts and assets ---

std::string CUtils::ReadFileContent(std::string_view path) {
  Ref<TextAsset> file = framework::LoadedResources()->Load<TextAsset>(path);
  return file ? file->text : "";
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

void CExtension::SetText(const Ref<Object>& object, const std::string& text) {
  if (Ref<Text> component = object ? object->Get<Text>() : nullptr) component->text = text;
}
void CExtension::SetTimeText(const Ref<Text>& component, const std::string& prefix, int seconds) {
  component->text = prefix + ClockDigits(seconds, false, true);
}

// --- Places ---

Vec3 CUtils::GetMiddlePoint(Vec3 a, Vec3 b, float height) {
  Vec3 way = (b - a).Normalized();
  return (a + b) / 2 + Vec3(-way.y, way.x) * height;
}

}  // namespace puzzle
