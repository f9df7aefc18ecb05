#include "tools/packer/cache.h"

#include <openssl/sha.h>

#include <atomic>
#include <exception>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/store/files.h"

namespace packer {

std::string Fingerprint(std::string_view bytes) {
  uint8_t hash[SHA256_DIGEST_LENGTH];
  SHA256(reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size(), hash);
  std::string text;
  for (int i = 0; i < 16; ++i) {
    text += "0123456789abcdef"[hash[i] >> 4];
    text += "0123456789abcdef"[hash[i] & 15];
  }
  return text;
}

std::string Cache::Get(std::string_view key, const std::function<std::string()>& make) const {
  // MAKER_VERSION stands for the code that makes them: new code, new results.
  const std::filesystem::path file = folder_ / Fingerprint(std::string(MAKER_VERSION).append(key));
  if (std::filesystem::exists(file)) return engine::ReadFile(file.string());
  std::string made = make();
  engine::WriteFile(file.string(), made);
  return made;
}

void InParallel(size_t count, const std::function<void(size_t)>& work) {
  std::atomic<size_t> next = 0;
  std::exception_ptr failure;
  std::mutex mutex;
  auto run = [&] {
    for (size_t i; (i = next++) < count;) {
      try {
        work(i);
      } catch (...) {
        std::lock_guard lock(mutex);
        if (!failure) failure = std::current_exception();
      }
    }
  };
  std::vector<std::thread> threads;
  for (size_t i = 1; i < std::min<size_t>(count, std::thread::hardware_concurrency()); ++i) {
    threads.emplace_back(run);
  }
  run();
  for (std::thread& thread : threads) thread.join();
  if (failure) std::rethrow_exception(failure);
}

}  // namespace packer
