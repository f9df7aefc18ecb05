#include "engine/draw/drawing_order.h"

#include <unordered_map>

#include "engine/app.h"

namespace engine {

namespace {

enum Role : uint8_t {
  kNothing,
  kDrawable = 1,
  kSprite = 2,
  kMask = 4,
  kCanvas = 8,
  kGroup = 16,
  kCamera = 32,
  kSpriteMask = 64
};

// What a class is to the order: found out once, since the question is slow.
uint8_t RoleOf(Component& component) {
  static thread_local std::unordered_map<const Type*, uint8_t> roles;
  auto [entry, isNew] = roles.try_emplace(&component.GetType(), kNothing);
  if (isNew) {
    entry->second = uint8_t(
        (dynamic_cast<Drawable*>(&component) ? kDrawable : 0) |
        (dynamic_cast<SpriteView*>(&component) ? kSprite : 0) |
        (dynamic_cast<Mask*>(&component) ? kMask : 0) | (dynamic_cast<Canvas*>(&component) ? kCanvas : 0) |
        (dynamic_cast<Group*>(&component) ? kGroup : 0) | (dynamic_cast<Camera*>(&component) ? kCamera : 0) |
        (dynamic_cast<SpriteMask*>(&component) ? kSpriteMask : 0));
  }
  return entry->second;
}

uint64_t Biased(int value) { return uint64_t(std::clamp(value, -32768, 32767) + 32768); }

// Far things first: their depth is greater.
uint64_t KeyOf(int layer, int order, float depth) {
  uint32_t bits = std::bit_cast<uint32_t>(depth + 0.0f);  // a negative zero is a zero
  bits = bits & 0x80000000u ? ~bits : bits | 0x80000000u;
  return Biased(layer) << 48 | Biased(order) << 32 | uint32_t(~bits);
}

bool HasOwnOrder(const Canvas& canvas) { return canvas.overridesSorting && canvas.IsEnabled(); }

}  // namespace

bool DrawingOrder::Watched::IsAsItWas() const {
  return hadOwnOrder == HasOwnOrder(*canvas) && hadCamera == bool(canvas->camera);
}

void DrawingOrder::Walk(const Object& object, const Surroundings& around) {
  if (!object.IsActive()) return;
  uint8_t role = kNothing;
  for (const Ref<Component>& component : object.Components()) {
    if (component) role |= RoleOf(*component);
  }
  if (role == kNothing) {
    for (const Ref<Object>& child : object.Children()) Walk(*child.Memory(), around);
    return;
  }

  Surroundings inside = around;
  for (const Ref<Component>& held : object.Components()) {
    if (!held) continue;
    Component* component = held.Get();
    uint8_t is = RoleOf(*component);
    if (is & kCamera) cameras_.push_back(static_cast<Camera*>(component));
    if (is & kSpriteMask) masks_.push_back(static_cast<SpriteMask*>(component));
    if (is & kGroup) {
      groups_.push_back({static_cast<Group*>(component), inside.group});
      inside.group = int(groups_.size()) - 1;
    }
    if (is & kCanvas) {
      auto* canvas = static_cast<Canvas*>(component);
      canvases_.push_back({canvas, HasOwnOrder(*canvas), bool(canvas->camera)});
      if (!inside.root) inside.root = canvas;
      else if (!HasOwnOrder(*canvas)) continue;
      sheets_.push_back({canvas, inside.root, {}, {}});
      for (const MaskAbove* above = inside.masks; above; above = above->next) {
        sheets_.back().masks.push_back(above->mask);
      }
      inside.sheet = int(sheets_.size()) - 1;
      (inside.root->camera ? world_ : overlays_)
          .push_back({0, nextPlace_++, inside.sheet, inside.group, nullptr, &object, nullptr});
    }
  }
  MaskAbove mask{nullptr, inside.masks};
  for (const Ref<Component>& held : object.Components()) {
    if (!held) continue;
    uint8_t is = RoleOf(*held);
    if (!(is & kDrawable)) continue;
    auto* drawable = static_cast<Drawable*>(held.Get());
    if (is & kMask) {
      mask.mask = drawable;
      inside.masks = &mask;
    }
    if (inside.sheet >= 0) {
      sheets_[size_t(inside.sheet)].elements.push_back({drawable, inside.group, false});
    } else {
      world_.push_back({0, nextPlace_++, -1, inside.group, drawable, &object,
                        is & kSprite ? static_cast<SpriteView*>(drawable) : nullptr});
    }
  }
  for (const Ref<Object>& child : object.Children()) Walk(*child.Memory(), inside);
  if (inside.sheet < 0) return;
  for (size_t i = object.Components().size(); i-- > 0;) {
    const Ref<Component>& held = object.Components()[i];
    if (held && (RoleOf(*held) & kDrawable)) {
      sheets_[size_t(inside.sheet)].elements.push_back(
          {static_cast<Drawable*>(held.Get()), inside.group, true});
    }
  }
}

void DrawingOrder::Rebuild() {
  world_.clear();
  overlays_.clear();
  sheets_.clear();
  canvases_.clear();
  groups_.clear();
  cameras_.clear();
  masks_.clear();
  nextPlace_ = 0;
  const Scenes& scenes = Stage();
  for (const Ref<Scene>& scene : {scenes.Active(), scenes.Kept()}) {
    if (!scene) continue;
    for (const Ref<Object>& root : scene->Roots()) Walk(*root.Memory(), {});
  }
}

void DrawingOrder::Sort(std::vector<Place>& places) {
  bool isSorted = true;
  Place last{};
  int lastLayer = 0, lastOrder = 0;
  float lastDepth = 0;
  uint64_t key = KeyOf(0, 0, 0);
  for (Place& place : places) {
    float depth = place.object->WorldMatrix().origin.z;
    int layer, order;
    if (place.sheet >= 0) {
      const Sheet& sheet = sheets_[size_t(place.sheet)];
      layer = int(std::max(sheet.canvas->layer, sheet.root->layer)), order = sheet.canvas->sortingOrder;
    } else {
      layer = place.drawable->sortingLayer, order = place.drawable->sortingOrder;
    }
    if (layer != lastLayer || order != lastOrder || depth != lastDepth) {
      key = KeyOf(layer, order, depth);
      lastLayer = layer, lastOrder = order, lastDepth = depth;
    }
    place.key = key;
    isSorted = isSorted && !(place < last);
    last.key = key, last.tree = place.tree;
  }
  if (!isSorted) std::sort(places.begin(), places.end());
}

void DrawingOrder::Update() {
  uint64_t changes = Stage().TreeChanges();
  bool isCurrent = changes == treeChanges_ && std::all_of(canvases_.begin(), canvases_.end(),
                                                          [](const Watched& c) { return c.IsAsItWas(); });
  if (!isCurrent) {
    Rebuild();
    treeChanges_ = changes;
  }
  for (GroupState& state : groups_) {
    const Group& group = *state.group;
    bool isFree = group.ignoresParents || state.parent < 0;
    bool counts = group.IsEnabled();
    state.alpha = (counts ? group.alpha : 1) * (isFree && counts ? 1 : Opacity(state.parent));
    state.takesTouches =
        (!counts || group.takesTouches) && ((isFree && counts) || LetsTouchesIn(state.parent));
  }
  Sort(world_);
  Sort(overlays_);
}

}  // namespace engine
