#include "engine/scene/package.h"

#include <algorithm>
#include <cctype>

#include "engine/app.h"
#include "engine/core/strings.h"
#include "engine/scene/builder.h"
#include "engine/scene/data.h"
#include "engine/store/archive.h"

namespace engine {

namespace {

std::map<std::string, AssetLoader>& Loaders() {
  static std::map<std::string, AssetLoader> loaders;
  return loaders;
}

constexpr std::string_view kCommon = "common/";

// A thing of the wanted kind: the asset itself, or a component of a template.
Ref<Shared> AsKind(const Ref<Shared>& thing, const std::type_info& kind) {
  if (!thing || detail::DerivesFrom(typeid(*thing), kind)) return thing;
  if (Ref<Object> object = thing.As<Object>()) {
    for (const Ref<Component>& component : object->Components()) {
      if (detail::DerivesFrom(typeid(*component), kind)) return component;
    }
  }
  return nullptr;
}

}  // namespace

std::string Asset::ShortName() const { return name_.substr(name_.rfind('/') + 1); }

void AddAssetLoader(const std::string& kind, AssetLoader loader) { Loaders()[kind] = std::move(loader); }

Ref<Package> Package::Open(const std::string& path) {
  Ref<Package> package(new Package());
  package->archive_ = std::make_unique<Archive>(path);
  package->index_ = std::make_unique<Data>(Data::from_cbor(package->archive_->Read("package")));
  const Data& index = *package->index_;
  package->name_ = index.at("name").get<std::string>();
  package->settings_ = std::make_unique<Data>(index.value("settings", Data::object()));
  package->sceneNames_ = index.value("scenes", std::vector<std::string>());
  if (index.contains("assets")) {
    for (const Data& asset : index["assets"]) {
      package->byName_.emplace(LowerCase(asset.at("name").get<std::string>()), package->assetNames_.size());
      package->assetNames_.push_back(asset["name"].get<std::string>());
    }
  }
  return package;
}
Package::~Package() = default;

bool Package::HasScene(std::string_view name) const {
  return std::find(sceneNames_.begin(), sceneNames_.end(), name) != sceneNames_.end();
}
Data Package::ReadScene(std::string_view name) const {
  return Data::from_cbor(archive_->Read(Join("scenes/", name)));
}
std::string Package::ReadFile(std::string_view file) const { return archive_->Read(std::string(file)); }
const Data& Package::Atlas(size_t number) const { return index_->at("atlases").at(number); }

std::vector<std::string> Package::NamesIn(std::string_view folder) const {
  std::string wanted = LowerCase(folder);
  if (!wanted.empty() && wanted.back() != '/') wanted += '/';
  std::vector<std::string> names;
  for (const std::string& name : assetNames_) {
    if (LowerCase(name.substr(0, name.rfind('/') + 1)) == wanted) names.push_back(name);
  }
  return names;
}

Ref<Shared> Package::Load(std::string_view wanted, const std::type_info& kind) {
  if (IsDestroyed()) return nullptr;
  std::string name = LowerCase(wanted);
  auto entry = byName_.find(name);
  if (entry == byName_.end()) {
    const Ref<Package>& common = App::Current().common;
    bool isCommon = common && common.Get() != this && name.starts_with(kCommon);
    return isCommon ? common->Load(name.substr(kCommon.size()), kind) : nullptr;
  }
  if (auto loaded = loaded_.find(name); loaded != loaded_.end() && loaded->second)
    return AsKind(loaded->second, kind);

  const Data& description = (*index_)["assets"][entry->second];
  const std::string assetKind = description.at("kind").get<std::string>();
  Ref<Shared>& slot = loaded_[name];
  if (assetKind == "object") {
    // Known before its values are read: templates may refer to each other, and to themselves.
    SceneBuilder builder(this);
    Data content = Data::array({Data::from_cbor(archive_->Read(description.at("file").get<std::string>()))});
    std::vector<Ref<Object>> roots = builder.Build(content);
    slot = roots.at(0);
    App::Current().scenes->AddTemplate(roots[0]);
    builder.ReadValues(roots);
  } else if (assetKind == "text") {
    auto text = New<TextAsset>();
    text->text = archive_->Read(description.at("file").get<std::string>());
    text->name_ = assetNames_[entry->second];
    slot = text;
  } else {
    auto loader = Loaders().find(assetKind);
    if (loader == Loaders().end()) throw DataError(Join("nothing loads assets of kind ", assetKind));
    Ref<Asset> asset = loader->second(*this, description);
    asset->name_ = assetNames_[entry->second];
    slot = asset;
  }
  return AsKind(loaded_[name], kind);
}

void Package::Close() {
  Ref<Package> keeper(this);
  for (const auto& [name, thing] : std::exchange(loaded_, {})) {
    if (Ref<Object> object = thing.As<Object>()) object->DestroyNow();
    if (Ref<Asset> asset = thing.As<Asset>()) asset->Destroy();
  }
  sharedParts_.clear();
  archive_.reset();
  MarkDestroyed();
}

}  // namespace engine
