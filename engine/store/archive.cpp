#include "engine/store/archive.h"

#include <zip.h>

#include <filesystem>
#include <fstream>

#include "engine/core/log.h"
#include "engine/store/files.h"

namespace engine {

namespace {

constexpr size_t kChunk = 64 * 1024;

std::string TextOf(int code) {
  zip_error_t error;
  zip_error_init_with_code(&error, code);
  std::string text = zip_error_strerror(&error);
  zip_error_fini(&error);
  return text;
}

struct Closer {
  void operator()(zip_t* archive) const { zip_discard(archive); }
  void operator()(zip_file_t* entry) const { zip_fclose(entry); }
};
using ZipPointer = std::unique_ptr<zip_t, Closer>;

// Hands an entry's content over piece by piece. Its end is read too: only there its checksum is compared.
template <class Take>
void ReadEntry(zip_t* archive, const std::string& archiveName, uint64_t index, Take&& take) {
  auto fail = [&](const char* reason) {
    const char* name = zip_get_name(archive, index, 0);
    throw FileError(Join("can't read ", name ? name : "an entry", " of ", archiveName, ": ", reason));
  };
  std::unique_ptr<zip_file_t, Closer> entry(zip_fopen_index(archive, index, 0));
  if (!entry) fail(zip_strerror(archive));
  char chunk[kChunk];
  while (int64_t count = zip_fread(entry.get(), chunk, sizeof chunk)) {
    if (count < 0) fail(zip_file_strerror(entry.get()));
    take(std::string_view(chunk, size_t(count)));
  }
}

}  // namespace

struct Archive::Native {
  ZipPointer zip;
};

Archive::Archive(const std::string& path) : path_(path), native_(std::make_unique<Native>()) {
  int error = 0;
  native_->zip.reset(zip_open(path.c_str(), ZIP_RDONLY, &error));
  if (!native_->zip) throw FileError(Join("can't open ", path, ": ", TextOf(error)));
  int64_t count = zip_get_num_entries(native_->zip.get(), 0);
  for (int64_t i = 0; i < count; ++i) {
    const char* name = zip_get_name(native_->zip.get(), uint64_t(i), 0);
    names_.push_back(name ? name : "");
  }
}
Archive::~Archive() = default;

bool Archive::Has(const std::string& name) const {
  return zip_name_locate(native_->zip.get(), name.c_str(), 0) >= 0;
}

std::string Archive::Read(const std::string& name) const {
  int64_t index = zip_name_locate(native_->zip.get(), name.c_str(), 0);
  if (index < 0) throw FileError(Join("there is no ", name, " in ", path_));
  std::string bytes;
  ReadEntry(native_->zip.get(), path_, uint64_t(index), [&](std::string_view chunk) { bytes += chunk; });
  return bytes;
}

void WriteArchive(const std::string& path, const std::vector<ArchiveEntry>& entries) {
  std::error_code ignored;  // opening the file tells it better
  std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
  int error = 0;
  ZipPointer zip(zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &error));
  if (!zip) throw FileError(Join("can't write ", path, ": ", TextOf(error)));
  auto check = [&](bool isGood, const std::string& entry) {
    if (!isGood) throw FileError(Join("can't write ", entry, " to ", path, ": ", zip_strerror(zip.get())));
  };
  constexpr uint16_t kNoTime = 0, kFirstDay = 1 << 5 | 1;  // 1980-01-01
  for (const ArchiveEntry& entry : entries) {
    zip_source_t* source = zip_source_buffer(zip.get(), entry.bytes.data(), entry.bytes.size(), 0);
    check(source, entry.name);
    int64_t index = zip_file_add(zip.get(), entry.name.c_str(), source, ZIP_FL_ENC_UTF_8);
    if (index < 0) zip_source_free(source);
    check(index >= 0, entry.name);
    check(zip_file_set_dostime(zip.get(), uint64_t(index), kNoTime, kFirstDay, 0) == 0, entry.name);
    check(zip_set_file_compression(zip.get(), uint64_t(index), entry.compress ? ZIP_CM_DEFLATE : ZIP_CM_STORE,
                                   0) == 0,
          entry.name);
  }
  check(zip_close(zip.get()) == 0, "the archive");
  zip.release();
}

void Unzip(std::string_view bytes, const std::string& folder, const UnzipLimits& limits) {
  const std::string archive = "the archive";
  zip_error_t error;
  zip_error_init(&error);
  zip_source_t* source = zip_source_buffer_create(bytes.data(), bytes.size(), 0, &error);
  ZipPointer zip(source ? zip_open_from_source(source, ZIP_RDONLY, &error) : nullptr);
  if (!zip) {
    if (source) zip_source_free(source);
    std::string reason = zip_error_strerror(&error);
    zip_error_fini(&error);
    throw FileError(Join("can't unpack into ", folder, ": ", reason));
  }

  struct File {
    uint64_t index;
    std::filesystem::path path;
  };
  std::vector<File> files;
  uint64_t declared = 0;
  for (int64_t i = 0; i < zip_get_num_entries(zip.get(), 0); ++i) {
    zip_stat_t info;
    if (zip_stat_index(zip.get(), uint64_t(i), 0, &info) != 0)
      throw FileError(Join("can't unpack into ", folder, ": ", zip_strerror(zip.get())));
    std::string name = info.name;
    if (name.ends_with('/')) continue;
    std::filesystem::path path = std::filesystem::path(name).lexically_normal();
    if (name.empty() || path.is_absolute() || *path.begin() == ".." || !path.has_filename() || path == ".")
      throw FileError(Join("refused to unpack \"", name, "\": it would lie outside of ", folder));
    declared += info.size;
    files.push_back({uint64_t(i), folder / path});
    if (info.size > limits.bytes || declared > limits.bytes || files.size() > limits.files)
      throw FileError(Join("refused to unpack \"", name, "\": the archive is larger than ", limits.bytes,
                           " bytes or ", limits.files, " files"));
  }

  uint64_t written = 0;
  for (const File& file : files) {
    std::error_code ignored;  // opening the file tells it better
    std::filesystem::create_directories(file.path.parent_path(), ignored);
    std::ofstream out(file.path, std::ios::binary | std::ios::trunc);
    ReadEntry(zip.get(), archive, file.index, [&](std::string_view chunk) {
      written += chunk.size();
      if (written > limits.bytes)
        throw FileError(
            Join("stopped unpacking at ", file.path.string(), ": more than ", limits.bytes, " bytes"));
      out.write(chunk.data(), std::streamsize(chunk.size()));
    });
    out.close();
    if (!out) throw DiskError(Join("can't write ", file.path.string()));
  }
}

}  // namespace engine
