#include "engine/store/files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <filesystem>
#include <utility>

namespace engine {

namespace {

constexpr std::string_view kDraft = ".draft-";  // and a number

[[noreturn]] void Fail(const char* action, const std::string& path, int error) {
  throw FileError(std::string(action) + " " + path + ": " + std::strerror(error));
}

// An open file, closed at the end of the scope.
class OpenFile {
 public:
  OpenFile(const std::string& path, int flags) : number_(::open(path.c_str(), flags | O_CLOEXEC, 0666)) {}
  ~OpenFile() {
    if (IsOpen()) ::close(number_);
  }
  bool IsOpen() const { return number_ >= 0; }
  int Number() const { return number_; }
  // Returns 0, or the error: a network folder may say only now that it has no room.
  int Close() { return ::close(std::exchange(number_, -1)) == 0 ? 0 : errno; }

 private:
  int number_;
};

// Returns 0, or the error.
int WriteAll(int file, std::string_view bytes) {
  while (!bytes.empty()) {
    ssize_t count = ::write(file, bytes.data(), bytes.size());
    if (count < 0 && errno == EINTR) continue;
    if (count < 0) return errno;
    bytes.remove_prefix(size_t(count));
  }
  return 0;
}

bool Holds(const std::string& path, std::string_view bytes) {
  try {
    return ReadFile(path) == bytes;
  } catch (const FileError&) {  // there is none yet
    return false;
  }
}

}  // namespace

std::string ReadFile(const std::string& path) {
  OpenFile file(path, O_RDONLY);
  if (!file.IsOpen()) Fail("can't open", path, errno);
  struct stat info {};
  std::string bytes;
  if (::fstat(file.Number(), &info) == 0) bytes.resize(size_t(info.st_size));
  size_t length = 0;
  while (true) {
    if (length == bytes.size()) bytes.resize(length + 4096);
    ssize_t count = ::read(file.Number(), bytes.data() + length, bytes.size() - length);
    if (count < 0 && errno == EINTR) continue;
    if (count < 0) Fail("can't read", path, errno);
    if (count == 0) break;
    length += size_t(count);
  }
  bytes.resize(length);
  return bytes;
}

void WriteFile(const std::string& path, std::string_view bytes, bool waitsForDisk) {
  if (!waitsForDisk && Holds(path, bytes)) return;
  std::error_code ignored;  // opening the file tells it better
  std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);

  // A name of this thread: neither another one nor a second window may write into the same draft.
  std::string draft = path + std::string(kDraft) + std::to_string(::gettid()) + "~";
  int error = 0;
  {
    OpenFile file(draft, O_WRONLY | O_CREAT | O_TRUNC);
    if (!file.IsOpen()) Fail("can't write", path, errno);
    error = WriteAll(file.Number(), bytes);
    if (error == 0 && waitsForDisk && ::fdatasync(file.Number()) != 0) error = errno;
    if (error == 0) error = file.Close();
  }
  if (error == 0 && ::rename(draft.c_str(), path.c_str()) != 0) error = errno;
  if (error == 0) return;
  ::unlink(draft.c_str());
  Fail("can't write", path, error);
}

void SetAside(const std::string& path) {
  std::error_code ignored;
  std::filesystem::rename(path, path + ".damaged", ignored);
}

bool IsDraft(std::string_view path) {
  if (!path.ends_with('~')) return false;
  path.remove_suffix(1);
  const size_t number = path.find_last_not_of("0123456789") + 1;
  return number < path.size() && path.substr(0, number).ends_with(kDraft);
}

TemporaryFolder::TemporaryFolder()
    : path_((std::filesystem::temp_directory_path() / "kivora-XXXXXX").string()) {
  if (!::mkdtemp(path_.data())) Fail("can't make", path_, errno);
}
TemporaryFolder::~TemporaryFolder() {
  std::error_code ignored;
  std::filesystem::remove_all(path_, ignored);
}

}  // namespace engine
