// Results that took time to make, kept in the build folder by what they were made from.
#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>

namespace packer {

// A name for a content: equal for equal bytes only.
std::string Fingerprint(std::string_view bytes);

class Cache {
 public:
  explicit Cache(std::filesystem::path folder) : folder_(std::move(folder)) {}
  // What `make` gave the last time for the same key, or what it gives now. From any thread.
  std::string Get(std::string_view key, const std::function<std::string()>& make) const;

 private:
  std::filesystem::path folder_;
};

// Calls work(0) ... work(count - 1) on all cores. The first exception is thrown again at the end.
void InParallel(size_t count, const std::function<void(size_t)>& work);

}  // namespace packer
