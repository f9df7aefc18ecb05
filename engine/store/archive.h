// Many files in one: a zip archive.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/store/files.h"

namespace engine {

// An archive that is only read. Failures are FileErrors that name the archive and the entry.
class Archive {
 public:
  explicit Archive(const std::string& path);
  ~Archive();

  const std::vector<std::string>& Names() const { return names_; }  // in the order of the archive
  bool Has(const std::string& name) const;
  std::string Read(const std::string& name) const;

 private:
  struct Native;
  std::string path_;
  std::unique_ptr<Native> native_;
  std::vector<std::string> names_;
};

struct ArchiveEntry {
  std::string name, bytes;
  bool compress = true;  // pictures and sounds are compressed already: they are read faster as they are
};
// Writes a new archive, for the tools. The same entries give the same bytes.
void WriteArchive(const std::string& path, const std::vector<ArchiveEntry>& entries);

struct UnzipLimits {
  uint64_t bytes = uint64_t(1) << 30;  // of all files together, unpacked
  size_t files = 20000;
};

// The archive is good, but the disk doesn't take it.
struct DiskError : FileError {
  using FileError::FileError;
};

// Writes the files of a zip archive below a folder, over what is there. An archive with a file that would
// land outside of the folder, or beyond the limits, is refused before anything is written. Throws FileError
// or DiskError.
void Unzip(std::string_view bytes, const std::string& folder, const UnzipLimits& limits = {});

}  // namespace engine
