// Kivora. Without a name it opens the hub; with one, that game alone.
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <optional>

#include "app/only_one.h"
#include "engine/app.h"
#include "engine/core/log.h"
#include "engine/device/desktop.h"
#include "engine/draw/picture.h"
#include "engine/draw/screen.h"
#include "engine/store/files.h"
#include "framework/hub.h"

namespace {

namespace fs = std::filesystem;

constexpr const char* kHelp =
    "kivora [NAME | --all] [--data DIR] [--size WIDTHxHEIGHT] [--scene NAME] [--log] [--developer] "
    "[--shot FILE.png [--after SECONDS]]\n"
    "  NAME     opens this game directly, without the hub\n"
    "  --all    opens the hub with every game unlocked, for development\n"
    "  --data   where saves and preferences are kept\n"
    "  --log    shows all of the log; otherwise it stands in the data folder, and warnings and errors are "
    "shown\n"
    "  --developer  keys and tools for developers work, such as K for pictures of the game in a shop\n"
    "  --shot   without a window: writes what a new player sees after so many seconds, and ends\n";

struct WrongCall : std::runtime_error {
  using std::runtime_error::runtime_error;
};

struct Wishes {
  std::string package = "hub", scene, data, shot;
  engine::Vec2 size{540, 960};
  double after = 1;
  bool showsHelp = false, showsLog = false, isDeveloper = false;
};

Wishes Read(int count, char** words) {
  Wishes wishes;
  for (int i = 1; i < count; ++i) {
    std::string word = words[i];
    auto next = [&]() -> std::string {
      if (i + 1 < count) return words[++i];
      throw WrongCall(word + " needs a value");
    };
    if (word == "--help") wishes.showsHelp = true;
    else if (word == "--all") wishes.scene = "EverythingOpen";
    else if (word == "--data") wishes.data = next();
    else if (word == "--scene") wishes.scene = next();
    else if (word == "--log") wishes.showsLog = true;
    else if (word == "--developer") wishes.isDeveloper = true;
    else if (word == "--shot") wishes.shot = next();
    else if (word == "--after") wishes.after = std::atof(next().c_str());
    else if (word == "--size") {
      std::string size = next();
      if (std::sscanf(size.c_str(), "%fx%f", &wishes.size.x, &wishes.size.y) != 2)
        throw WrongCall("--size wants 540x960");
    } else if (word.starts_with("--")) throw WrongCall("unknown: " + word);
    else wishes.package = word;
  }
  return wishes;
}

std::string PackagesFolder() {
  return (fs::canonical("/proc/self/exe").parent_path().parent_path() / "packages").string();
}

// Whoever mistypes a name sees which there are.
void ExpectPackage(const std::string& name) {
  if (fs::exists(PackagesFolder() + "/" + name + ".pack")) return;
  throw std::runtime_error("There is no game called " + name + ". There are: " KIVORA_GAMES);
}

// The log of this start, in the player's folder; the terminal gets what went wrong, or all of it.
engine::LogSink Logbook(const std::string& data, bool showsAll) {
  constexpr std::streamoff kMostBytes = 8 << 20;  // an error in every frame must not fill the disk
  auto file = std::make_shared<std::ofstream>(data + "/log.txt");
  return [file, showsAll](const engine::LogLine& line) {
    file->clear();  // after a full disk there may be room again
    if (file->tellp() > kMostBytes) return;
    *file << line.text << std::endl;  // at once: the last lines before a crash matter most
    if (showsAll || line.level != engine::LogLevel::kInfo) std::fprintf(stderr, "%s\n", line.text.c_str());
  };
}

void Run(Wishes wishes) {
  ExpectPackage(wishes.package);
  std::optional<engine::TemporaryFolder> newPlayer;
  if (wishes.data.empty())
    wishes.data = wishes.shot.empty() ? engine::UserDataFolder("kivora") : newPlayer.emplace().Path();
  OnlyOne onlyOne(wishes.data);
  engine::SetLogSink(Logbook(wishes.data, wishes.showsLog));

  engine::AppOptions options;
  options.dataFolder = wishes.data;
  options.packagesFolder = PackagesFolder();
  options.screenSize = wishes.size;
  options.hasWindow = wishes.shot.empty();
  engine::App app(std::move(options));
  engine::App::Scope scope(app);
  framework::hub->isDeveloper = wishes.isDeveloper;
  engine::Ref<engine::Package> package = app.OpenPackage(wishes.package);
  app.scenes->SetHome(package);
  if (!app.scenes->Load(wishes.scene.empty() ? package->SceneNames().at(0) : wishes.scene)) {
    throw std::runtime_error(wishes.package + " does not open");
  }
  if (wishes.shot.empty()) {
    SecondStarts comeForward([&app] { app.Post([&app] { app.screen->ComeForward(); }); });
    return app.Run();
  }
  for (int i = 0; i < int(wishes.after * 60) + 3; ++i) app.RunFrame();
  engine::WriteFile(wishes.shot, app.screen->Capture().ToPng());
  app.Quit();
}

}  // namespace

int main(int count, char** words) {
  Wishes wishes;
  try {
    wishes = Read(count, words);
    if (wishes.showsHelp) std::fputs(kHelp, stdout);
    else Run(wishes);
    return 0;
  } catch (const OnlyOne::Taken& taken) {
    if (wishes.shot.empty()) return std::puts(taken.what()), 0;
    std::fprintf(stderr, "%s So there is no picture: give --data another folder.\n", taken.what());
  } catch (const WrongCall& e) {
    std::fprintf(stderr, "%s\n%s", e.what(), kHelp);
  } catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
  }
  return 1;
}
