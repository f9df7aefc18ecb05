// The frames of a running game. A game that wants its own measured has a tools/bench.cpp:
//
//   void Cascade(benchmark::State& state) {
//     GameFrames game("match3", "Board");
//     game.Run(150);                                   // until something happens
//     for (auto _ : state) game.Measure(state, 60);    // so many at once; reports the time of one, and of
//     the longest
//   }
//   BENCHMARK(Cascade)->Name("match3/cascade");
#pragma once

#include <benchmark/benchmark.h>

#include <ctime>
#include <filesystem>

#include "engine/app.h"

namespace engine {

class GameFrames {
 public:
  explicit GameFrames(const std::string& package, const std::string& scene = {})
      : app(Options()), scope(app) {
    app.scenes->SetHome(app.OpenPackage(package));
    app.scenes->Load(scene.empty() ? app.scenes->Names().front() : scene);
  }
  void Run(int frames) {
    for (int i = 0; i < frames; ++i) app.RunFrame();
  }
  // Rules and stage; what the graphics card does is not counted.
  void Measure(benchmark::State& state, int frames) {
    for (int i = 0; i < frames; ++i) {
      const double start = Milliseconds();
      app.RunFrame();
      const double milliseconds = Milliseconds() - start;
      longest_ = std::max(longest_, milliseconds);
      sum_ += milliseconds;
      ++count_;
    }
    state.counters["frame_ms"] = sum_ / count_;
    state.counters["longest_ms"] = longest_;
  }

  App app;
  App::Scope scope;

 private:
  // Of this thread alone, whatever else the machine does.
  static double Milliseconds() {
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
  }
  static AppOptions Options() {
    AppOptions options;
    options.dataFolder = (std::filesystem::temp_directory_path() / "kivora-bench").string();
    options.packagesFolder = KIVORA_PACKAGES;
    options.seed = 1;
    options.hasWindow = false;
    return options;
  }
  double sum_ = 0, longest_ = 0;
  int count_ = 0;
};

}  // namespace engine
