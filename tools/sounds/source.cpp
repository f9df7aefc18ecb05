#include "tools/sounds/source.h"

#include <algorithm>
#include <sstream>

namespace tools {

namespace {

[[noreturn]] void Complain(const std::string& file, const YAML::Mark& mark, const std::string& mistake) {
  std::string line = mark.is_null() ? "" : ":" + std::to_string(mark.line + 1);
  throw std::runtime_error(file + line + ": " + mistake);
}

std::string Short(float number) {
  std::ostringstream text;
  text << number;
  return text.str();
}

}  // namespace

Source ReadSource(const std::filesystem::path& file) {
  try {
    return {file.string(), YAML::LoadFile(file.string())};
  } catch (const YAML::BadFile&) {
    throw std::runtime_error(file.string() + ": cannot be read");
  } catch (const YAML::Exception& mistake) {
    Complain(file.string(), mistake.mark, mistake.msg);
  }
}

std::vector<Source> Source::Entries() const {
  if (node_.IsMap()) return {*this};
  if (!node_.IsSequence() || node_.size() == 0) Fail("expected `key: value` lines or a list of them");
  std::vector<Source> entries;
  for (const YAML::Node& node : node_) entries.emplace_back(file_, node);
  return entries;
}

void Source::ExpectKeys(const std::vector<std::string>& known) const {
  if (!node_.IsMap()) Fail("expected `key: value` lines with " + Listed(known));
  for (const auto& line : node_) {
    const YAML::Node& key = line.first;
    std::string name = key.IsScalar() ? key.Scalar() : "";
    if (std::find(known.begin(), known.end(), name) == known.end())
      Complain(file_, key.Mark(), "unknown key '" + name + "'; expected one of " + Listed(known));
  }
}

Source Source::operator[](const std::string& key) const {
  if (!Has(key)) Fail("'" + key + "' is missing");
  return {file_, node_[key]};
}

float Source::Number(const std::string& key, float fallback, float least, float most) const {
  if (!Has(key)) return fallback;
  YAML::Node node = node_[key];
  float number;
  if (!YAML::convert<float>::decode(node, number) || !(number >= least && number <= most))
    Complain(file_, node.Mark(),
             "'" + key + "' must be a number from " + Short(least) + " to " + Short(most) +
                 (node.IsScalar() ? ", not '" + node.Scalar() + "'" : ""));
  return number;
}

std::string Source::Text() const {
  if (!node_.IsScalar()) Fail("expected a text");
  return node_.Scalar();
}

void Source::Fail(const std::string& mistake) const { Complain(file_, node_.Mark(), mistake); }

std::string Listed(const std::vector<std::string>& words) {
  std::string list;
  for (const std::string& word : words) list += (list.empty() ? "" : ", ") + word;
  return list;
}

}  // namespace tools
