// Assets by path, from lists that a scene holds. The objects below the loader are the folders; storages on
// them hold the assets:
//
//   ResourcesLoader:
//     framework.ResourcesLoader: {}
//     children:
//       Effects: { framework.ResourcesStorageSprite: { Objects: [pictures/rainbow, pictures/star] } }
//
//   Ref<Sprite> rainbow = ResourcesLoader::instance->Load<Sprite>("Effects/rainbow");
//
// An asset is known by its short name, a template and its components by its object's name; the case of
// letters counts only between two that differ in nothing else. What is not there reads as none.
#pragma once

#include "engine/audio/audio.h"
#include "engine/draw/sprite.h"
#include "framework/singleton_mono.h"

namespace framework {
using namespace engine;

class Storage : public Component {
 public:
  virtual const std::type_info& Kind() const = 0;
  virtual std::vector<Ref<Shared>> All() const = 0;
};

// For assets of a game's own: class ResourcesStorageLevel : public StorageOf<Level> {};
template <class T>
class StorageOf : public Storage {
 public:
  std::vector<Ref<T>> Objects;
  const std::type_info& Kind() const override { return typeid(T); }
  std::vector<Ref<Shared>> All() const override { return {Objects.begin(), Objects.end()}; }
};
class ResourcesStorage : public StorageOf<Shared> {};  // of any kind
class ResourcesStorageSprite : public StorageOf<Sprite> {};
class ResourcesStorageText : public StorageOf<TextAsset> {};
class ResourcesStorageAudioClip : public StorageOf<Clip> {};
class ResourcesStorageTemplate : public StorageOf<Object> {};

struct ResourceRules {
  // Looks only into storages of exactly the wanted kind, and for LoadAll also into all folders below.
  // Otherwise the storage for anything is asked where there is none of the kind.
  bool hasExactKinds = false;
  bool endsInFolder = false;  // Load's last part also names a folder, and LoadAll's last part is left out
  bool searchesWholeScene = false;  // the whole text is a name, in whatever storage of the scene
};

// What a lookup does, for games that write it into the log.
struct LookupStep {
  enum { kLoad, kLoadAll, kFolder, kFolderOfAll, kAllFound } what;
  std::string kind, text;  // of the wanted assets; the path, or the folder's name
};

class ResourceLookup : public Component {
 public:
  ResourceLookup(const ResourceRules& rules) : rules_(rules) {}

 protected:
  virtual void OnLookup(const LookupStep&) {}
  Ref<Shared> Find(std::string_view path, const std::type_info& kind);
  std::vector<Ref<Shared>> FindAll(std::string_view path, const std::type_info& kind);

 private:
  const Object* Folder(const std::vector<std::string>& parts, size_t count) const;
  const Storage* StorageIn(const Object& folder, const std::type_info& kind) const;
  void Gather(const Object& folder, const std::type_info& kind, std::vector<Ref<Shared>>& found);
  ResourceRules rules_;
};

// A game with rules of its own: class ResourcesLoader : public ResourcesLoaderOf<ResourcesLoader, ...> {};
// and in a source REGISTER(ResourcesLoader);
template <class Loader, ResourceRules rules = ResourceRules{}, SingletonRules singleton = SingletonRules{}>
class ResourcesLoaderOf : public SingletonMono<Loader, singleton, ResourceLookup> {
 public:
  ResourcesLoaderOf() : SingletonMono<Loader, singleton, ResourceLookup>(rules) {}

  // Throws a DataError when a thing of another kind has that name.
  template <class T>
  Ref<T> Load(std::string_view name) {
    return Checked<T>(this->Find(name, typeid(T)));
  }
  template <class T>
  std::vector<Ref<T>> LoadAll(std::string_view name) {
    std::vector<Ref<T>> all;
    for (const Ref<Shared>& one : this->FindAll(name, typeid(T))) all.push_back(Checked<T>(one));
    return all;
  }

 private:
  template <class T>
  static Ref<T> Checked(const Ref<Shared>& found) {
    Ref<T> thing = found.As<T>();
    if constexpr (std::is_base_of_v<Component, T>) {
      if (const Ref<Object> carrier = found.As<Object>()) thing = carrier->Get<T>();
    }
    if (found && !thing)
      throw DataError(Join("expected a resource of kind ", detail::ReadableName(typeid(T)), ", found ",
                           detail::ReadableName(typeid(*found))));
    return thing;
  }
};
class ResourcesLoader : public ResourcesLoaderOf<ResourcesLoader> {};

}  // namespace framework
