// A content folder: which sources it holds and what they become.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "tools/packer/source.h"

namespace packer {

struct Source {
  enum class Kind { kSprite, kClip, kAnimation, kObject, kText, kScene } kind;
  std::string name;  // "pictures/star", in lower case; of a scene "Tower"
  std::filesystem::path file;
  std::string ending;               // "svg", "object.yaml"
  std::optional<std::string> text;  // of one among many in its file
};

class Content {
 public:
  Content(const std::filesystem::path& folder, Mistakes& mistakes);
  // Adds the assets of a kit, each under the kit's name: "arcade/revive".
  void Include(const std::string& kit, const std::filesystem::path& kitFolder, Mistakes& mistakes);

  // Sorted by name, with numbers by their value: level-2 before level-10.
  const std::vector<Source>& Assets() const { return assets_; }
  const std::vector<Source>& Scenes() const { return scenes_; }
  const Source* Find(std::string_view name) const;  // an asset, whatever the case
  std::vector<std::string> Names() const;

 private:
  void Add(const std::filesystem::path& folder, const std::string& prefix, Mistakes& mistakes);
  std::vector<Source> assets_, scenes_;
};

// All files and folders below a folder, sorted, without hidden ones.
std::vector<std::filesystem::path> FilesBelow(const std::filesystem::path& folder, bool alsoFolders = false);

}  // namespace packer
