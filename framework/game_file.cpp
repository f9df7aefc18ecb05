#include "framework/game_file.h"

#include <filesystem>
#include <map>

#include "engine/app.h"
#include "engine/store/files.h"

namespace framework {

namespace {

struct Waiting {
  std::map<std::string, std::string> files;  // by path
  bool isFailing = false;

  // Nobody waits for the disk in the middle of play.
  bool Write(const std::string& path, const std::string& bytes, std::string_view failure) {
    return engine::GuardedEachTime(failure, isFailing, [&] { engine::WriteFile(path, bytes, false); });
  }
  ~Waiting() {
    for (const auto& [path, bytes] : files) Write(path, bytes, "a game is not saved");
  }
};
const engine::PerApp<Waiting> waiting;

}  // namespace

bool HasGameFile(const std::string& path) {
  return waiting->files.contains(path) || std::filesystem::exists(path);
}

std::string ReadGameFile(const std::string& path) {
  const auto held = waiting->files.find(path);
  return held == waiting->files.end() ? engine::ReadFile(path) : held->second;
}

bool WriteGameFile(const std::string& path, const std::string& bytes, std::string_view failure) {
  const bool isSaved = waiting->Write(path, bytes, failure);
  if (isSaved) waiting->files.erase(path);
  else waiting->files.insert_or_assign(path, bytes);
  return isSaved;
}

}  // namespace framework
