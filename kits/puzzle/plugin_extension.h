// One part of a place or scale at a time, and chance around a value.
#pragma once

#include "kits/puzzle/settings.h"

namespace puzzle {

struct PluginExtension {
  using Thing = Ref<Object>;
  static Vec3 WithX(Vec3 v, float x) { return {x, v.y, v.z}; }
  static Vec3 WithY(Vec3 v, float y) { return {v.x, y, v.z}; }
  static Vec3 WithZ(Vec3 v, float z) { return {v.x, v.y, z}; }

  // In the world.
  static void SetX(const Thing& o, float x) { o->SetPosition(WithX(o->Position(), x)); }
  static void SetY(const Thing& o, float y) { o->SetPosition(WithY(o->Position(), y)); }
  static void SetZ(const Thing& o, float z) { o->SetPosition(WithZ(o->Position(), z)); }
  static void SetPosition2D(const Thing& o, Vec2 place) { o->SetPosition({place, o->Position().z}); }
  // In its parent.
  static void SetLocalX(const Thing& o, float x) { o->SetLocalPosition(WithX(o->LocalPosition(), x)); }
  static void SetLocalY(const Thing& o, float y) { o->SetLocalPosition(WithY(o->LocalPosition(), y)); }
  static void SetLocalZ(const Thing& o, float z) { o->SetLocalPosition(WithZ(o->LocalPosition(), z)); }
  static void MoveLocalX(const Thing& o, float x) { o->Move({x, 0}); }
  static void MoveLocalY(const Thing& o, float y) { o->Move({0, y}); }
  static void MoveLocalZ(const Thing& o, float z) { o->Move({0, 0, z}); }
  static void MoveLocalXYZ(const Thing& o, float x, float y, float z) { o->Move({x, y, z}); }
  static void SetLocalScaleX(const Thing& o, float x) { o->SetLocalScale(WithX(o->LocalScale(), x)); }
  static void SetLocalScaleY(const Thing& o, float y) { o->SetLocalScale(WithY(o->LocalScale(), y)); }
  static void SetLocalScaleZ(const Thing& o, float z) { o->SetLocalScale(WithZ(o->LocalScale(), z)); }

  // Its y axis points at the target when `offset` is 0; degrees.
  static void LookAt2D(const Thing& o, Vec3 target, float offset = 0) {
    o->SetAngle((target - o->Position()).xy().AngleDegrees() + offset - 90);
  }
  static void LookAt2D(const Thing& o, const Thing& target, float offset = 0) {
    LookAt2D(o, target->Position(), offset);
  }
  static void SetColorAlpha(const Ref<Drawable>& graphic, float alpha) { graphic->color.a = alpha; }
  static void Times(int count, const std::function<void()>& action) {
    for (int i = 0; i < count; ++i) action();
  }
  static void DestroyIfExist(const Ref<Component>& component) {
    if (component) component->object->Destroy();
  }

  static float Delta(float value, float delta) { return value + Dice().Float(-delta, delta); }
  static float DeltaPercent(float value, float percent) { return Delta(value, value * percent); }
  // The same seed gives the same order.
  template <class T>
  static void Shuffle(std::vector<T>& list, std::optional<int> seed = {}) {
    Random seeded(seed ? uint64_t(*seed) : Dice().Next());
    seeded.Shuffle(list);
  }
};

}  // namespace puzzle
