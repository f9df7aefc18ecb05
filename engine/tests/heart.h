// The stage's heart for tests that need no package: an app without files, and scenes written in place.
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <string>
#include <vector>

#include "engine/play.h"

namespace engine {

class Heart {
 public:
  explicit Heart(bool hasWindow = false)
      : folder_(MakeFolder()), app(Options(folder_, hasWindow)), scope_(app) {
    previous_ = SetLogSink([this](const LogLine& line) { lines.push_back(line.text); });
  }
  ~Heart() {
    app.Quit();
    SetLogSink(previous_);
    std::filesystem::remove_all(folder_);
  }
  void Frames(int count) {
    for (int i = 0; i < count; ++i) app.RunFrame();
  }

 private:
  static std::string MakeFolder() {
    std::string name = (std::filesystem::temp_directory_path() / "kivora-heart-XXXXXX").string();
    if (!mkdtemp(name.data())) throw std::runtime_error("no folder for the test");
    return name;
  }
  static AppOptions Options(const std::string& folder, bool hasWindow) {
    if (hasWindow) setenv("SDL_VIDEODRIVER", "offscreen,dummy", 1), setenv("SDL_AUDIODRIVER", "dummy", 1);
    AppOptions options;
    options.dataFolder = folder;
    options.seed = 1;
    options.hasWindow = hasWindow;
    return options;
  }
  std::string folder_;

 public:
  App app;
  std::vector<std::string> lines;  // logged

 private:
  App::Scope scope_;
  LogSink previous_;
};

}  // namespace engine
