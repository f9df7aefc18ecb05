// Brings the package of a game to this device.
#pragma once

#include <memory>
#include <string>

#include "engine/device/http.h"
#include "hub/host/game_entry.h"

namespace kivora {

// One download. Wait for it with `co_await downloader->DownloadGame()`; then `error` or `downloadedData`
// tells how it went. Letting go of it ends the request.
class GameDownloader : public Shared {
 public:
  explicit GameDownloader(Ref<GameEntry> entry) : entry(std::move(entry)) {}
  ~GameDownloader() override;

  float stuckTimeout = 10;  // whole seconds without progress that are still borne
  Ref<GameEntry> entry;
  Event<const Ref<GameEntry>&> DownloadStarted, DownloadSuccess, DownloadError;
  Event<float> DownloadProgressChanged;
  std::string downloadedData;
  bool error = false;

  Routine DownloadGame();

 private:
  void Fail(const std::string& why);
  std::shared_ptr<HttpRequest> request_;
};

struct ZipUtils {
  // Throws a FileError; what was written before stays. Nothing ever lands outside of the folder.
  static void ExtractZipFile(std::string_view compressedBytes, const std::string& outFolder);
};

}  // namespace kivora
