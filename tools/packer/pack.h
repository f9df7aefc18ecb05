// Packs a content folder into the one file that the stage reads.
#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

namespace packer {

struct PackOptions {
  std::filesystem::path content;
  std::filesystem::path common;  // what all rooms share; the same folder when it is packed itself
  std::map<std::string, std::filesystem::path> kits = {};  // by name: what they offer is packed along
  std::filesystem::path out;                               // the package
  std::filesystem::path cache;                             // drawn pictures and made sounds
  std::filesystem::path download;  // if given: a folder for <name>.zip, as players fetch it
};

// Every mistake with its file and line; nothing is written unless there is none.
std::vector<std::string> Pack(const PackOptions& options);

// Where its sources stand.
std::vector<std::filesystem::path> FoldersOf(const PackOptions& options);

// What the package is made from: changes with every file (name, size, time) and with the registered classes.
std::string StampOf(const PackOptions& options);

}  // namespace packer
