// Written sources: YAML values that know where they stand, and the list of what is wrong with them.
#pragma once

#include <filesystem>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/data.h"
#include "engine/scene/types.h"

namespace packer {

using engine::Data;

// A file and a line in it, to show to a person.
struct Place {
  std::string file;
  int line = 0;
};

// Everything that is wrong with the content. Packing goes on after a mistake, so that one run shows them all.
class Mistakes {
 public:
  // "games/duel/content/Tower.scene.yaml:12: expected ..., found ..."; the same one counts once.
  void Add(const Place& place, const std::string& text);
  std::vector<std::string> List() const;  // by file and line
  bool Any() const { return !all_.empty(); }

 private:
  std::set<std::tuple<std::string, int, std::string>> all_;
};

class Content;

// One value of a YAML file.
struct Value {
  enum class Kind { kNone, kScalar, kList, kMap } kind = Kind::kNone;
  std::string text;       // of a scalar
  bool isQuoted = false;  // then it is a text, whatever it looks like
  std::vector<Value> items;
  struct Member;
  std::vector<Member> members;  // in their order
  Place place;
  const Content* content = nullptr;  // the folder that its names of assets are seen from

  const Value* Find(std::string_view key) const;
  bool IsNone() const { return kind == Kind::kNone; }
  std::string Shown() const;  // as a message quotes it
  Data ToData() const;        // numbers, true and false by what they look like
};
struct Value::Member {
  std::string key;
  Place place;
  Value value;
};

// An empty value when the file can't be read; the mistake is noted.
Value ReadYaml(const std::filesystem::path& file, const Content* content, Mistakes& mistakes);

// The candidate that was probably meant, as " (did you mean ...?)", or nothing.
std::string Hint(std::string_view wrong, const std::vector<std::string>& candidates);
// The same for what code makes known: when nothing is near, it may only be missing there.
std::string HintOfCode(std::string_view wrong, const std::vector<std::string>& candidates);

std::string LowerCase(std::string_view text);

}  // namespace packer
