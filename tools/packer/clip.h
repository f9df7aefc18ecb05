// Sounds: written ones are made, recorded ones taken as they are.
#pragma once

#include <filesystem>
#include <string>

#include "tools/packer/cache.h"

namespace packer {

struct PackedClip {
  std::string ending;  // "wav" or "ogg"
  std::string bytes;
  float seconds = 0;
};
// Throws std::runtime_error.
PackedClip MakeClip(const std::filesystem::path& source, const Cache& cache);

}  // namespace packer
