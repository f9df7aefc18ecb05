// Whole files. Every failure is a FileError that names the path. Everything else about files and folders is
// in std::filesystem.
#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

namespace engine {

struct FileError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

std::string ReadFile(const std::string& path);

// Puts the bytes in place as a whole: whoever reads the file, even after a crash, finds the old content or
// the new one, never a part. Makes the folders above it. Whoever doesn't wait for the disk writes only
// what has changed. A power cut in the next seconds may then bring back the old content, and some file
// systems leave an empty file; the end of the program never does either.
void WriteFile(const std::string& path, std::string_view bytes, bool waitsForDisk = true);

// Makes room for a new beginning: what can't be read is kept as "<path>.damaged".
void SetAside(const std::string& path);

// Whether it is what WriteFile had begun to write when the program was killed: "preferences.draft-1234~".
bool IsDraft(std::string_view path);

// A new, empty folder that is deleted with everything in it when this goes.
class TemporaryFolder {
 public:
  TemporaryFolder();
  ~TemporaryFolder();
  TemporaryFolder(const TemporaryFolder&) = delete;
  TemporaryFolder& operator=(const TemporaryFolder&) = delete;
  const std::string& Path() const { return path_; }

 private:
  std::string path_;
};

}  // namespace engine
