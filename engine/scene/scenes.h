// Scenes: which objects exist now. One ordinary scene stands at a time, or none; beside it stand the kept
// objects.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/event.h"
#include "engine/scene/component.h"
#include "engine/scene/object.h"

namespace engine {

class Package;

// A set of root objects that come and go together.
class Scene : public Shared {
 public:
  const std::string& Name() const { return name_; }
  // Including inactive ones, in document order.
  const std::vector<Ref<Object>>& Roots() const { return roots_; }

 private:
  friend class Scenes;
  friend class Object;
  std::string name_;
  std::vector<Ref<Object>> roots_;
};

// A scene on its way. Wait until isDone, or subscribe to onDone.
class SceneLoad : public Shared {
 public:
  float progress = 0;           // 0.9 when it is ready to be activated, 1 when it stands
  bool allowActivation = true;  // false holds the switch back
  bool isDone = false;
  std::string error;  // why it failed; the present scene stays
  Event<> onDone;

 private:
  friend class Scenes;
  std::string name_;
  Ref<Package> package_;
  std::shared_ptr<const Data> content_;
  uint64_t startFrame_ = 0;
};

class Scenes {
 public:
  Scenes();
  ~Scenes();

  // Names are looked up in this package: the running game's. In the order in which the package lists them.
  void SetHome(const Ref<Package>& package);
  const Ref<Package>& Home() const { return home_; }
  std::vector<std::string> Names() const;

  // Replaces the scene at the start of the next frame. An unknown name is logged, changes nothing and returns
  // false.
  bool Load(const std::string& name);
  void Reload();
  Ref<SceneLoad> LoadAsync(const std::string& name);
  // Ends the ordinary scene and leaves none. `done` is called once it is gone, also when there was none.
  void Unload(std::function<void()> done = {});
  // The ordinary scene, or none.
  const Ref<Scene>& Active() const { return active_; }
  const Ref<Scene>& Kept() const { return kept_; }

  Event<const std::string&> onLoaded;  // after the scene's OnCreate and OnEnable, before its first OnStart
  Event<const std::string&> onUnloaded;
  Event<> onFailed;  // a scene can't be read or built: the present one stays

  // --- Finding, in hierarchy order: the ordinary scene first, then kept objects ---
  template <class T>
  Ref<T> Find(bool alsoInactive = false) const;
  template <class T>
  std::vector<Ref<T>> FindAll(bool alsoInactive = false) const;
  // Also templates that are loaded.
  template <class T>
  std::vector<Ref<T>> FindAllLoaded() const;
  // The same for a kind that is known by its test.
  using Kind = bool (*)(const Component&);
  Ref<Component> FindKind(Kind isOfKind, bool alsoInactive) const;
  std::vector<Ref<Component>> FindAllOfKind(Kind isOfKind, bool alsoInactive, bool alsoTemplates) const;
  // Active objects: by name ("Board") or by path ("/Tower/Rope").
  Ref<Object> FindObject(std::string_view name) const;
  Ref<Object> FindTagged(std::string_view tag) const;
  void Visit(bool alsoInactive, const std::function<bool(Object&)>& visit) const;  // until it returns true

  // --- For the stage ---
  // Grows whenever an object or component comes, goes, moves in the tree or is switched on or off with its
  // object: what was gathered from the tree holds until then.
  uint64_t TreeChanges() const { return treeChanges_; }
  void TreeChanged() { ++treeChanges_; }
  void BeginFrame();  // finishes loads
  void StartNew();    // OnStart of all that wait for it
  void Call(Component::Callback callback, void (Component::*method)());
  void Broadcast(const std::function<void(Component&)>& call);  // every component of an active object
  void DestroyRequested();
  void DestroyEverything(bool withCallbacks = true);
  size_t ObjectCount() const;  // with templates and inactive ones
  void AddTemplate(const Ref<Object>& root);

 private:
  friend class Object;
  friend class Component;
  void Activate(Component& component);  // created, enabled, listed for frames
  void Deactivate(Component& component);
  void Activate(SceneLoad& load);
  void End(const std::vector<Ref<Object>>& roots);
  void EndComponent(Component& component);
  Ref<Scene> SceneForNew();

  // Components with one callback, in their order. Switched-off ones are dropped when the list is next gone
  // through.
  struct List {
    std::vector<Ref<Component>> items;
    bool isSorted = true;
  };
  void Sort(std::vector<Ref<Component>>& components);
  Ref<Package> home_;
  Ref<Scene> active_, kept_;
  std::vector<Ref<SceneLoad>> loads_;
  std::map<Component::Callback, List> lists_;
  std::vector<Ref<Component>> toStart_;
  std::vector<Ref<Object>> toDestroy_;
  std::vector<Ref<Component>> componentsToDestroy_;
  std::vector<Ref<Object>> templates_;
  uint64_t treeChanges_ = 0;
  std::vector<std::function<void()>> unloadWaiters_;
  bool isSilent_ = false;  // things end without being told
};

namespace detail {

template <class T>
bool IsA(const Component& component) {
  return dynamic_cast<const T*>(&component);
}
template <class T>
std::vector<Ref<T>> AllAs(const std::vector<Ref<Component>>& found) {
  std::vector<Ref<T>> all;
  for (const Ref<Component>& one : found) all.push_back(static_cast<T*>(one.Get()));
  return all;
}

}  // namespace detail

template <class T>
Ref<T> Scenes::Find(bool alsoInactive) const {
  return static_cast<T*>(FindKind(detail::IsA<T>, alsoInactive).Get());
}

template <class T>
std::vector<Ref<T>> Scenes::FindAll(bool alsoInactive) const {
  return detail::AllAs<T>(FindAllOfKind(detail::IsA<T>, alsoInactive, false));
}

template <class T>
std::vector<Ref<T>> Scenes::FindAllLoaded() const {
  return detail::AllAs<T>(FindAllOfKind(detail::IsA<T>, true, true));
}

}  // namespace engine
