// What tells the player of things beyond the screen, and of points.
#pragma once

#include <array>

#include "games/plane_dodge/items.h"

namespace plane {

// Shows at the field's edge where the oldest item of each kind is, while it can't be seen.
class FollowIcons : public Latest<FollowIcons> {
 public:
  Ref<Object> missileIcon, pointIcon, bonusIcon;  // below the field; they look up, and turn towards the item
  Ref<Object> field;  // the part of the screen in which the plane flies: on the canvas, below its root
  float margin = 70;  // of an icon's middle from the edge, in canvas units

  void AssignLast(ObjectTypeSpawn kind, const Ref<Object>& item) { Items(kind).push_back(item); }
  void RemoveElement(ObjectTypeSpawn kind, const Ref<Object>& item) { std::erase(Items(kind), item); }
  void OnLateFrame() override;

 private:
  std::vector<Ref<Object>>& Items(ObjectTypeSpawn kind) { return items_[size_t(kind)]; }
  void Follow(ObjectTypeSpawn kind, const Ref<Object>& icon);
  std::array<std::vector<Ref<Object>>, 3> items_;
};

// "+10" for a moment.
class Plus10Text : public Latest<Plus10Text> {
 public:
  void Show(int value);
  void OnCreate() override;
  void OnDisable() override;

 private:
  Routine Fade();
  Color color_;
  Ref<Task> fading_;
};

}  // namespace plane
