// Pictures from the web, and whether there is one.
#include <filesystem>

#include "engine/store/files.h"
#include "framework/hub.h"
#include "kits/puzzle/cutils.h"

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
  std::string path = CUtils::GetLocalPath(url);
  if (!path.empty()) Guarded("keeping a picture", [&] { WriteFile(path, bytes, false); });
}

}  // namespace

Wait UntilAnswered(const std::shared_ptr<HttpRequest>& request) {
  auto isFinished = [request] { return request->isFinished; };
  return Until(isFinished);
}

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

// --- Is there a connection? ---

void CUtils::CheckConnection(const Ref<Component>& host, std::function<void(int)> callback) {
  host->Run([callback]() -> Routine {
    auto request = App::Current().network->Get(GameSettings().probeLink);
    co_await UntilAnswered(request);
    callback(request->HasFailed() ? 1 : request->body.empty() ? 2 : 0);
  });
}

void CUtils::CheckDisconnection(const Ref<Component>& host, std::function<void()> callback) {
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

}  // namespace puzzle
