#include "engine/device/desktop.h"

#include <SDL.h>
#include <fcntl.h>
#include <pwd.h>
#include <spawn.h>
#include <sys/random.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <sstream>

#include "engine/core/log.h"
#include "engine/core/strings.h"
#include "engine/device/wall_clock.h"
#include "engine/scene/data.h"
#include "engine/store/files.h"

namespace engine {

namespace {

std::string Environment(const char* name) {
  const char* value = std::getenv(name);
  return value ? value : "";
}

// A program that a timer starts, or another user, may lack the variable.
std::string Home() {
  const std::string home = Environment("HOME");
  const passwd* user = home.empty() ? ::getpwuid(::getuid()) : nullptr;
  return user ? user->pw_dir : home;
}

// The user's own folder for pictures, whatever it is called in their language.
std::string PicturesFolder() {
  std::string home = Home(), config = Environment("XDG_CONFIG_HOME");
  std::string settings = (config.starts_with('/') ? config : home + "/.config") + "/user-dirs.dirs";
  constexpr std::string_view kKey = "XDG_PICTURES_DIR=\"", kHome = "$HOME";
  std::istringstream lines(std::filesystem::exists(settings) ? ReadFile(settings) : "");
  for (std::string line; std::getline(lines, line);) {
    if (!line.starts_with(kKey)) continue;
    std::string folder = line.substr(kKey.size(), line.rfind('"') - kKey.size());
    return folder.starts_with(kHome) ? home + folder.substr(kHome.size()) : folder;
  }
  return home + "/Pictures";
}

}  // namespace

// --- Every device ---

bool Device::OpenLink(const std::string& address) {
  std::string lower = LowerCase(address);
  bool isKnown = lower.starts_with("https://") || lower.starts_with("mailto:");
  bool isPlain =
      std::none_of(address.begin(), address.end(), [](unsigned char c) { return c <= ' ' || c == 127; });
  if (isKnown && isPlain) return Open(address);
  LogWarning("a link was not opened, since it is neither https nor mailto: ", address);
  return false;
}

void Device::Schedule(const Notice& notice) {
  std::erase_if(notices_, [&](const Notice& other) { return other.id == notice.id; });
  notices_.push_back(notice);
  KeepNotices();
}
void Device::CancelNotice(int id) {
  if (std::erase_if(notices_, [&](const Notice& notice) { return notice.id == id; })) KeepNotices();
}

void Device::Update(double utc) {
  auto isDue = [&](const Notice& notice) { return notice.at <= utc; };
  if (std::none_of(notices_.begin(), notices_.end(), isDue)) return;
  for (Notice notice : std::exchange(notices_, {})) {
    if (!isDue(notice)) {
      notices_.push_back(notice);
      continue;
    }
    Show(notice);
    if (notice.every <= 0) continue;
    // Those that fell due while the program was closed come once, not one by one.
    double first = notice.at > 0 ? notice.at : utc;
    notice.at = first + notice.every * (std::floor((utc - first) / notice.every) + 1);
    notices_.push_back(notice);
  }
  KeepNotices();
}

// --- The desktop ---

Desktop::Desktop(std::string dataFolder, std::string icon)
    : dataFolder_(std::move(dataFolder)), icon_(std::move(icon)) {
  std::string path = dataFolder_ + "/notices.json";
  if (!std::filesystem::exists(path)) return;
  Guarded("the kept notices", [&] {
    for (const auto& kept : nlohmann::json::parse(ReadFile(path)))
      notices_.push_back({kept.at("id"), kept.at("title"), kept.at("text"), kept.at("at"), kept.at("every")});
  });
}
Desktop::~Desktop() = default;

void Desktop::KeepNotices() {
  nlohmann::json all = nlohmann::json::array();
  for (const Notice& notice : notices_) {
    all.push_back({{"id", notice.id},
                   {"title", notice.title},
                   {"text", notice.text},
                   {"at", notice.at},
                   {"every", notice.every}});
  }
  GuardedEachTime("the notices are not saved", isFailing_,
                  [&] { WriteFile(dataFolder_ + "/notices.json", all.dump(2), false); });
}

std::string Desktop::Id() {
  if (!id_.empty()) return id_;
  std::string path = dataFolder_ + "/device-id";
  if (std::filesystem::exists(path)) id_ = ReadFile(path);
  if (!id_.empty()) return id_;
  unsigned char bytes[16];
  if (getrandom(bytes, sizeof bytes, 0) != sizeof bytes) throw std::runtime_error("no random numbers");
  std::string made;
  for (unsigned char byte : bytes) made += {"0123456789abcdef"[byte >> 4], "0123456789abcdef"[byte & 15]};
  WriteFile(path, made);  // an id that can't be kept is none
  return id_ = made;
}

std::string Desktop::Language() const {
  std::string locale;  // such as "de_AT.UTF-8", or a list "de_AT:de:en"
  for (const char* name : {"LANGUAGE", "LC_ALL", "LC_MESSAGES", "LANG"}) {
    if (locale.empty()) locale = Environment(name);
  }
  locale = LowerCase(locale.substr(0, locale.find_first_of(".:@")));
  std::string language = locale.substr(0, locale.find('_'));
  if (language == "zh") {
    bool isTraditional = locale == "zh_tw" || locale == "zh_hk" || locale == "zh_mo";
    return isTraditional ? "zh-hant" : "zh-hans";
  }
  return language.size() == 2 || language.size() == 3 ? language : "en";  // "C", "POSIX"
}

bool Desktop::Open(const std::string& address) { return Start({"xdg-open", address}); }

void Desktop::Show(const Notice& notice) {
  // Whoever plays needs no reminder, nor who has just come: the window may still wait for its focus.
  constexpr uint32_t kComing = 5000;  // milliseconds since the start
  if (SDL_WasInit(SDL_INIT_VIDEO) && (SDL_GetKeyboardFocus() || SDL_GetTicks() < kComing)) return;
  std::vector<std::string> command{"notify-send", "--app-name=Kivora"};
  if (!icon_.empty()) command.push_back("--icon=" + icon_);
  command.insert(command.end(), {"--", notice.title, notice.text});
  Start(command);
}

void Desktop::SharePicture(const std::string& png, const std::string& text) {
  if (!text.empty()) SDL_SetClipboardText(text.c_str());  // to be pasted beside the picture
  std::string when = DateText(SystemClock().LocalNow());  // its slashes and colons are no file names
  std::string name = when.substr(6, 4) + "-" + when.substr(0, 2) + "-" + when.substr(3, 2) + " " +
                     when.substr(11, 2) + "." + when.substr(14, 2) + "." + when.substr(17, 2);
  std::string path = PicturesFolder() + "/Kivora " + name + ".png";
  WriteFile(path, png);
  Start({"xdg-open", path});
}

void Desktop::Update(double utc) {
  Device::Update(utc);
  std::erase_if(children_, [](int child) { return waitpid(child, nullptr, WNOHANG) != 0; });
}

// Starts a program without a shell, so that no character of an argument has a meaning. It outlives this one
// and shares no files with it.
bool Desktop::Start(const std::vector<std::string>& command) {
  std::vector<char*> arguments;
  for (const std::string& argument : command) arguments.push_back(const_cast<char*>(argument.c_str()));
  arguments.push_back(nullptr);

  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  for (int stream : {STDIN_FILENO, STDOUT_FILENO, STDERR_FILENO})
    posix_spawn_file_actions_addopen(&files, stream, "/dev/null", O_RDWR, 0);
  posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1);
  posix_spawnattr_t attributes;
  posix_spawnattr_init(&attributes);
  posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);

  pid_t child = 0;
  int error = posix_spawnp(&child, arguments[0], &files, &attributes, arguments.data(), environ);
  posix_spawnattr_destroy(&attributes);
  posix_spawn_file_actions_destroy(&files);
  if (error == 0) children_.push_back(child);
  return error == 0;
}

bool FakeDevice::Open(const std::string& address) {
  if (canOpenLinks) openedLinks.push_back(address);
  return canOpenLinks;
}

std::string UserDataFolder(std::string_view program) {
  std::string base = Environment("XDG_DATA_HOME");
  if (!base.starts_with('/')) base = Home() + "/.local/share";
  return Join(base, "/", program);
}

}  // namespace engine
