#include "framework/resources.h"

namespace framework {

REGISTER(ResourcesLoader);
REGISTER(ResourcesStorage, Objects);
REGISTER(ResourcesStorageSprite, Objects);
REGISTER(ResourcesStorageText, Objects);
REGISTER(ResourcesStorageAudioClip, Objects);
REGISTER(ResourcesStorageTemplate, Objects);

namespace {

std::vector<std::string> Parts(std::string_view path) {
  std::vector<std::string> parts(1);
  for (char c : path) {
    if (c == '/' || c == '\\') parts.emplace_back();
    else parts.back() += c;
  }
  return parts;
}

bool IsSame(std::string_view a, std::string_view b) {
  return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                    [](unsigned char x, unsigned char y) { return std::tolower(x) == std::tolower(y); });
}

std::string NameOf(const Ref<Shared>& thing) {
  if (Ref<Object> object = thing.As<Object>()) return object->Name();
  if (Ref<Component> component = thing.As<Component>()) return component->object->Name();
  Ref<Asset> asset = thing.As<Asset>();
  return asset ? asset->ShortName() : "";
}

// The one that is written like the name, else the first that differs only in the case of letters.
template <class Thing>
Ref<Thing> Named(const std::vector<Ref<Thing>>& things, std::string_view name) {
  Ref<Thing> similar;
  for (const Ref<Thing>& thing : things) {
    const std::string own = NameOf(thing);
    if (thing && own == name) return thing;
    if (thing && !similar && IsSame(own, name)) similar = thing;
  }
  return similar;
}
Ref<Shared> Named(const Storage* storage, std::string_view name) {
  return storage ? Named(storage->All(), name) : nullptr;
}

}  // namespace

const Object* ResourceLookup::Folder(const std::vector<std::string>& parts, size_t count) const {
  const Object* folder = object.Get();
  for (size_t i = 0; folder && i < count; ++i) folder = Named(folder->Children(), parts[i]).Get();
  return folder;
}

const Storage* ResourceLookup::StorageIn(const Object& folder, const std::type_info& kind) const {
  const Storage* general = nullptr;
  for (const Ref<Storage>& storage : folder.GetAll<Storage>()) {
    if (storage->Kind() == kind) return storage.Get();
    if (!general && storage->Kind() == typeid(Shared)) general = storage.Get();
  }
  return rules_.hasExactKinds ? nullptr : general;
}

Ref<Shared> ResourceLookup::Find(std::string_view path, const std::type_info& kind) {
  std::string kindName = detail::ReadableName(kind);
  OnLookup({LookupStep::kLoad, kindName, std::string(path)});
  if (rules_.searchesWholeScene) {
    for (const Ref<Storage>& storage : Stage().FindAll<Storage>()) {
      if (Ref<Shared> found = Named(storage.Get(), path)) return found;
    }
    return nullptr;
  }
  std::vector<std::string> parts = Parts(path);
  const Object* folder = Folder(parts, parts.size() - !rules_.endsInFolder);
  if (!folder) return nullptr;
  OnLookup({LookupStep::kFolder, kindName, folder->Name()});
  return Named(StorageIn(*folder, kind), parts.back());
}

std::vector<Ref<Shared>> ResourceLookup::FindAll(std::string_view path, const std::type_info& kind) {
  std::string kindName = detail::ReadableName(kind);
  OnLookup({LookupStep::kLoadAll, kindName, std::string(path)});
  std::vector<std::string> parts = Parts(path);
  std::vector<Ref<Shared>> found;
  const Object* folder = Folder(parts, parts.size() - rules_.endsInFolder);
  if (folder) Gather(*folder, kind, found);
  if (!found.empty()) OnLookup({LookupStep::kAllFound, kindName, folder->Name()});
  return found;
}

void ResourceLookup::Gather(const Object& folder, const std::type_info& kind,
                            std::vector<Ref<Shared>>& found) {
  OnLookup({LookupStep::kFolderOfAll, detail::ReadableName(kind), folder.Name()});
  if (const Storage* storage = StorageIn(folder, kind)) {
    for (const Ref<Shared>& thing : storage->All()) found.push_back(thing);
  }
  if (!rules_.hasExactKinds) return;
  for (const Ref<Object>& child : folder.Children()) Gather(*child, kind, found);
}

}  // namespace framework
