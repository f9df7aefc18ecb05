// Components give an object its behaviour: the values that a scene sets, the callbacks it needs, and its
// routines.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/core/ref.h"
#include "engine/scene/object.h"
#include "engine/scene/routine.h"
#include "engine/scene/types.h"

namespace engine {

struct Touch;
struct Contact;
class Collider;
class Clip;

class Component : public Shared {
 public:
  Ref<Object> object;  // that carries this component; set by the stage before OnCreate

  // A component that is switched off gets no frames, touches and contacts and is not drawn; its routines go
  // on.
  bool IsEnabled() const { return enabled_; }
  void SetEnabled(bool enabled);
  // Switched on, on an active object.
  bool IsActive() const { return enabled_ && object && object->IsActive(); }

  // Components start, and get their frames, in ascending order; equal ones in the order in which they were
  // switched on: at first that of the document. Scenes set it as "order".
  int order = 0;

  // Who answers the calls that scenes bind to this component: another one, where this is a copy that ends at
  // once.
  virtual Ref<Component> WhoAnswers() { return this; }

  // --- Other components ---
  template <class T>
  Ref<T> Get() const {
    return object->Get<T>();
  }
  template <class T>
  Ref<T> Add() {
    return object->Add<T>();
  }

  // Takes this component off its object: at the end of the frame, or inside the call.
  void Destroy();
  void DestroyNow();

  // --- Work that takes time ---
  Ref<Task> Run(Routine routine);
  Ref<Task> Run(std::function<Routine()> routine);  // a lambda that is a routine
  // Calls back after so many seconds of game time (0: next frame), unless the object ends or is switched off
  // first.
  Ref<Task> After(double seconds, std::function<void()> action);
  Ref<Task> Every(double seconds, std::function<void()> action);
  void StopRoutines();
  // A sound, once, at full volume unless told otherwise.
  void Play(const Ref<Clip>& clip, float volume = 1);

  // --- Callbacks: override what is needed; a class that does not is not asked ---
  // Inside the call that creates an active object (of a scene: all of them, in document order, before any
  // OnStart); for an inactive object at its first activation.
  virtual void OnCreate() {}
  virtual void OnEnable() {}       // right after OnCreate, and whenever it becomes active again
  virtual void OnStart() {}        // once, before its first frame
  virtual void OnFrame() {}        // 60 times a second
  virtual void OnLateFrame() {}    // after the frame's routines and tweens
  virtual void OnPhysicsStep() {}  // before each step of physics
  virtual void OnDisable() {}
  virtual void OnDestroy() {}
  virtual void OnPause(bool paused) { (void)paused; }    // the window was minimised or hidden, or is back
  virtual void OnFocus(bool focused) { (void)focused; }  // at the same moments as OnPause
  virtual void OnAway(bool away) { (void)away; }         // the player turned to another window, or is back
  virtual void OnQuit() {}                               // the program ends; the scene still stands
  virtual void OnValuesChanged() {}  // the scene's values have been set; also after copying

  // Touches go to the topmost thing under the pointer that takes touches, and from there up to the first
  // object that has the callback. Release, tap and drags follow the press.
  virtual void OnPress(const Touch&) {}
  virtual void OnRelease(const Touch&) {}  // wherever the pointer is by then
  virtual void OnTap(const Touch&) {}      // released over the same object
  virtual void OnDragBegin(const Touch&) {}
  virtual void OnDrag(const Touch&) {}
  virtual void OnDragEnd(const Touch&) {}
  virtual void OnDrop(const Touch&) {}  // something dragged was released over this
  virtual void OnPointerEnter(const Touch&) {}
  virtual void OnPointerExit(const Touch&) {}
  virtual void OnScroll(const Touch&) {}  // wheel
  virtual void OnSelect() {}
  virtual void OnDeselect() {}
  // The back key belongs to the topmost thing on the screen that wants it, whether it reacts or not. False
  // leaves it to what lies below.
  virtual bool OnBackKey() { return false; }

  // Delivered after the physics step, so they may create, destroy and move bodies.
  virtual void OnContactBegin(const Contact&) {}
  virtual void OnContactEnd(const Contact&) {}
  virtual void OnTriggerEnter(const Contact&) {}
  virtual void OnTriggerExit(const Contact&) {}

  using Callback = uint32_t;
  static constexpr Callback kFrame = 1, kLateFrame = 2, kPhysicsStep = 4, kPress = 8, kRelease = 16,
                            kTap = 32, kDragBegin = 64, kDrag = 128, kDragEnd = 256, kDrop = 512,
                            kPointerEnter = 1024, kPointerExit = 2048, kScroll = 4096, kSelect = 8192,
                            kContacts = 16384, kTriggers = 32768, kBack = 65536;
  bool Has(Callback callback) const { return type_->callbacks & callback; }
  const Type& GetType() const { return *type_; }

 private:
  friend class Object;
  friend class Scenes;
  friend class Routines;
  friend class ObjectCopier;
  friend class SceneBuilder;
  const Type* type_ = nullptr;
  bool enabled_ = true;
  bool created_ = false, active_ = false, started_ = false, ended_ = false, hasRoutines_ = false;
  uint32_t listed_ = 0;  // in which of the stage's lists it stands
};

namespace detail {

// Whether T or an ancestor below Component overrides a callback. A private override counts: it can't be named
// here.
#define ENGINE_HAS(T, Name)                                                   \
  [] {                                                                        \
    if constexpr (requires { &T::Name; }) {                                   \
      return !std::is_same_v<decltype(&T::Name), decltype(&Component::Name)>; \
    } else return true;                                                       \
  }()

template <class T>
constexpr uint32_t CallbacksOf() {
  using C = Component;
  return (ENGINE_HAS(T, OnFrame) ? C::kFrame : 0u) | (ENGINE_HAS(T, OnLateFrame) ? C::kLateFrame : 0u) |
         (ENGINE_HAS(T, OnPhysicsStep) ? C::kPhysicsStep : 0u) | (ENGINE_HAS(T, OnPress) ? C::kPress : 0u) |
         (ENGINE_HAS(T, OnRelease) ? C::kRelease : 0u) | (ENGINE_HAS(T, OnTap) ? C::kTap : 0u) |
         (ENGINE_HAS(T, OnDragBegin) ? C::kDragBegin : 0u) | (ENGINE_HAS(T, OnDrag) ? C::kDrag : 0u) |
         (ENGINE_HAS(T, OnDragEnd) ? C::kDragEnd : 0u) | (ENGINE_HAS(T, OnDrop) ? C::kDrop : 0u) |
         (ENGINE_HAS(T, OnPointerEnter) ? C::kPointerEnter : 0u) |
         (ENGINE_HAS(T, OnPointerExit) ? C::kPointerExit : 0u) | (ENGINE_HAS(T, OnScroll) ? C::kScroll : 0u) |
         (ENGINE_HAS(T, OnSelect) || ENGINE_HAS(T, OnDeselect) ? C::kSelect : 0u) |
         (ENGINE_HAS(T, OnContactBegin) || ENGINE_HAS(T, OnContactEnd) ? C::kContacts : 0u) |
         (ENGINE_HAS(T, OnTriggerEnter) || ENGINE_HAS(T, OnTriggerExit) ? C::kTriggers : 0u) |
         (ENGINE_HAS(T, OnBackKey) ? C::kBack : 0u);
}
#undef ENGINE_HAS

template <class T>
Type& Describe() {
  Type& type = Types::Entry(typeid(T));
  type.callbacks = CallbacksOf<T>();
  if constexpr (std::is_default_constructible_v<T>) {
    type.create = [] { return Ref<Component>(new T()); };
  }
  return type;
}

template <class T>
const Type& TypeOf() {
  static const Type& type = Types::Find(typeid(T)) ? *Types::Find(typeid(T)) : Describe<T>();
  return type;
}

}  // namespace detail

template <class T>
Ref<T> Object::Add() {
  return Ref<T>(static_cast<T*>(Add(detail::TypeOf<T>()).Get()));
}

template <class T>
Ref<T> Object::Get() const {
  for (const Ref<Component>& component : components_) {
    if (T* found = dynamic_cast<T*>(component.Get())) return found;
  }
  return nullptr;
}

template <class T>
std::vector<Ref<T>> Object::GetAll() const {
  std::vector<Ref<T>> found;
  for (const Ref<Component>& component : components_) {
    if (T* one = dynamic_cast<T*>(component.Get())) found.push_back(one);
  }
  return found;
}

template <class T>
Ref<T> Object::GetBelow(bool alsoInactive) const {
  Ref<T> found;
  VisitBelow(alsoInactive, [&](const Object& object) { return bool(found = object.Get<T>()); });
  return found;
}

template <class T>
std::vector<Ref<T>> Object::GetAllBelow(bool alsoInactive) const {
  std::vector<Ref<T>> found;
  VisitBelow(alsoInactive, [&](const Object& object) {
    for (const Ref<Component>& component : object.components_) {
      if (T* one = dynamic_cast<T*>(component.Get())) found.push_back(one);
    }
    return false;
  });
  return found;
}

template <class T>
Ref<T> Object::GetAbove() const {
  for (const Object* object = this; object; object = object->parent_) {
    if (Ref<T> found = object->Get<T>()) return found;
  }
  return nullptr;
}

}  // namespace engine
