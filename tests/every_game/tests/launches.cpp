#include <gtest/gtest.h>
#include <malloc.h>

#include <chrono>
#include <filesystem>
#include <iostream>
#include <set>

#include "engine/draw/sprite.h"
#include "engine/play.h"
#include "hub/host/loader.h"

namespace kivora {
namespace {

using namespace engine;

// The catalogue's games and all others that are packed.
std::vector<Ref<GameEntry>> PackedGames() {
  std::set<std::string> names;
  for (const auto& file :
       std::filesystem::directory_iterator(App::Current().options.packagesFolder + "/download"))
    names.insert(file.path().stem().string());
  std::vector<Ref<GameEntry>> packed;
  for (const std::string& name : names) {
    Ref<GameEntry> entry = Loader::instance->GetGameEntryByName(name);
    if (!entry) {
      entry = Object::Create(name, framework::hub->root)->Add<GameEntry>();
      entry->gameID = name;
    }
    packed.push_back(entry);
  }
  return packed;
}

struct Remains {
  size_t objects;
  int textures;
  ptrdiff_t files;
  size_t bytes;

  static Remains Now() {
    std::filesystem::directory_iterator files("/proc/self/fd");
    return {Stage().ObjectCount(), Texture::Count(), std::distance(begin(files), end(files)),
            mallinfo2().uordblks};
  }
};

TEST(EveryGame, LeavesNothingBehind) {
  constexpr int kLaunches = 100;
  constexpr size_t kNoise = 20'000;  // bytes for each launch: the log that a test keeps
  Play play("hub", "HostTrial");
  play.ExpectError("the lantern fell");
  std::vector<Ref<GameEntry>> games = PackedGames();
  Ref<Loader> host = Loader::instance;

  double slowest = 0;
  std::string slowestGame;
  auto visit = [&](const Ref<GameEntry>& game) {
    SCOPED_TRACE(game->gameID);
    auto start = std::chrono::steady_clock::now();
    host->LoadGame(game, true);
    play.RunUntil([&] { return host->isPlayingGame(); }, 5s);
    play.app().Draw();
    double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    if (seconds > slowest) slowest = seconds, slowestGame = game->gameID;
    play.Run(0.3s);
    play.Look();
    host->BackToMainMenu(0);
    play.RunUntil([&] { return !host->isReturning(); }, 5s);
  };
  for (int round = 0; round < 2; ++round) {
    for (const Ref<GameEntry>& game : games) visit(game);
  }
  slowest = 0;
  Remains before = Remains::Now();
  for (int i = 0; i < kLaunches; ++i) visit(games[size_t(i) % games.size()]);
  Remains after = Remains::Now();
  EXPECT_EQ(after.objects, before.objects);
  EXPECT_EQ(after.textures, before.textures);
  EXPECT_EQ(after.files, before.files);
  EXPECT_LT(after.bytes, before.bytes + kLaunches * kNoise);
  std::cout << games.size() << " games, " << kLaunches << " launches; the slowest: " << slowestGame << ", "
            << int(slowest * 1000) << " ms; memory grew by "
            << (ptrdiff_t(after.bytes) - ptrdiff_t(before.bytes)) / 1000 << " kB\n";
}

}  // namespace
}  // namespace kivora
