// Objects and routines beside the plainest loops that do the same work.
#include <benchmark/benchmark.h>

#include <coroutine>
#include <filesystem>

#include "engine/app.h"

namespace {

using namespace engine;

constexpr int kMany = 100'000;

// An app without window and packages.
struct Bench {
  Bench() : app(Options()), scope(app) {}
  static AppOptions Options() {
    AppOptions options;
    options.dataFolder = (std::filesystem::temp_directory_path() / "kivora-bench").string();
    std::filesystem::create_directories(options.dataFolder);
    options.hasWindow = false;
    return options;
  }
  App app;
  App::Scope scope;
};

class Mayfly : public Component {
 public:
  int age = 0;
  Routine Live() {
    ++age;
    co_await NextFrame();
    ++age;
  }
};

void ObjectsStage(benchmark::State& state) {
  Bench bench;
  for (auto _ : state) {
    Ref<Object> swarm = Object::Create("Swarm");
    for (int i = 0; i < kMany; ++i) Object::Create("Fly", swarm)->Add<Mayfly>();
    swarm->DestroyNow();
  }
}
BENCHMARK(ObjectsStage)->Name("Objects/stage")->Unit(benchmark::kMillisecond);

// What any tree of named, shared things with one behaviour each must do.
void ObjectsBare(benchmark::State& state) {
  struct Behaviour {
    virtual ~Behaviour() = default;
    int age = 0;
  };
  struct Thing {
    std::string name;
    std::vector<std::shared_ptr<Thing>> children;
    std::vector<std::shared_ptr<Behaviour>> behaviours;
    float matrix[24] = {};
  };
  for (auto _ : state) {
    auto swarm = std::make_shared<Thing>();
    for (int i = 0; i < kMany; ++i) {
      auto fly = std::make_shared<Thing>();
      fly->name = "Fly";
      fly->behaviours.push_back(std::make_shared<Behaviour>());
      swarm->children.push_back(std::move(fly));
    }
    benchmark::DoNotOptimize(swarm);
  }
}
BENCHMARK(ObjectsBare)->Name("Objects/bare")->Unit(benchmark::kMillisecond);

void RoutinesStage(benchmark::State& state) {
  Bench bench;
  Ref<Mayfly> fly = Object::Create("Fly")->Add<Mayfly>();
  for (auto _ : state) {
    for (int i = 0; i < kMany; ++i) fly->Run(fly->Live());
    bench.app.RunFrame();
  }
}
BENCHMARK(RoutinesStage)->Name("Routines/stage")->Unit(benchmark::kMillisecond);

// Coroutines of the language, kept in a list and resumed once.
struct BareRoutine {
  struct promise_type {
    BareRoutine get_return_object() { return {std::coroutine_handle<promise_type>::from_promise(*this)}; }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() {}
  };
  std::coroutine_handle<promise_type> handle;
};
BareRoutine LiveBare(int& age) {
  ++age;
  co_await std::suspend_always();
  ++age;
}
void RoutinesBare(benchmark::State& state) {
  int age = 0;
  for (auto _ : state) {
    std::vector<std::coroutine_handle<>> all;
    for (int i = 0; i < kMany; ++i) {
      all.push_back(LiveBare(age).handle);
      all.back().resume();
    }
    for (std::coroutine_handle<> one : all) one.resume(), one.destroy();
  }
  benchmark::DoNotOptimize(age);
}
BENCHMARK(RoutinesBare)->Name("Routines/bare")->Unit(benchmark::kMillisecond);

}  // namespace
