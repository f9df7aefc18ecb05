#include <algorithm>
#include <tuple>

#include "engine/app.h"
#include "engine/draw/drawable.h"
#include "engine/physics/world.h"

namespace engine {

Physics::Physics() : native_(std::make_unique<Native>(*this)) {}
Physics::~Physics() = default;
Physics::Settings::Settings() { std::fill(std::begin(masks), std::end(masks), ~0u); }
Physics& Space() { return *App::Current().physics; }

void Physics::Step() { native_->Step(); }

void Physics::SetLayersMeet(int a, int b, bool meet) {
  for (auto [from, to] : {std::pair(a, b), std::pair(b, a)}) {
    uint32_t bit = uint32_t(1) << (to & 31);
    settings.masks[from & 31] = meet ? settings.masks[from & 31] | bit : settings.masks[from & 31] & ~bit;
  }
}

void Physics::IgnorePair(const Ref<Collider>& a, const Ref<Collider>& b, bool ignore) {
  Collider::Native* sides[] = {a->native_.get(), b->native_.get()};
  for (Collider::Native* side : sides) {
    if (side->number == 0) side->number = ++native_->numbers;
  }
  for (int i = 0; i < 2; ++i) {
    std::vector<uint32_t>& ignored = sides[i]->ignored;
    uint32_t other = sides[1 - i]->number;
    auto place = std::lower_bound(ignored.begin(), ignored.end(), other);
    bool isKnown = place != ignored.end() && *place == other;
    if (ignore && !isKnown) ignored.insert(place, other);
    if (!ignore && isKnown) ignored.erase(place);
    for (b2Fixture* fixture : sides[i]->fixtures) fixture->Refilter();
  }
}

namespace {

constexpr float kTouching = 1e-4f;  // a gap that is none: inside a shape, too, rounding can leave a tiny one

bool IsOn(const Collider::Native& collider, uint32_t layers) {
  return layers >> (collider.collider.object.Memory()->layer & 31) & 1;
}

// What a probe touches, in the order in which the colliders became active.
std::vector<Ref<Collider>> Touched(Physics::Native& native, const Probe& probe, uint32_t layers) {
  native.Update();
  uint32_t query = ++native.queries;
  std::vector<const Collider::Native*> found;
  native.VisitNear(probe.Bounds(), [&](b2Fixture& fixture) {
    const Collider::Native& collider = Owner(fixture);
    if (collider.foundBy == query || !IsOn(collider, layers)) return true;
    if (GapBetween(*fixture.GetShape(), fixture.GetBody()->GetTransform(), probe).distance > kTouching)
      return true;
    collider.foundBy = query;
    found.push_back(&collider);
    return true;
  });
  std::sort(found.begin(), found.end(), [](auto* a, auto* b) { return a->visit < b->visit; });
  std::vector<Ref<Collider>> colliders;
  for (const Collider::Native* one : found) colliders.push_back(&one->collider);
  return colliders;
}

// Where the probe first meets the shape on its way. It is moved on by the gap as long as there is one, which
// never jumps over anything convex.
std::optional<RayHit> Meeting(const b2Fixture& fixture, const Probe& probe, Vec2 direction, float distance) {
  constexpr int kMostSteps = 40;
  float way = 0;
  Vec2 normal = -direction;
  for (int i = 0; i < kMostSteps; ++i) {
    Gap gap = GapBetween(*fixture.GetShape(), fixture.GetBody()->GetTransform(), probe, direction * way);
    if (gap.distance <= kTouching) {
      if (i == 0) return RayHit{nullptr, probe.count == 1 ? probe.corners[0] : gap.point, normal, 0};
      return RayHit{nullptr, gap.normal == Vec2() ? probe.corners[0] + direction * way : gap.point, normal,
                    way};
    }
    normal = gap.normal;
    float approach = -Dot(direction, normal);
    if (approach <= 1e-6f) return std::nullopt;
    way += gap.distance / approach;
    if (way > distance) return std::nullopt;
  }
  return std::nullopt;
}

std::vector<RayHit> Met(Physics::Native& native, const Probe& probe, Vec2 direction, float distance,
                        uint32_t layers) {
  native.Update();
  direction = direction.Normalized();
  std::vector<std::pair<uint32_t, RayHit>> found;
  native.VisitNear(probe.Bounds(direction * distance), [&](b2Fixture& fixture) {
    const Collider::Native& collider = Owner(fixture);
    if (!IsOn(collider, layers)) return true;
    std::optional<RayHit> hit = Meeting(fixture, probe, direction, distance);
    if (!hit) return true;
    hit->collider = &collider.collider;
    auto known =
        std::find_if(found.begin(), found.end(), [&](auto& one) { return one.first == collider.visit; });
    if (known == found.end()) found.push_back({collider.visit, *hit});
    else if (hit->distance < known->second.distance) known->second = *hit;
    return true;
  });
  std::sort(found.begin(), found.end(), [](const auto& a, const auto& b) {
    return std::tie(a.second.distance, a.first) < std::tie(b.second.distance, b.first);
  });
  std::vector<RayHit> hits;
  for (const auto& [visit, hit] : found) hits.push_back(hit);
  return hits;
}

RayHit First(const std::vector<RayHit>& hits) { return hits.empty() ? RayHit() : hits.front(); }

// Sibling numbers from the root down: the order of the tree.
std::vector<int> PlaceInTree(const Object& object) {
  std::vector<int> place;
  for (const Object* at = &object; at; at = at->Parent().Get()) place.push_back(at->SiblingIndex());
  std::reverse(place.begin(), place.end());
  return place;
}

}  // namespace

std::vector<Ref<Collider>> Physics::AllAt(Vec2 point, uint32_t layers) const {
  std::vector<Ref<Collider>> found = Touched(*native_, Probe::Circle(point, 0), layers);
  if (found.size() < 2) return found;
  // As it is drawn: by sorting layer and order, then the far ones first, then along the tree.
  using Drawn = std::tuple<int, int, float, std::vector<int>>;
  std::vector<std::pair<Drawn, Ref<Collider>>> order;
  for (const Ref<Collider>& collider : found) {
    const Object& object = *collider->object;
    Ref<Drawable> drawable = object.Get<Drawable>();
    order.push_back({{drawable ? drawable->sortingLayer : 0, drawable ? drawable->sortingOrder : 0,
                      -object.Position().z, PlaceInTree(object)},
                     collider});
  }
  std::stable_sort(order.begin(), order.end(),
                   [](const auto& a, const auto& b) { return b.first < a.first; });
  for (size_t i = 0; i < order.size(); ++i) found[i] = order[i].second;
  return found;
}

Ref<Collider> Physics::At(Vec2 point, uint32_t layers) const {
  std::vector<Ref<Collider>> all = AllAt(point, layers);
  return all.empty() ? nullptr : all.front();
}

std::vector<Ref<Collider>> Physics::InCircle(Vec2 center, float radius, uint32_t layers) const {
  return Touched(*native_, Probe::Circle(center, radius), layers);
}
std::vector<Ref<Collider>> Physics::InBox(Vec2 center, Vec2 size, float degrees, uint32_t layers) const {
  return Touched(*native_, Probe::Box(center, size, degrees), layers);
}

std::vector<RayHit> Physics::RayAll(Vec2 from, Vec2 direction, float distance, uint32_t layers) const {
  return Met(*native_, Probe::Circle(from, 0), direction, distance, layers);
}
RayHit Physics::Ray(Vec2 from, Vec2 direction, float distance, uint32_t layers) const {
  return First(RayAll(from, direction, distance, layers));
}
RayHit Physics::CircleCast(Vec2 from, float radius, Vec2 direction, float distance, uint32_t layers) const {
  return First(Met(*native_, Probe::Circle(from, radius), direction, distance, layers));
}
RayHit Physics::BoxCast(Vec2 from, Vec2 size, float degrees, Vec2 direction, float distance,
                        uint32_t layers) const {
  return First(Met(*native_, Probe::Box(from, size, degrees), direction, distance, layers));
}

}  // namespace engine
