#include "hub/spare/developer_kit.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <memory>
#include <stdexcept>
#include <vector>

#include "engine/app.h"
#include "engine/device/http.h"
#include "engine/store/files.h"

namespace JorlekKit {

using namespace engine;

namespace {

std::vector<std::string> Arguments(const std::string& text) {
  std::vector<std::string> arguments;
  bool isQuoted = false, isInside = false;
  for (char c : text) {
    if (c == '"') {
      isQuoted = !isQuoted;
      if (!isInside) arguments.emplace_back();  // "" is an empty one
      isInside = true;
    } else if (c == ' ' && !isQuoted) {
      isInside = false;
    } else {
      if (!isInside) arguments.emplace_back();
      isInside = true;
      arguments.back() += c;
    }
  }
  return arguments;
}

std::string ReadAll(std::FILE* file) {
  std::rewind(file);
  std::string all;
  char buffer[4096];
  for (size_t count; (count = std::fread(buffer, 1, sizeof buffer, file)) > 0;) all.append(buffer, count);
  return all;
}

// Asks until the answer is complete or `goesOn` says no.
std::shared_ptr<HttpRequest> Fetch(const std::string& address, const std::function<bool(float)>& goesOn) {
  // Some servers answer nobody but browsers.
  constexpr const char* kBrowser =
      "Mozilla/5.0 (Windows NT 10.0; Win64; x64) AppleWebKit/537.36 (KHTML, like Gecko) "
      "Chrome/60.0.3112.113 Safari/537.36";
  Http network;
  std::shared_ptr<HttpRequest> request = network.Get(address, {{"User-Agent", kBrowser}});
  while (!request->isFinished) {
    network.Update();
    if (!goesOn(request->progress)) request->Abort();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return request;
}

}  // namespace

void CMDHelper::RunCommand(const std::string& exePath, const std::string& param,
                           const std::function<void()>& callback, bool isSilent) {
  Log(exePath, " ", param);
  std::vector<std::string> texts = Arguments(param);
  texts.insert(texts.begin(), exePath);
  std::vector<char*> arguments;
  for (std::string& text : texts) arguments.push_back(text.data());
  arguments.push_back(nullptr);

  // No pipe: a program that prints much never waits for us, nor do we for what it leaves running.
  const std::unique_ptr<std::FILE, int (*)(std::FILE*)> output(std::tmpfile(), std::fclose);
  if (!output) throw std::runtime_error("no file for what is printed by " + exePath);
  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  posix_spawn_file_actions_addchdir_np(&files, App::Current().options.dataFolder.c_str());
  posix_spawn_file_actions_adddup2(&files, fileno(output.get()), STDOUT_FILENO);
  pid_t child = 0;
  const int error = posix_spawnp(&child, exePath.c_str(), &files, nullptr, arguments.data(), environ);
  posix_spawn_file_actions_destroy(&files);
  if (error != 0) throw std::runtime_error(Join("can't start ", exePath, ": ", std::strerror(error)));
  waitpid(child, nullptr, 0);
  const std::string printed = ReadAll(output.get());
  if (!isSilent && !printed.empty()) Log(printed);
  if (!callback) return;
  Log("Callback1");
  callback();
}

std::string NetworkManager::GetWWW(const std::string& uri) {
  std::shared_ptr<HttpRequest> request = Fetch(uri, [](float) { return true; });
  if (request->HasFailed()) throw std::runtime_error(Join("can't fetch ", uri, ": ", request->error));
  return request->body;
}

void NetworkManager::SaveLinkToFile(const std::string& uri, const std::string& path) {
  WriteFile(path, GetWWW(uri));
}

void FileDownloader::DownloadFile(const std::string& address, const std::string& location,
                                  std::function<void(float progress)> onProgress,
                                  std::function<void(const DownloadReport&)> onDone) {
  static thread_local const FileDownloader* running;  // on this thread
  if (running != this) worker_ = {};                  // an earlier one ends first
  next_ = [=](const std::stop_token& stop) {
    DownloadReport report;
    try {
      std::shared_ptr<HttpRequest> request = Fetch(address, [&, last = 0.0f](float progress) mutable {
        if (onProgress && progress != last) onProgress(last = progress);
        return !stop.stop_requested();
      });
      report = {request->error, stop.stop_requested()};
      if (!request->HasFailed()) WriteFile(location, request->body);
    } catch (const std::exception& e) {
      report.error = e.what();
    }
    if (onDone) onDone(report);
  };
  if (running == this) return;  // it follows the present one
  _completed = false;
  worker_ = std::jthread([this](std::stop_token stop) {
    running = this;
    do std::exchange(next_, nullptr)(stop);
    while (next_ && !stop.stop_requested());
    _completed = true;
  });
}

}  // namespace JorlekKit
