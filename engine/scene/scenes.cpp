#include "engine/scene/scenes.h"

#include <set>

#include "engine/app.h"
#include "engine/scene/builder.h"
#include "engine/scene/data.h"

namespace engine {

namespace {

constexpr Component::Callback kListed[] = {Component::kFrame, Component::kLateFrame, Component::kPhysicsStep};

bool VisitTree(const Ref<Object>& object, bool alsoInactive, const std::function<bool(Object&)>& visit) {
  if (!object || (!alsoInactive && !object->IsActive())) return false;
  if (visit(*object)) return true;
  for (size_t i = 0; object && i < object->Children().size(); ++i) {
    if (VisitTree(Ref<Object>(object->Children()[i]), alsoInactive, visit)) return true;
  }
  return false;
}

}  // namespace

Scenes::Scenes() : kept_(New<Scene>()) { kept_->name_ = "kept"; }
Scenes::~Scenes() = default;

void Scenes::SetHome(const Ref<Package>& package) { home_ = package; }
std::vector<std::string> Scenes::Names() const {
  return home_ ? home_->SceneNames() : std::vector<std::string>();
}

// --- Loading ---

Ref<SceneLoad> Scenes::LoadAsync(const std::string& name) {
  auto load = New<SceneLoad>();
  load->name_ = name;
  load->package_ = home_;
  load->startFrame_ = Time().frame;
  bool isRead = Guarded(Join("scene \"", name, "\""), [&] {
    if (!home_ || !home_->HasScene(name)) throw std::runtime_error("no such scene in the running package");
    load->content_ = std::make_shared<Data>(home_->ReadScene(name));
  });
  if (isRead) {
    loads_.push_back(load);
  } else {
    load->error = Join("there is no scene \"", name, "\"");
    load->isDone = true;
    onFailed();
  }
  return load;
}

bool Scenes::Load(const std::string& name) { return LoadAsync(name)->error.empty(); }
void Scenes::Reload() {
  if (active_) Load(active_->name_);
}

void Scenes::BeginFrame() {
  // The player left the game before its scene was shown.
  std::erase_if(loads_, [](const Ref<SceneLoad>& load) { return !load->package_; });
  for (const Ref<SceneLoad>& load : std::vector<Ref<SceneLoad>>(loads_)) {
    if (load->startFrame_ == Time().frame) continue;
    load->progress = std::max(load->progress, 0.9f);
    if (!load->allowActivation) continue;
    std::erase(loads_, load);
    try {
      Activate(*load);
    } catch (const std::exception& e) {
      load->error = Join("the scene \"", load->name_, "\" can't be built: ", e.what());
      LogError(load->error);
      load->isDone = true;
      load->onDone();
      onFailed();
    }
  }
}

void Scenes::Activate(SceneLoad& load) {
  Ref<SceneLoad> keeper(&load);
  SceneBuilder builder(load.package_);
  std::vector<Ref<Object>> roots = builder.Build(*load.content_);  // if it can't, the present scene stays
  if (Ref<Scene> last = active_) End(last->roots_);
  active_ = New<Scene>();
  active_->name_ = load.name_;
  Ref<Scene> scene = active_;
  scene->roots_ = roots;
  for (const Ref<Object>& root : roots) root->scene_ = scene;
  builder.ReadValues(roots);
  // Flags of the whole scene first: a creation callback may look for anything in it.
  std::vector<Ref<Object>> active;
  auto mark = [&](auto& self, const Ref<Object>& object) -> void {
    if (!object->activeSelf_) return;
    object->activeInTree_ = true;
    active.push_back(object);
    for (const Ref<Object>& child : object->children_) self(self, child);
  };
  for (const Ref<Object>& root : roots) mark(mark, root);
  TreeChanged();
  for (const Ref<Object>& object : active) {
    for (const Ref<Component>& component : std::vector(object.Memory()->components_)) {
      if (component && object->activeInTree_) Activate(*component);
    }
  }
  load.progress = 1;
  load.isDone = true;
  onLoaded(load.name_);
  load.onDone();
}

void Scenes::Unload(std::function<void()> done) {
  if (Ref<Scene> scene = active_) {
    End(scene->roots_);
    active_ = nullptr;
    onUnloaded(scene->name_);
  }
  if (done) unloadWaiters_.push_back(std::move(done));
}

Ref<Scene> Scenes::SceneForNew() {
  if (!active_) active_ = New<Scene>();
  return active_;
}

// --- Finding ---

Ref<Component> Scenes::FindKind(Kind isOfKind, bool alsoInactive) const {
  Ref<Component> found;
  Visit(alsoInactive, [&](Object& object) {
    for (const Ref<Component>& one : object.Components()) {
      if (!one || !isOfKind(*one)) continue;
      found = one;
      return true;
    }
    return false;
  });
  return found;
}

std::vector<Ref<Component>> Scenes::FindAllOfKind(Kind isOfKind, bool alsoInactive,
                                                  bool alsoTemplates) const {
  std::vector<Ref<Component>> found;
  const auto add = [&](const Object& object) {
    for (const Ref<Component>& one : object.Components()) {
      if (one && isOfKind(*one)) found.push_back(one);
    }
    return false;
  };
  Visit(alsoInactive, add);
  for (const Ref<Object>& root : templates_) {
    if (alsoTemplates && root) root->VisitBelow(true, add);
  }
  return found;
}

void Scenes::Visit(bool alsoInactive, const std::function<bool(Object&)>& visit) const {
  for (const Ref<Scene>& scene : {active_, kept_}) {
    if (!scene) continue;
    for (const Ref<Object>& root : std::vector<Ref<Object>>(scene->roots_)) {
      if (VisitTree(root, alsoInactive, visit)) return;
    }
  }
}

Ref<Object> Scenes::FindObject(std::string_view name) const {
  Ref<Object> found;
  bool isPath = name.starts_with('/');
  std::string_view rootName = isPath ? name.substr(1, name.find('/', 1) - 1) : name;
  std::string_view rest = isPath && name.find('/', 1) != name.npos ? name.substr(name.find('/', 1) + 1) : "";
  Visit(false, [&](Object& object) {
    if (object.Name() != rootName || (isPath && object.Parent())) return false;
    found = isPath ? object.Child(rest) : Ref<Object>(&object);
    if (found && !found->IsActive()) found = nullptr;
    return bool(found);
  });
  return found;
}

Ref<Object> Scenes::FindTagged(std::string_view tag) const {
  Ref<Object> found;
  Visit(false, [&](Object& object) {
    if (object.tag == tag) found = &object;
    return bool(found);
  });
  return found;
}

void Scenes::AddTemplate(const Ref<Object>& root) {
  std::erase_if(templates_, [](const Ref<Object>& known) { return !known; });  // of closed packages
  templates_.push_back(root);
}

size_t Scenes::ObjectCount() const {
  size_t count = 0;
  auto add = [&](Object&) { return ++count, false; };
  Visit(true, add);
  for (const Ref<Object>& root : templates_) VisitTree(root, true, add);
  return count;
}

// --- Frames ---

void Scenes::Activate(Component& component) {
  Ref<Component> keeper(&component);
  auto where = [&] { return Join(component.object.Memory()->Path(), " ", component.GetType().name); };
  if (!component.created_ && !component.ended_) {
    component.created_ = true;
    Guarded(where(), [&] { component.OnCreate(); });
  }
  if (component.active_ || component.ended_ || !component.IsActive()) return;
  component.active_ = true;
  for (Component::Callback callback : kListed) {
    if (!component.Has(callback) || (component.listed_ & callback)) continue;
    component.listed_ |= callback;
    List& list = lists_[callback];
    list.isSorted =
        list.isSorted && (list.items.empty() || list.items.back().Memory()->order <= component.order);
    list.items.push_back(&component);
  }
  if (!component.started_) toStart_.push_back(&component);
  Guarded(where(), [&] { component.OnEnable(); });
}

void Scenes::Deactivate(Component& component) {
  if (!component.active_) return;
  component.active_ = false;
  Ref<Component> keeper(&component);
  Guarded(Join(component.object.Memory()->Path(), " ", component.GetType().name),
          [&] { component.OnDisable(); });
}

void Scenes::Sort(std::vector<Ref<Component>>& components) {
  std::stable_sort(
      components.begin(), components.end(),
      [](const Ref<Component>& a, const Ref<Component>& b) { return a.Memory()->order < b.Memory()->order; });
}

void Scenes::StartNew() {
  const App& app = App::Current();
  std::vector<Ref<Component>> held;
  while (!toStart_.empty()) {
    std::vector<Ref<Component>> batch = std::exchange(toStart_, {});
    Sort(batch);
    for (const Ref<Component>& component : batch) {
      if (!component || !component->active_ || component->started_) continue;
      if (app.IsHeld(*component)) {
        held.push_back(component);
        continue;
      }
      component->started_ = true;
      Guarded(Join(component->object->Path(), " ", component->GetType().name), [&] { component->OnStart(); });
    }
  }
  toStart_ = std::move(held);
}

void Scenes::Call(Component::Callback callback, void (Component::*method)()) {
  const App& app = App::Current();
  List& list = lists_[callback];
  std::erase_if(list.items, [&](const Ref<Component>& component) {
    bool isGone = !component || !component->active_;
    if (isGone) component.Memory()->listed_ &= ~callback;
    return isGone;
  });
  if (!list.isSorted) Sort(list.items);
  list.isSorted = true;
  for (size_t i = 0, count = list.items.size(); i < count; ++i) {
    Ref<Component> component = list.items[i];
    if (!component || !component->active_ || !component->started_ || app.IsHeld(*component)) continue;
    try {
      (*component.*method)();
    } catch (const std::exception& e) {
      LogError(component.Memory()->object.Memory()->Path(), " ", component.Memory()->GetType().name, ": ",
               e.what());
    }
  }
}

void Scenes::Broadcast(const std::function<void(Component&)>& call) {
  std::vector<Ref<Component>> all;
  Visit(false, [&](Object& object) {
    all.insert(all.end(), object.Components().begin(), object.Components().end());
    return false;
  });
  for (const Ref<Component>& component : all) {
    if (!component || !component->IsActive()) continue;
    Guarded(Join(component->object->Path(), " ", component->GetType().name), [&] { call(*component); });
  }
}

// --- End ---

void Scenes::EndComponent(Component& component) {
  component.StopRoutines();
  if (isSilent_ || std::exchange(component.ended_, true)) return;
  Deactivate(component);
  if (!component.created_) return;
  Guarded(Join(component.object.Memory()->Path(), " ", component.GetType().name),
          [&] { component.OnDestroy(); });
}

namespace {

// Things that refer to each other would stay in memory for ever: one that has ended lets go of others that
// have, too, which read as none either way, and of whoever listened to it.
void LetGoOfEnded(Component& component) {
  static const Mapping same = [](const Ref<Shared>& thing) { return thing; };
  for (const Type* type = &component.GetType(); type; type = type->Base()) {
    for (const Field& field : type->fields) {
      const ValueKind& kind = field.kind->form == ValueKind::Form::kList ? *field.kind->element : *field.kind;
      bool holdsOthers = kind.form == ValueKind::Form::kReference || kind.form == ValueKind::Form::kCalls;
      if (field.IsClassWide() || !holdsOthers) continue;
      void* value = field.In(static_cast<Shared*>(&component));
      field.kind->copy(value, value, same);
    }
  }
}

}  // namespace

// Every callback runs while all of them can still be read; then they go together, with what these callbacks
// have put among them or below them.
void Scenes::End(const std::vector<Ref<Object>>& roots) {
  TreeChanged();
  std::vector<Ref<Object>> ending;
  std::set<const Object*> known;  // one that was asked to end beside its parent is told once
  auto collect = [&](auto& self, const std::vector<Ref<Object>>& objects) -> void {
    for (const Ref<Object>& object : objects) {
      if (!object) continue;
      if (known.insert(object.Get()).second) ending.push_back(object);
      self(self, object->children_);
    }
  };
  uint64_t seen = 0;
  auto collectNew = [&] {
    if (std::exchange(seen, treeChanges_) != treeChanges_) collect(collect, roots);
  };
  // Twice, for what the first callbacks have made; no more, since one could make itself anew for ever.
  for (size_t round = 0, told = 0; round < 2; ++round) {
    collectNew();
    for (; told < ending.size(); ++told) {
      if (!ending[told]) continue;  // a callback has ended it at once
      for (const Ref<Component>& component : std::vector<Ref<Component>>(ending[told]->components_)) {
        if (component) EndComponent(*component);
      }
    }
  }
  collectNew();
  std::set<std::vector<Ref<Object>>*> shrinking;  // lists of what stays that lose some
  for (const Ref<Object>& held : ending) {
    if (!held) continue;
    Object& object = *held;
    if (!object.parent_ && object.scene_) shrinking.insert(&object.scene_->roots_);
    if (object.parent_ && !object.parent_->IsDestroyed()) shrinking.insert(&object.parent_->children_);
    object.activeInTree_ = false;
    object.WorldMatrix();  // a late callback may still ask where it was
    for (const Ref<Component>& component : object.components_) {
      if (component) component->MarkDestroyed();
    }
    object.MarkDestroyed();
  }
  for (std::vector<Ref<Object>>* siblings : shrinking) {
    std::erase_if(*siblings, [](const Ref<Object>& object) { return !object; });
  }
  TreeChanged();
  for (const Ref<Object>& held : ending) {
    Object& object = *held.Memory();
    for (const Ref<Object>& child : object.children_) child.Memory()->parent_ = nullptr;
    object.parent_ = nullptr;
    object.scene_ = nullptr;
    object.children_.clear();
    for (const Ref<Component>& component : std::exchange(object.components_, {}))
      LetGoOfEnded(*component.Memory());
  }
}

void Scenes::DestroyRequested() {
  while (!toDestroy_.empty() || !componentsToDestroy_.empty()) {
    for (const Ref<Component>& component : std::exchange(componentsToDestroy_, {})) {
      if (component) component->DestroyNow();
    }
    End(std::exchange(toDestroy_, {}));
  }
  for (const auto& done : std::exchange(unloadWaiters_, {})) Guarded("after unloading", done);
}

void Scenes::DestroyEverything(bool withCallbacks) {
  isSilent_ = !withCallbacks;
  loads_.clear();
  std::vector<Ref<Object>> all = kept_->roots_;
  if (active_) all.insert(all.begin(), active_->roots_.begin(), active_->roots_.end());
  End(all);
  End(templates_);
  toDestroy_.clear();
  componentsToDestroy_.clear();
  active_ = nullptr;
}

}  // namespace engine
