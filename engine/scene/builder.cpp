#include "engine/scene/builder.h"

#include "engine/scene/component.h"
#include "engine/scene/data.h"
#include "engine/scene/package.h"

namespace engine {

namespace {

// Finds what a text names, as seen from one object.
class SceneResolver : public Resolver {
 public:
  SceneResolver(const Ref<Object>& from, const std::vector<Ref<Object>>& roots, const Ref<Package>& package)
      : from_(from), roots_(roots), package_(package) {}

  Ref<Shared> Find(const std::string& text, const std::type_info& wanted) override {
    if (text.empty()) return nullptr;
    if (text[0] == '@') {
      if (Ref<Shared> asset = package_ ? package_->Load(std::string_view(text).substr(1), wanted) : nullptr)
        return asset;
      throw DataError(Join("there is no ", detail::ReadableName(wanted), " named ", text.substr(1)));
    }
    if (Ref<Object> object = FindObject(text)) return Part(object, wanted, text);
    size_t blank = text.rfind(' ');
    if (blank != text.npos) {
      if (Ref<Object> object = FindObject(text.substr(0, blank)))
        return Named(object, text.substr(blank + 1), text);
    }
    throw DataError(Join("there is no object ", text, " as seen from ", from_->Path()));
  }

  Call FindCall(const std::string& text) override {
    for (size_t blank = text.find(' '); blank != text.npos; blank = text.find(' ', blank + 1)) {
      Ref<Object> object = FindObject(text.substr(0, blank));
      size_t end = std::min(text.find(' ', blank + 1), text.size());
      std::string call = text.substr(blank + 1, end - blank - 1);
      size_t dot = call.rfind('.');
      if (!object || dot == call.npos) continue;
      Call found{Named(object, call.substr(0, dot), text), call.substr(dot + 1), {}};
      if (const Ref<Component> called = found.target.As<Component>()) found.target = called->WhoAnswers();
      if (end < text.size()) found.constant = Constant(text.substr(end + 1));
      return found;
    }
    throw DataError(Join("expected a call such as \"/Tower Bell.Pull\", found \"", text, "\""));
  }

 private:
  Ref<Object> FindObject(std::string_view path) const {
    if (!path.starts_with('/')) return from_->Child(path);
    size_t slash = std::min(path.find('/', 1), path.size());
    for (const Ref<Object>& root : roots_) {
      if (root->Name() != path.substr(1, slash - 1)) continue;
      if (Ref<Object> found = root->Child(path.substr(std::min(slash + 1, path.size())))) return found;
    }
    return nullptr;
  }

  // The object, or its component of the wanted kind.
  static Ref<Shared> Part(const Ref<Object>& object, const std::type_info& wanted, const std::string& text) {
    if (wanted == typeid(Object) || wanted == typeid(Shared)) return object;
    for (const Ref<Component>& component : object->Components()) {
      if (detail::DerivesFrom(typeid(*component), wanted)) return component;
    }
    throw DataError(Join(text, " has no ", detail::ReadableName(wanted)));
  }
  // "Bell", "duel.Bell", or "Bell#2" for the second one.
  static Ref<Shared> Named(const Ref<Object>& object, const std::string& wanted, const std::string& text) {
    if (wanted == "Object") return object;
    size_t hash = std::min(wanted.find('#'), wanted.size());
    std::string type = wanted.substr(0, hash);
    int number = hash < wanted.size() ? std::atoi(wanted.c_str() + hash + 1) : 1;
    for (const Ref<Component>& component : object->Components()) {
      const std::string& name = component->GetType().name;
      if ((name == type || component->GetType().SimpleName() == type) && --number == 0) return component;
    }
    throw DataError(Join("there is no component ", wanted, " for \"", text, "\""));
  }
  // Things begin with "/", "./" or "@"; everything else is JSON, or else plain text.
  Argument Constant(const std::string& text) {
    Argument constant;
    Data data = Data::parse(text, nullptr, false);
    const bool isPlain = data.is_discarded();
    constant.data = std::make_shared<Data>(isPlain ? Data(text) : std::move(data));
    if (!isPlain) return constant;
    if (text.starts_with('/') || text.starts_with("./") || text.starts_with('@'))
      constant.thing = Find(text, typeid(Shared));
    return constant;
  }

  Ref<Object> from_;
  const std::vector<Ref<Object>>& roots_;
  Ref<Package> package_;
};

}  // namespace

std::vector<Ref<Object>> SceneBuilder::Build(const Data& objects) {
  std::vector<Ref<Object>> roots;
  for (const Data& object : objects) roots.push_back(BuildObject(object));
  return roots;
}

Ref<Object> SceneBuilder::BuildObject(const Data& data) {
  Ref<Object> object(new Object());
  for (const auto& [key, value] : data.items()) {
    if (key == "name") object->name_ = value.get<std::string>();
    else if (key == "at") ReadValue(object->place_, value);
    else if (key == "angles") ReadValue(object->angles_, value);
    else if (key == "scale") ReadValue(object->scale_, value);
    else if (key == "active") object->activeSelf_ = value.get<bool>();
    else if (key == "tag") object->tag = value.get<std::string>();
    else if (key == "layer") object->layer = value.get<int>();
    else if (key == "rect") {
      std::array<float, 8> r;
      ReadValue(r, value);
      object->SetAnchors({{r[0], r[1]}, {r[2], r[3]}, {r[4], r[5]}, {r[6], r[7]}});
    } else if (key == "components") {
      for (const Data& entry : value) {
        const Type* type = Types::Find(entry.at("type").get_ref<const std::string&>());
        if (!type || !type->create)
          throw DataError(Join("there is no component class ", entry["type"].dump()));
        Ref<Component> component = type->create();
        component->type_ = type;
        component->object = object;
        component->order = entry.value("order", component->order);
        component->enabled_ = entry.value("enabled", true);
        object->components_.push_back(component);
        if (auto values = entry.find("values"); values != entry.end())
          pending_.push_back({component, &*values});
        else pending_.push_back({component, nullptr});
      }
    } else if (key == "children") {
      for (const Data& entry : value) {
        Ref<Object> child = BuildObject(entry);
        child->parent_ = object.Get();
        object->children_.push_back(child);
      }
    }
  }
  return object;
}

void SceneBuilder::ReadValues(const std::vector<Ref<Object>>& roots) {
  std::vector<Pending> pending = std::exchange(pending_, {});
  for (const Pending& entry : pending) {
    if (!entry.values) continue;
    SceneResolver resolver(entry.component->object, roots, package_);
    for (const auto& [name, value] : entry.values->items()) {
      const Field* field = entry.component->GetType().FindField(name);
      Guarded(Join(entry.component->object->Path(), " ", entry.component->GetType().name, ".", name), [&] {
        if (!field) throw DataError("there is no such field");
        field->Read(static_cast<Shared*>(entry.component.Get()), value, &resolver);
      });
    }
  }
  for (const Pending& entry : pending) {
    Guarded(entry.component->object->Path(), [&] { entry.component->OnValuesChanged(); });
  }
}

}  // namespace engine
