// Packages: scenes, templates, pictures, sounds and data of the hub or of one game, packed into one file.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/core/ref.h"
#include "engine/scene/types.h"

namespace engine {

class Archive;
class Object;

// A named thing of a package. Its name is its path in the package: "pictures/star".
class Asset : public Shared {
 public:
  const std::string& Name() const { return name_; }
  std::string ShortName() const;  // "star"
  // References to it read as none from now on. Assets of a package go when it is closed.
  virtual void Destroy() { MarkDestroyed(); }

 private:
  friend class Package;
  std::string name_;
};

// A text or data file: level records, tables.
class TextAsset : public Asset {
 public:
  std::string text;
};

class Package : public Shared {
 public:
  // Throws when the file can't be read or is no package.
  static Ref<Package> Open(const std::string& path);
  ~Package() override;

  const std::string& Name() const { return name_; }
  // Every asset, in the package's order; scenes apart.
  const std::vector<std::string>& AssetNames() const { return assetNames_; }
  const std::vector<std::string>& SceneNames() const { return sceneNames_; }
  bool HasScene(std::string_view name) const;
  Data ReadScene(std::string_view name) const;
  const Data& Settings() const { return *settings_; }  // from the content folder's package.yaml

  // An asset by name, whatever the case of its letters; none when there is none or it is of another kind. It
  // stays loaded until the package is closed. Templates are of kind Object. Names that begin with "common/"
  // come from the package that all share.
  template <class T>
  Ref<T> Load(std::string_view name) {
    return Load(name, typeid(T)).template As<T>();
  }
  Ref<Shared> Load(std::string_view name, const std::type_info& kind);
  // Those directly in a folder ("levels/"), in the package's order.
  template <class T>
  std::vector<Ref<T>> LoadAll(std::string_view folder) {
    std::vector<Ref<T>> found;
    for (const std::string& name : NamesIn(folder)) {
      if (Ref<T> asset = Load<T>(name)) found.push_back(asset);
    }
    return found;
  }
  std::vector<std::string> NamesIn(std::string_view folder) const;
  std::string ReadFile(std::string_view file) const;  // a raw entry of the archive
  const Data& Atlas(size_t number) const;             // its entry in the index
  // What several of its assets share, such as an atlas; made by the loader that finds it empty.
  Ref<Shared>& SharedPart(const std::string& name) { return sharedParts_[name]; }

  // Ends every asset that was loaded from it; references to them read as none.
  void Close();

 private:
  Package() = default;
  std::string name_;
  std::unique_ptr<Archive> archive_;
  std::unique_ptr<const Data> settings_, index_;
  std::vector<std::string> assetNames_, sceneNames_;
  std::map<std::string, size_t, std::less<>> byName_;  // lower case
  std::map<std::string, Ref<Shared>, std::less<>> loaded_;
  std::map<std::string, Ref<Shared>> sharedParts_;
};

// Makes assets of one kind from their entry in the package's index; each room that draws or sounds adds its
// own.
using AssetLoader = std::function<Ref<Asset>(Package& package, const Data& entry)>;
void AddAssetLoader(const std::string& kind, AssetLoader loader);

}  // namespace engine
