// Turns written sounds into files that the stage plays: effects (`*.sound.yaml`) and music (`*.score.yaml`).
// README.md says how they are written.
#pragma once

#include <filesystem>
#include <string>

namespace tools {

struct SoundFile {
  std::string ending;  // "wav" or "ogg"
  std::string bytes;
  float seconds = 0;
};

// The same source always gives the same bytes. A mistake in it is a std::runtime_error that names the file,
// the line and what was expected.
SoundFile RenderSound(const std::filesystem::path& source);

}  // namespace tools
