#include "tools/packer/content.h"

#include <algorithm>
#include <map>

#include "engine/store/files.h"
#include "engine/store/texts.h"

namespace packer {

namespace fs = std::filesystem;
using engine::Join;

namespace {

// Endings that say more than the last one alone.
const std::pair<std::string_view, Source::Kind> kEndings[] = {
    {"scene.yaml", Source::Kind::kScene},
    {"object.yaml", Source::Kind::kObject},
    {"clip.yaml", Source::Kind::kAnimation},
    {"sound.yaml", Source::Kind::kClip},
    {"score.yaml", Source::Kind::kClip},
    {"wav", Source::Kind::kClip},
    {"ogg", Source::Kind::kClip},
    {"svg", Source::Kind::kSprite},
    {"png", Source::Kind::kSprite},
};

bool NaturallyLess(std::string_view a, std::string_view b) {
  size_t i = 0, j = 0;
  auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
  while (i < a.size() && j < b.size()) {
    if (isDigit(a[i]) && isDigit(b[j])) {
      size_t p = i, q = j;
      while (i < a.size() && isDigit(a[i])) ++i;
      while (j < b.size() && isDigit(b[j])) ++j;
      while (p < i && a[p] == '0') ++p;
      while (q < j && b[q] == '0') ++q;
      if (i - p != j - q) return i - p < j - q;
      if (int order = a.substr(p, i - p).compare(b.substr(q, j - q))) return order < 0;
    } else if (a[i] != b[j]) {
      return uint8_t(a[i]) < uint8_t(b[j]);
    } else {
      ++i, ++j;
    }
  }
  return a.size() - i != b.size() - j ? a.size() - i < b.size() - j : a < b;
}

}  // namespace

std::vector<fs::path> FilesBelow(const fs::path& folder, bool alsoFolders) {
  std::vector<fs::path> files;
  if (!fs::is_directory(folder)) return files;
  if (alsoFolders) files.push_back(folder);
  for (auto entry = fs::recursive_directory_iterator(folder); entry != fs::recursive_directory_iterator();
       ++entry) {
    std::string name = entry->path().filename().string();
    bool isFolder = entry->is_directory();
    if (name.starts_with('.') || name.ends_with('~')) {
      if (isFolder) entry.disable_recursion_pending();
    } else if (!isFolder || alsoFolders) {
      files.push_back(entry->path());
    }
  }
  std::sort(files.begin(), files.end());
  return files;
}

Content::Content(const fs::path& folder, Mistakes& mistakes) { Add(folder, "", mistakes); }

void Content::Include(const std::string& kit, const fs::path& kitFolder, Mistakes& mistakes) {
  Add(kitFolder, kit + "/", mistakes);
}

void Content::Add(const fs::path& folder, const std::string& prefix, Mistakes& mistakes) {
  std::map<std::string, fs::path> taken;
  for (const Source& source : assets_) taken[source.name] = source.file;
  auto take = [&](Source source) {
    const bool isScene = source.kind == Source::Kind::kScene;
    auto [other, isNew] = taken.emplace((isScene ? "scene " : "") + source.name, source.file);
    if (isNew) return (isScene ? scenes_ : assets_).push_back(std::move(source));
    mistakes.Add({source.file.string(), 0},
                 Join("expected a name of its own, found that ", other->second.string(), " becomes \"",
                      source.name, "\" too"));
  };
  for (const fs::path& file : FilesBelow(folder)) {
    std::string name = prefix + file.lexically_relative(folder).generic_string();
    if (name == "package.yaml" || name == "colors.yaml") continue;
    size_t fileName = name.rfind('/') + 1;
    Source source{Source::Kind::kText, {}, file, {}, {}};
    size_t dot = name.rfind('.');
    source.ending = dot == name.npos || dot < fileName ? "" : name.substr(dot + 1);
    for (const auto& [ending, kind] : kEndings) {
      if (name.size() <= fileName + ending.size() + 1 || !name.ends_with(Join(".", ending))) continue;
      source.kind = kind;
      source.ending = ending;
      break;
    }
    name.resize(name.size() - (source.ending.empty() ? 0 : source.ending.size() + 1));
    bool isScene = source.kind == Source::Kind::kScene;
    if (isScene && !prefix.empty()) {
      mistakes.Add({file.string(), 0}, "a kit offers templates, pictures, sounds and data, but no scenes");
      continue;
    }
    if (source.ending == "texts") {
      try {
        for (engine::NamedText& one : engine::ReadTexts(engine::ReadFile(file.string())))
          take({Source::Kind::kText, LowerCase(Join(name, "/", one.name)), file, "txt", std::move(one.text)});
      } catch (const engine::FileError& error) {
        mistakes.Add({file.string(), 1}, error.what());
      }
      continue;
    }
    source.name = isScene ? name.substr(fileName) : LowerCase(name);
    take(std::move(source));
  }
  for (std::vector<Source>* list : {&assets_, &scenes_}) {
    std::sort(list->begin(), list->end(),
              [](const Source& a, const Source& b) { return NaturallyLess(a.name, b.name); });
  }
}

const Source* Content::Find(std::string_view name) const {
  std::string wanted = LowerCase(name);
  auto found =
      std::lower_bound(assets_.begin(), assets_.end(), wanted,
                       [](const Source& a, const std::string& b) { return NaturallyLess(a.name, b); });
  return found != assets_.end() && found->name == wanted ? &*found : nullptr;
}

std::vector<std::string> Content::Names() const {
  std::vector<std::string> names;
  for (const Source& asset : assets_) names.push_back(asset.name);
  return names;
}

}  // namespace packer
