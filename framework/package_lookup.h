// Finds templates and other assets of a package by their paths, as the games name them:
//
//   AssetBundleUtils::LoadTemplateInPath<Tetrimo>(LoadedResources(), "Tetrimos/corner")
//
// The case of letters and a file's ending make no difference; a folder ends with "/".
#pragma once

#include <stdexcept>

#include "engine/scene/component.h"
#include "engine/scene/package.h"

namespace framework {
using namespace engine;

struct AssetBundleUtils {
  // Its component of that kind, or none. Throws when there is no such template.
  template <class T>
  static Ref<T> LoadTemplateInPath(const Ref<Package>& bundle, std::string_view path) {
    Ref<Object> found = bundle->Load<Object>(WithoutEnding(path));
    if (!found) throw std::runtime_error(Join("no template \"", path, "\" in ", bundle->Name()));
    return found->Get<T>();
  }
  // None when nothing stands there or it is of another kind.
  template <class T>
  static Ref<T> LoadObjecttInPath(const Ref<Package>& bundle, std::string_view path) {
    return bundle->Load<T>(WithoutEnding(path));
  }
  // Of everything that stands directly in the folder, in the package's order.
  template <class T>
  static std::vector<Ref<T>> LoadAllTemplatesInPath(const Ref<Package>& bundle, std::string_view path) {
    std::vector<Ref<T>> found;
    if (!path.ends_with('/')) return found;
    for (const std::string& name : bundle->NamesIn(path))
      found.push_back(LoadTemplateInPath<T>(bundle, name));
    return found;
  }
  template <class T>
  static std::vector<Ref<T>> LoadAllObjectsInPath(const Ref<Package>& bundle, std::string_view path) {
    return path.ends_with('/') ? bundle->LoadAll<T>(path) : std::vector<Ref<T>>();
  }

  // The same under the names that the hub has for them.
  template <class T>
  static Ref<T> LoadFileInPath(const Ref<Package>& archive, std::string_view path) {
    return LoadTemplateInPath<T>(archive, path);
  }
  template <class T>
  static std::vector<Ref<T>> LoadAllFilesInPath(const Ref<Package>& archive, std::string_view path) {
    return LoadAllTemplatesInPath<T>(archive, path);
  }

 private:
  static std::string_view WithoutEnding(std::string_view path) {
    constexpr std::string_view kEnding = ".prefab";
    return path.ends_with(kEnding) ? path.substr(0, path.size() - kEnding.size()) : path;
  }
};

}  // namespace framework
