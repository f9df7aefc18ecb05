// Small tools for developers' own scripts inside the hub. They block their caller, except for the downloader.
#pragma once

#include <atomic>
#include <functional>
#include <string>
#include <thread>

namespace JorlekKit {

struct CMDHelper {
  // Runs a program, without a shell, in the player's data folder, and waits for its end. `param` holds its
  // arguments: blanks divide them, double quotes keep them together. What it prints is logged unless silent.
  // Throws std::runtime_error when it can't be started.
  static void RunCommand(const std::string& exePath, const std::string& param,
                         const std::function<void()>& callback = {}, bool isSilent = false);
};

// Both throw std::runtime_error on any failure.
struct NetworkManager {
  static std::string GetWWW(const std::string& uri);  // the answer's text
  static void SaveLinkToFile(const std::string& uri, const std::string& path);
};

// How a download has ended.
struct DownloadReport {
  std::string error;  // empty: the file is there
  bool isCancelled = false;
};

// Downloads one file on a thread of its own, on which the callbacks run, too. Its end cancels the download.
// The next file may be asked for in onDone.
class FileDownloader {
 public:
  void DownloadFile(const std::string& address, const std::string& location,
                    std::function<void(float progress)> onProgress = {},
                    std::function<void(const DownloadReport&)> onDone = {});
  bool DownloadCompleted() const { return _completed; }

 private:
  std::atomic<bool> _completed{false};
  std::function<void(const std::stop_token&)> next_;
  std::jthread worker_;
};

}  // namespace JorlekKit
