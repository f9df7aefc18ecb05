#include <gtest/gtest.h>
#include <malloc.h>

#include <chrono>
#include <filesystem>
#include <iostream>

#include "engine/device/desktop.h"
#include "engine/draw/sprite.h"
#include "engine/play.h"
#include "engine/store/preferences.h"
#include "hub/host/loader.h"
#include "hub_services/analytics/notifications.h"
#include "kits/arcade/board_picture.h"
#include "tests/every_game/tests/games.h"

namespace kivora {
namespace {

using namespace engine;

struct Remains {
  size_t objects;
  int textures;
  ptrdiff_t files;
  size_t bytes;

  static Remains Now() {
    Stored().Save();  // waits for a file that is being written
    std::filesystem::directory_iterator files("/proc/self/fd");
    return {Stage().ObjectCount(), Texture::Count(), std::distance(begin(files), end(files)),
            mallinfo2().uordblks};
  }
};

TEST(EveryGame, LeavesNothingBehind) {
  constexpr int kLaunches = 100;     // of all games together
  constexpr size_t kNoise = 20'000;  // bytes for each launch: the log that a test keeps
  Play play("hub", "HostTrial");
  play.ExpectError("the lantern fell");
  const std::set<std::string> games = PackedGames();
  Ref<Loader> host = Loader::instance;

  auto visit = [&](const Ref<GameEntry>& game) {
    auto start = std::chrono::steady_clock::now();
    host->LoadGame(game, true);
    play.RunUntil([&] { return host->isPlayingGame(); }, 5s);
    play.app().Draw();
    auto opened = std::chrono::steady_clock::now();
    play.Run(0.3s);
    play.Look();
    host->BackToMainMenu(0);
    play.RunUntil([&] { return !host->isReturning(); }, 5s);
    return std::chrono::duration<double, std::milli>(opened - start).count();
  };
  for (const std::string& name : games) {
    SCOPED_TRACE(name);
    const Ref<GameEntry> game = EntryOf(name);
    double first = visit(game), later = visit(game);
    // In two rounds: letters and sounds that one of them meets for the first time stay in memory for good.
    size_t launches = std::max<size_t>(2, kLaunches / games.size() / 2);
    ptrdiff_t grown = PTRDIFF_MAX;
    for (int round = 0; round < 2; ++round) {
      Remains before = Remains::Now();
      for (size_t i = 0; i < launches; ++i) later = std::max(later, visit(game));
      Remains after = Remains::Now();
      EXPECT_EQ(after.objects, before.objects);
      EXPECT_EQ(after.textures, before.textures);
      EXPECT_EQ(after.files, before.files);
      grown = std::min(grown, ptrdiff_t(after.bytes) - ptrdiff_t(before.bytes));
    }
    EXPECT_LT(grown, ptrdiff_t(launches * kNoise));
    std::cout << name << " opens in " << int(first) << " ms the first time, in at most " << int(later)
              << " ms later; " << launches << " launches left " << grown / 1000 << " kB\n";
  }
}

// Games that remind of themselves have numbers of their own.
TEST(EveryGame, LeavesTheHubsRemindersWaiting) {
  Play play("hub", "EverythingOpen");
  play.ExpectError("the lantern fell");
  Ref<Loader> host = Loader::instance;
  NotificationsController::instance->SchedulleDaily(std::chrono::hours(10));
  for (const std::string& name : PackedGames()) {
    SCOPED_TRACE(name);
    host->LoadGame(EntryOf(name), true);
    play.RunUntil([&] { return host->isPlayingGame(); }, 5s);
    play.Run(3s);
    play.Pause();
    play.Resume();
    host->BackToMainMenu(0);
    play.RunUntil([&] { return !host->isReturning(); }, 5s);
    const std::vector<Notice>& notices = play.device().Notices();
    EXPECT_EQ(std::count_if(notices.begin(), notices.end(),
                            [](const Notice& notice) { return notice.title == "Kivora"; }),
              2);
  }
}

// The hub lets cameras see more in a tall window, but a picture has a shape of its own.
TEST(BoardPicture, IsTheSameInATallWindow) {
  std::vector<std::vector<uint8_t>> seen;
  for (float height : {960.0f, 1200.0f}) {
    Play play("hub", "EverythingOpen", {.screenSize = {540, height}});
    Loader::instance->LoadGame(EntryOf("blocks"), true);
    play.RunUntil([] { return bool(arcade::ScreenshotShareManager::instance); });
    play.Run(1s);
    seen.push_back(arcade::ScreenshotShareManager::instance->screenshotCamera->Capture(90, 90).pixels);
  }
  EXPECT_TRUE(seen[0] == seen[1]);
}

}  // namespace
}  // namespace kivora
