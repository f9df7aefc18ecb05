// Objects: a tree of named things, each with a place in its parent and components that give it behaviour.
// World things and screen elements stand in the same tree and are drawn in one order.
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/math.h"
#include "engine/core/matrix.h"
#include "engine/core/ref.h"

namespace engine {

class Component;
class Package;
class Scene;
struct Argument;
struct Type;

// Where a rectangle stands in its parent's: the anchors are fractions of the parent (0, 0 is its lower left
// corner), the object's position is its pivot's distance from the point between them, and its size adds to
// the anchors' distance.
struct Anchors {
  Vec2 min{0.5f, 0.5f}, max{0.5f, 0.5f}, pivot{0.5f, 0.5f}, size;
  bool operator==(const Anchors&) const = default;
};

class Object : public Shared {
 public:
  // A new, active, empty object; without a parent it is a root of the active scene.
  static Ref<Object> Create(std::string name, const Ref<Object>& parent = nullptr);

  const std::string& Name() const { return name_; }
  void SetName(std::string name) { name_ = std::move(name); }
  std::string Path() const;  // "/Tower/Rope"

  std::string tag;  // a word that finds it: FindTagged("Ball")
  int layer = 0;    // 0 to 31, for collision masks

  // --- On and off ---
  bool IsActive() const { return activeInTree_; }    // this and all its parents
  bool IsActiveSelf() const { return activeSelf_; }  // its own switch
  void SetActive(bool active);                       // callbacks run inside the call

  // --- The tree ---
  Ref<Object> Parent() const { return parent_; }
  Ref<Object> Root();
  // A kept place leaves the object where it is in the world, otherwise it keeps its place values. New
  // children come last.
  void SetParent(const Ref<Object>& parent, bool keepPlace = true);
  const std::vector<Ref<Object>>& Children() const { return children_; }
  int ChildCount() const { return int(children_.size()); }
  Ref<Object> Child(int index) const;  // throws std::out_of_range
  Ref<Object> Child(
      std::string_view path) const;  // "Panel/Label", also inactive ones; none when there is none
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  void MoveToFront() { SetSiblingIndex(1 << 30); }  // drawn last
  void MoveToBack() { SetSiblingIndex(0); }
  bool IsInside(const Object* ancestor) const;  // also when it is the ancestor itself

  // --- Components ---
  template <class T>
  Ref<T> Add();  // component.h
  Ref<Component> Add(const Type& type);
  const std::vector<Ref<Component>>& Components() const { return components_; }
  // The first of a kind (its class or an ancestor of it), or none.
  template <class T>
  Ref<T> Get() const;
  template <class T>
  std::vector<Ref<T>> GetAll() const;
  // In this object and everything below it, in document order.
  template <class T>
  Ref<T> GetBelow(bool alsoInactive = true) const;
  template <class T>
  std::vector<Ref<T>> GetAllBelow(bool alsoInactive = true) const;
  // In this object and its parents, nearest first.
  template <class T>
  Ref<T> GetAbove() const;

  // --- Place: position (y up), turn in degrees (counter-clockwise about z), scale ---
  Vec3 LocalPosition() const;
  void SetLocalPosition(Vec3 position);
  Vec3 Position() const { return WorldMatrix().origin; }
  void SetPosition(Vec3 position);
  void Move(Vec3 distance) { SetLocalPosition(LocalPosition() + distance); }
  Vec3 LocalAngles() const { return angles_; }
  void SetLocalAngles(Vec3 degrees);
  float LocalAngle() const { return angles_.z; }
  void SetLocalAngle(float degrees) { SetLocalAngles({angles_.x, angles_.y, degrees}); }
  Vec3 Angles() const { return WorldMatrix().Angles(); }
  float Angle() const { return Angles().z; }
  void SetAngle(float degrees);
  void Turn(float degrees) { SetLocalAngle(angles_.z + degrees); }
  Vec3 LocalScale() const { return scale_; }
  void SetLocalScale(Vec3 scale);
  void SetLocalScale(float scale) { SetLocalScale({scale, scale, scale}); }
  Vec3 Scale() const { return WorldMatrix().Scale(); }
  const Matrix& WorldMatrix() const { return worldIsValid_ ? world_ : MakeWorldMatrix(); }
  // Changes whenever this object or anything above it, up to but without `end`, is moved, turned, scaled,
  // resized or put elsewhere: whoever keeps what follows from places need not compare the places.
  uint64_t PlaceStamp(const Object* end = nullptr) const;
  Vec3 ToWorld(Vec3 local) const { return WorldMatrix() * local; }
  Vec3 ToLocal(Vec3 world) const { return WorldMatrix().Inverse() * world; }

  // --- Rectangles: screen elements ---
  bool HasRect() const { return hasRect_; }
  const Anchors& GetAnchors() const { return anchors_; }
  void SetAnchors(const Anchors& anchors);  // makes it a rectangle
  Vec2 AnchoredPosition() const { return place_.xy(); }
  void SetAnchoredPosition(Vec2 position);
  Vec2 Size() const;  // of its rectangle, in its own units
  void SetSize(Vec2 size);
  Rect LocalRect() const;               // around its pivot
  std::array<Vec3, 4> Corners() const;  // in the world, from the lower left, clockwise
  Rect WorldBounds() const;             // of those corners

  // --- Copies ---
  // A copy of this object (live or a template) with all below it; references between its parts point to the
  // copy's parts. Its name ends in "(Clone)". Without a parent it is a root of the active scene. Active ones
  // are created inside the call.
  Ref<Object> Copy(const Ref<Object>& parent = nullptr) const;
  Ref<Object> CopyAt(Vec3 position, const Ref<Object>& parent = nullptr) const;  // a world position
  bool IsTemplate() const;

  // --- End ---
  void Destroy();     // at the end of this frame; until then it lives on
  void DestroyNow();  // inside the call
  // Roots only: survives the change of scenes.
  void KeepAcrossScenes();
  bool IsKept() const;

  // Calls the method of that name on every component that has it; an error is logged when none has.
  void Send(std::string_view method);
  void Send(std::string_view method, const Argument& argument);

  const Ref<Scene>& GetScene() const;  // none for templates and what they hold

 private:
  friend class Scene;
  friend class Scenes;
  friend class SceneBuilder;
  friend class Component;
  friend class ObjectCopier;
  Object() = default;
  ~Object() override;

  std::string name_;
  Object* parent_ = nullptr;
  uint64_t placeStamp_ = 0;
  std::vector<Ref<Object>> children_;
  std::vector<Ref<Component>> components_;
  Ref<Scene> scene_;

  Vec3 place_;  // local position; for a rectangle its distance from the anchors
  Vec3 angles_, scale_{1, 1, 1};
  Anchors anchors_;
  bool hasRect_ = false;
  bool activeSelf_ = true, activeInTree_ = false, destroyRequested_ = false;
  mutable bool worldIsValid_ = false;
  mutable Matrix world_;

  const Matrix& MakeWorldMatrix() const;
  void Attach(const Ref<Object>& parent);
  void PlaceChanged();
  void ForgetWorld();
  void UpdateActive(bool parentActive);
  template <class Visit>
  bool VisitBelow(bool alsoInactive, const Visit& visit) const {  // until visit returns true
    if (visit(*this)) return true;
    for (size_t i = 0; i < children_.size(); ++i) {
      const Object& child = *children_[i].Memory();
      if ((alsoInactive || child.activeSelf_) && child.VisitBelow(alsoInactive, visit)) return true;
    }
    return false;
  }
};

}  // namespace engine
