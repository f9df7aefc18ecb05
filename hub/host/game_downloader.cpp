#include "hub/host/game_downloader.h"

#include "engine/app.h"
#include "engine/store/archive.h"

namespace kivora {

GameDownloader::~GameDownloader() {
  if (request_) request_->Abort();
}

void GameDownloader::Fail(const std::string& why) {
  Log("Network Error: ", why, " URL: ", request_ ? request_->url : entry->Location());
  if (request_) request_->Abort();
  error = true;
  DownloadError(entry);
}

Routine GameDownloader::DownloadGame() {
  error = false;
  DownloadStarted(entry);
  Network& network = *App::Current().network;
  if (!entry->loadFromStreamingAssets && !network.IsReachable()) {
    Fail("there is no network");
    co_return;
  }
  if (entry->IsInCloud()) entry->loadFromStreamingAssets = false;
  const std::string location = entry->Location();
  request_ = network.Get(entry->loadFromStreamingAssets
                             ? FileAddress(App::Current().options.packagesFolder + "/" + location)
                             : location);

  double lastChange = Time().realNow;
  for (float reported = -1;;) {
    co_await FrameEnd();
    if (request_->HasFailed()) {
      Fail(request_->error);
      co_return;
    }
    if (request_->isFinished) break;
    if (int(Time().realNow - lastChange) > stuckTimeout) {
      Fail("no progress");
      co_return;
    }
    if (request_->progress != reported) {
      reported = request_->progress;
      lastChange = Time().realNow;
      DownloadProgressChanged(reported);
    }
  }
  downloadedData = std::move(request_->body);
  DownloadSuccess(entry);
}

void ZipUtils::ExtractZipFile(std::string_view compressedBytes, const std::string& outFolder) {
  Unzip(compressedBytes, outFolder, {.bytes = uint64_t(256) << 20, .files = 2000});
}

}  // namespace kivora
