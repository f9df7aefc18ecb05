// pack --content DIR --common DIR --out FILE.pack [--cache DIR] [--download DIR] [--kit NAME=DIR]...
//      [--library FILE]...
//
// The libraries are those of the room: loading them makes its classes known.
#include <dlfcn.h>

#include <chrono>
#include <iostream>

#include "engine/store/files.h"
#include "tools/packer/content.h"
#include "tools/packer/pack.h"

namespace fs = std::filesystem;

// In checked builds: what the drawing libraries keep until the end is no leak.
extern "C" const char* __asan_default_options() { return "detect_leaks=0"; }

namespace {

// For the build: everything that the package was made from, folders included, so that new files count.
void WriteDependencies(const packer::PackOptions& options) {
  std::string text = fs::absolute(options.out).string() + ":";
  for (const fs::path& folder : packer::FoldersOf(options)) {
    for (const fs::path& file : packer::FilesBelow(folder, true)) {
      text += " \\\n  ";
      for (char c : fs::absolute(file).lexically_normal().string()) {
        if (c == ' ' || c == '#') text += '\\';
        if (c == '$') text += '$';
        text += c;
      }
    }
  }
  engine::WriteFile(options.out.string() + ".d", text + "\n");
}

int Run(int count, char** arguments) {
  packer::PackOptions options;
  std::map<std::string, fs::path*> paths{{"--content", &options.content},
                                         {"--common", &options.common},
                                         {"--out", &options.out},
                                         {"--cache", &options.cache},
                                         {"--download", &options.download}};
  for (int i = 1; i + 1 < count; i += 2) {
    const std::string name = arguments[i], value = arguments[i + 1];
    if (name == "--library") {
      if (!dlopen(value.c_str(), RTLD_NOW | RTLD_GLOBAL)) throw std::runtime_error(dlerror());
    } else if (size_t equals = value.find('='); name == "--kit" && equals != value.npos) {
      options.kits[value.substr(0, equals)] = value.substr(equals + 1);
    } else if (paths.contains(name)) {
      *paths[name] = value;
    } else {
      throw std::runtime_error("unknown option " + name);
    }
  }
  if (options.content.empty() || options.common.empty() || options.out.empty()) {
    throw std::runtime_error("expected --content DIR --common DIR --out FILE.pack");
  }
  if (options.cache.empty()) options.cache = options.out.parent_path() / "cache";

  const fs::path stampFile = options.out.string() + ".stamp";
  const std::string stamp = packer::StampOf(options);
  if (fs::exists(options.out) && fs::exists(stampFile) && engine::ReadFile(stampFile.string()) == stamp) {
    fs::last_write_time(options.out, fs::file_time_type::clock::now());
    WriteDependencies(options);
    return 0;
  }
  const std::vector<std::string> mistakes = packer::Pack(options);
  for (const std::string& mistake : mistakes) std::cerr << mistake << "\n";
  if (!mistakes.empty()) return 1;
  engine::WriteFile(stampFile.string(), stamp);
  WriteDependencies(options);
  return 0;
}

}  // namespace

int main(int count, char** arguments) {
  try {
    return Run(count, arguments);
  } catch (const std::exception& error) {
    std::cerr << "pack: " << error.what() << "\n";
    return 1;
  }
}
