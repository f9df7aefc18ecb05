#include "kits/puzzle/spare/utils.h"

#include <filesystem>

#include "engine/store/files.h"
#include "framework/hub.h"
#include "framework/package_lookup.h"
#include "kits/puzzle/scene_flow.h"
#include "kits/puzzle/timers.h"

namespace puzzle {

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
  std::string path = SpareUtils::GetLocalPath(url);
  if (!path.empty()) Guarded("keeping a picture", [&] { WriteFile(path, bytes, false); });
}

}  // namespace

std::string SpareUtils::GetLocalPath(const std::string& url) {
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

bool SpareUtils::IsCacheExists(const std::string& url) {
  std::string path = GetLocalPath(url);
  return !path.empty() && std::filesystem::is_regular_file(path);
}

bool SpareUtils::LoadFromLocal(const PictureCallback& callback, const std::string& path) {
  if (path.empty() || !std::filesystem::is_regular_file(path)) return false;
  Ref<Sprite> sprite = ReadPicture(ReadFile(path));
  if (sprite) callback(sprite);
  return bool(sprite);
}

Routine SpareUtils::LoadPicture(std::string url, PictureCallback callback, bool useCache) {
  if (useCache && LoadFromLocal(callback, GetLocalPath(url))) co_return;
  auto request = App::Current().network->Get(url);
  co_await UntilAnswered(request);
  Ref<Sprite> sprite = request->HasFailed() ? nullptr : ReadPicture(request->body);
  if (sprite) {
    callback(sprite);
    Keep(url, request->body);
  } else LoadFromLocal(callback, GetLocalPath(url));
}

Routine SpareUtils::CachePicture(std::string url, std::function<void(bool)> callback) {
  auto request = App::Current().network->Get(url);
  co_await UntilAnswered(request);
  bool isGood = !request->HasFailed() && ReadPicture(request->body);
  if (isGood) Keep(url, request->body);
  if (callback) callback(isGood);
}

// --- Is there a connection? ---

void SpareUtils::CheckConnection(const Ref<Component>& host, std::function<void(int)> callback) {
  host->Run([callback]() -> Routine {
    auto request = App::Current().network->Get(GameSettings().probeLink);
    co_await UntilAnswered(request);
    callback(request->HasFailed() ? 1 : request->body.empty() ? 2 : 0);
  });
}

void SpareUtils::CheckDisconnection(const Ref<Component>& host, std::function<void()> callback) {
  host->Run([callback]() -> Routine {
    constexpr float kBetweenTries = 2;  // seconds
    for (int tries = 0; tries < 2; ++tries) {
      if (tries > 0) co_await Seconds(kBetweenTries);
      auto request = App::Current().network->Get(GameSettings().probeLink);
      co_await UntilAnswered(request);
      if (!request->HasFailed()) co_return;
    }
    callback();
  });
}

// --- All others ---

void SpareUtils::ShowFixedBannerAd() {
  if (JobWorker::instance) JobWorker::instance->onShowFixedBanner();
}

int SpareUtils::ChooseRandomWithProbs(const std::vector<float>& weights) {
  float total = 0;
  for (float weight : weights) total += weight;
  float rest = Dice().Float() * total;
  for (size_t i = 0; i < weights.size(); ++i) {
    if (rest < weights[i]) return int(i);
    rest -= weights[i];
  }
  return int(weights.size()) - 1;
}

Ref<Sprite> SpareUtils::GetSprite(std::string_view folder, std::string_view name) {
  for (const Ref<Sprite>& sprite : framework::LoadedResources()->LoadAll<Sprite>(folder)) {
    if (sprite->ShortName() == name) return sprite;
  }
  return nullptr;
}

void SpareUtils::ShowToast(const std::string& message) {
  if (Toast::instance) Toast::instance->ShowMessage(message);
}

std::vector<Ref<Object>> SpareUtils::GetActiveChildren(const Ref<Object>& object) {
  std::vector<Ref<Object>> active = object->Children();
  std::erase_if(active, [](const Ref<Object>& child) { return !child->IsActiveSelf(); });
  return active;
}

void SpareUtils::ChangeSortingLayerRecursively(const Ref<Object>& object, int layer, int offset) {
  for (const Ref<Drawable>& drawable : object->GetAllBelow<Drawable>()) {
    drawable->sortingLayer = layer;
    drawable->sortingOrder += offset;
  }
}

void SpareUtils::ChangeRendererColorRecursively(const Ref<Object>& object, Color color) {
  for (const Ref<SpriteView>& view : object->GetAllBelow<SpriteView>()) view->color = color;
}

void SpareUtils::ChangeImageColorRecursively(const Ref<Object>& object, Color color) {
  for (const Ref<Image>& image : object->GetAllBelow<Image>()) image->color = color;
}

Ref<AnimationClip> SpareUtils::GetAnimationClip(const Ref<Animator>& animator, const std::string& name) {
  for (const Animator::State& state : animator->states) {
    if (state.clip && state.clip->ShortName() == name) return state.clip;
  }
  return nullptr;
}

Vec3 SpareUtils::RotatePointAroundPivot(Vec3 point, Vec3 pivot, float degrees) {
  return pivot + Vec3((point - pivot).xy().Rotated(degrees), point.z - pivot.z);
}

bool SpareUtils::EqualVector3(Vec3 a, Vec3 b) { return (a - b).LengthSquared() < 1e-7f; }

bool SpareUtils::IsObjectSeenByCamera(const Ref<Camera>& camera, const Ref<Object>& object, float margin) {
  Vec2 place = camera->ToViewport(object->Position());
  return place.x > -margin && place.x < 1 + margin && place.y > -margin && place.y < 1 + margin;
}

bool SpareUtils::IsOutOfScreen(float x, float y, float margin) {
  Vec2 half = Camera::Main()->VisibleWorld().Size() / 2;
  return std::abs(x) > half.x + margin || std::abs(y) > half.y + margin;
}

}  // namespace puzzle
