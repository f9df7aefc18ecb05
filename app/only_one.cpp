#include "app/only_one.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <csignal>
#include <cstring>
#include <filesystem>

#include "engine/core/log.h"
#include "engine/core/numbers.h"
#include "engine/store/files.h"

namespace {

// What a program that was killed had begun to write. Other files that end in "~" are the player's own.
void DeleteDrafts(const std::string& folder) {
  std::error_code ignored;
  for (std::filesystem::recursive_directory_iterator at(folder, ignored), end; at != end;
       at.increment(ignored))
    if (engine::IsDraft(at->path().native()) && at->is_regular_file(ignored))
      std::filesystem::remove(at->path(), ignored);
}

// A home may be shared with other machines and containers: there the same number is another program.
bool IsKivora(int number) {
  const std::string name = "/proc/" + std::to_string(number) + "/comm";
  return std::filesystem::exists(name) && engine::ReadFile(name) == engine::ReadFile("/proc/self/comm");
}

sigset_t Call() {
  sigset_t call;
  sigemptyset(&call);
  sigaddset(&call, SIGUSR1);
  return call;
}

}  // namespace

OnlyOne::OnlyOne(const std::string& folder) {
  std::filesystem::create_directories(folder);
  const std::string path = folder + "/running";
  file_ = ::open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
  if (file_ < 0) throw std::runtime_error("can't write into " + folder + ": " + std::strerror(errno));
  // Some network folders know no locks: there every start is the only one.
  if (::flock(file_, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
    // The lock is held, so the number in the file is that of a living program.
    const int other = engine::ParseInt(engine::ReadFile(path)).value_or(0);
    if (other > 1 && IsKivora(other)) ::kill(other, SIGUSR1);
    ::close(file_);
    throw Taken("Kivora is open already.");
  }
  const sigset_t call = Call();  // before any thread begins, so that all of them leave it to the listener
  ::pthread_sigmask(SIG_BLOCK, &call, nullptr);
  const std::string number = std::to_string(::getpid());
  // On a full disk the lock holds all the same; only a second start can't call this one forward.
  if (::ftruncate(file_, 0) != 0 || ::write(file_, number.data(), number.size()) < 0)
    engine::LogWarning("can't write ", path, ": ", std::strerror(errno));
  DeleteDrafts(folder);
}

OnlyOne::~OnlyOne() { ::close(file_); }

SecondStarts::SecondStarts(std::function<void()> callback)
    : listener_([callback = std::move(callback)](std::stop_token stop) {
        const sigset_t call = Call();
        int caught = 0;
        while (::sigwait(&call, &caught) == 0 && !stop.stop_requested()) callback();
      }) {}

SecondStarts::~SecondStarts() {
  listener_.request_stop();
  ::pthread_kill(listener_.native_handle(), SIGUSR1);
}
