// Reads a written sound so that every complaint says file, line and what was expected.
#pragma once

#include <yaml-cpp/yaml.h>

#include <filesystem>
#include <stdexcept>
#include <string>
#include <vector>

namespace tools {

// A value as it stands in the file.
class Source {
 public:
  Source(std::string file, YAML::Node node) : file_(std::move(file)), node_(std::move(node)) {}

  // One mapping, or a list of them.
  std::vector<Source> Entries() const;
  void ExpectKeys(const std::vector<std::string>& known) const;

  bool Has(const std::string& key) const { return bool(node_[key]); }
  Source operator[](const std::string& key) const;  // must be there
  float Number(const std::string& key, float fallback, float least, float most) const;

  // What `read` makes of the text; a std::invalid_argument that it throws becomes a complaint about this
  // place.
  template <class Read>
  auto As(Read read) const {
    try {
      return read(Text());
    } catch (const std::invalid_argument& mistake) {
      Fail(mistake.what());
    }
  }

  [[noreturn]] void Fail(const std::string& mistake) const;

 private:
  std::string Text() const;
  std::string file_;
  YAML::Node node_;
};

Source ReadSource(const std::filesystem::path& file);

std::string Listed(const std::vector<std::string>& words);  // "a, b, c"

}  // namespace tools
