// Kivora. Without a name it opens the hub; with one, that game alone.
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/app.h"
#include "engine/core/log.h"
#include "engine/device/desktop.h"
#include "engine/draw/picture.h"
#include "engine/draw/screen.h"

namespace {

constexpr const char* kHelp =
    "kivora [NAME | --all] [--data DIR] [--size WIDTHxHEIGHT] [--scene NAME] [--shot FILE.png [--after "
    "SECONDS]]\n"
    "  NAME     opens this game directly, without the hub\n"
    "  --all    opens the hub with every game unlocked, for development\n"
    "  --data   where saves and preferences are kept\n"
    "  --shot   without a window: writes what is seen after so many seconds, and ends\n";

struct Wishes {
  std::string package = "hub", scene, data = engine::UserDataFolder("kivora"), shot;
  engine::Vec2 size{540, 960};
  double after = 1;
};

Wishes Read(int count, char** words) {
  Wishes wishes;
  for (int i = 1; i < count; ++i) {
    std::string word = words[i];
    auto next = [&]() -> std::string {
      if (i + 1 < count) return words[++i];
      throw std::runtime_error(word + " needs a value");
    };
    if (word == "--help") throw std::runtime_error("");
    else if (word == "--all") wishes.scene = "EverythingOpen";
    else if (word == "--data") wishes.data = next();
    else if (word == "--scene") wishes.scene = next();
    else if (word == "--shot") wishes.shot = next();
    else if (word == "--after") wishes.after = std::stod(next());
    else if (word == "--size") {
      std::string size = next();
      if (std::sscanf(size.c_str(), "%fx%f", &wishes.size.x, &wishes.size.y) != 2)
        throw std::runtime_error("--size wants 540x960");
    } else if (word.starts_with("--")) throw std::runtime_error("unknown: " + word);
    else wishes.package = word;
  }
  return wishes;
}

void Run(const Wishes& wishes) {
  engine::AppOptions options;
  options.dataFolder = wishes.data;
  options.packagesFolder =
      (std::filesystem::canonical("/proc/self/exe").parent_path().parent_path() / "packages").string();
  options.screenSize = wishes.size;
  options.hasWindow = wishes.shot.empty();
  engine::App app(std::move(options));
  engine::App::Scope scope(app);
  engine::Ref<engine::Package> package = app.OpenPackage(wishes.package);
  app.scenes->SetHome(package);
  if (!app.scenes->Load(wishes.scene.empty() ? package->SceneNames().at(0) : wishes.scene)) {
    throw std::runtime_error(wishes.package + " does not open");
  }
  if (wishes.shot.empty()) return app.Run();
  for (int i = 0; i < int(wishes.after * 60) + 3; ++i) app.RunFrame();
  std::ofstream(wishes.shot, std::ios::binary) << app.screen->Capture().ToPng();
  app.Quit();
}

}  // namespace

int main(int count, char** words) {
  try {
    Run(Read(count, words));
    return 0;
  } catch (const std::exception& e) {
    std::fprintf(stderr, "%s%s%s", e.what(), *e.what() ? "\n" : "", kHelp);
    return 1;
  }
}
