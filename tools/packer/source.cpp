#include "tools/packer/source.h"

#include <yaml-cpp/yaml.h>

#include <algorithm>
#include <charconv>
#include <numeric>

namespace packer {

using engine::Join;

void Mistakes::Add(const Place& place, const std::string& text) {
  all_.insert({place.file, place.line, text});
}

std::vector<std::string> Mistakes::List() const {
  std::vector<std::string> list;
  for (const auto& [file, line, text] : all_) {
    list.push_back(line > 0 ? Join(file, ":", line, ": ", text) : Join(file, ": ", text));
  }
  return list;
}

const Value* Value::Find(std::string_view key) const {
  for (const Member& member : members) {
    if (member.key == key) return &member.value;
  }
  return nullptr;
}

std::string Value::Shown() const {
  switch (kind) {
    case Kind::kNone:
      return "nothing";
    case Kind::kScalar:
      return '"' + text + '"';
    default: {
      std::string shown = ToData().dump();
      return shown.size() > 60 ? shown.substr(0, 57) + "..." : shown;
    }
  }
}

namespace {

template <class T>
bool IsNumber(const std::string& text, T& number) {
  const char* begin = text.data() + (text.starts_with('+') ? 1 : 0);
  const char* end = text.data() + text.size();
  auto [stop, error] = std::from_chars(begin, end, number);
  return error == std::errc() && stop == end && begin != end && !std::isalpha(uint8_t(end[-1]));
}

Data ScalarToData(const std::string& text) {
  if (text == "true") return true;
  if (text == "false") return false;
  if (int64_t whole; IsNumber(text, whole)) return whole;
  if (double number; IsNumber(text, number)) return number;
  return text;
}

Value Convert(const YAML::Node& node, Place place, const Content* content, Mistakes& mistakes,
              int depth = 0) {
  constexpr int kDeepest = 200;
  Value value;
  if (depth > kDeepest) throw YAML::Exception(node.Mark(), "an anchor holds itself");
  if (node.Mark().line >= 0 && !node.IsNull()) place.line = node.Mark().line + 1;
  value.place = place;
  value.content = content;
  if (node.IsScalar()) {
    value.text = node.Scalar();
    value.isQuoted = node.Tag() == "!";
    value.kind = Value::Kind::kScalar;
  } else if (node.IsSequence()) {
    value.kind = Value::Kind::kList;
    for (const YAML::Node& item : node)
      value.items.push_back(Convert(item, place, content, mistakes, depth + 1));
  } else if (node.IsMap()) {
    value.kind = Value::Kind::kMap;
    for (const auto& entry : node) {
      Place at{place.file, entry.first.Mark().line + 1};
      if (!entry.first.IsScalar()) {
        mistakes.Add(at, "expected a name before the colon");
        continue;
      }
      const std::string& key = entry.first.Scalar();
      if (value.Find(key)) mistakes.Add(at, Join("\"", key, "\" stands here twice"));
      value.members.push_back({key, at, Convert(entry.second, at, content, mistakes, depth + 1)});
    }
  }
  return value;
}

size_t Distance(std::string_view a, std::string_view b) {
  std::vector<size_t> row(b.size() + 1);
  std::iota(row.begin(), row.end(), size_t(0));
  for (size_t i = 1; i <= a.size(); ++i) {
    size_t corner = std::exchange(row[0], i);
    for (size_t j = 1; j <= b.size(); ++j) {
      size_t replaced = corner + (a[i - 1] != b[j - 1]);
      corner = row[j];
      row[j] = std::min({replaced, row[j] + 1, row[j - 1] + 1});
    }
  }
  return row.back();
}

}  // namespace

Data Value::ToData() const {
  switch (kind) {
    case Kind::kNone:
      return nullptr;
    case Kind::kScalar:
      return isQuoted ? Data(text) : ScalarToData(text);
    case Kind::kList: {
      Data list = Data::array();
      for (const Value& item : items) list.push_back(item.ToData());
      return list;
    }
    case Kind::kMap:
      break;
  }
  Data map = Data::object();
  for (const Member& member : members) map[member.key] = member.value.ToData();
  return map;
}

Value ReadYaml(const std::filesystem::path& file, const Content* content, Mistakes& mistakes) {
  Place place{file.string(), 1};
  try {
    return Convert(YAML::LoadFile(file.string()), place, content, mistakes);
  } catch (const YAML::Exception& error) {
    mistakes.Add({place.file, error.mark.line + 1}, error.msg);
    return {};
  }
}

std::string Hint(std::string_view wrong, const std::vector<std::string>& candidates) {
  std::string lower = LowerCase(wrong);
  const std::string* best = nullptr;
  size_t least = std::max<size_t>(2, wrong.size() / 4) + 1;
  for (const std::string& candidate : candidates) {
    size_t distance = Distance(lower, LowerCase(candidate));
    if (distance < least) least = distance, best = &candidate;
  }
  return best ? Join(" (did you mean ", *best, "?)") : "";
}

std::string HintOfCode(std::string_view wrong, const std::vector<std::string>& candidates) {
  const std::string hint = Hint(wrong, candidates);
  return hint.empty() ? " (is it in REGISTER?)" : hint;
}

std::string LowerCase(std::string_view text) {
  std::string lower(text);
  std::transform(lower.begin(), lower.end(), lower.begin(), [](unsigned char c) { return std::tolower(c); });
  return lower;
}

}  // namespace packer
