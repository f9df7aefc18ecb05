// Which colliders touch, and how their components hear of it.
#include <tuple>

#include "engine/app.h"
#include "engine/physics/world.h"

namespace engine {

namespace {

constexpr uint64_t kTriggerKey = uint64_t(1) << 63;

uint64_t KeyOf(const Collider::Native& a, const Collider::Native& b) {
  return uint64_t(std::min(a.visit, b.visit)) << 32 | std::max(a.visit, b.visit);
}

}  // namespace

// --- Touches ---

bool Physics::Native::Meet(const Collider::Native& a, const Collider::Native& b) const {
  bool layersMeet = (known_.masks[a.layer & 31] >> (b.layer & 31) & 1) &&
                    (known_.masks[b.layer & 31] >> (a.layer & 31) & 1);
  return layersMeet && !std::binary_search(a.ignored.begin(), a.ignored.end(), b.number);
}

bool Physics::Native::ShouldCollide(b2Fixture* a, b2Fixture* b) {
  return !a->IsSensor() && !b->IsSensor() && Meet(Owner(*a), Owner(*b));
}

Physics::Native::Touching& Physics::Native::Remember(uint64_t key, const Collider::Native& a,
                                                     const Collider::Native& b) {
  Touching& touching = touchings_[key];
  if (touching.colliders[0].Memory()) return touching;
  const Collider::Native* sides[] = {&a, &b};
  if (a.visit > b.visit) std::swap(sides[0], sides[1]);
  for (int i = 0; i < 2; ++i) {
    touching.colliders[i] = &sides[i]->collider;
    touching.parents[i] = sides[i]->collider.object->Parent();
    touching.bodies[i] = sides[i]->carrier ? sides[i]->carrier->component.object : sides[i]->collider.object;
  }
  return touching;
}

void Physics::Native::Queue(uint64_t key, Touching& touching, bool isBegin, const Impact& impact) {
  touching.isOn = isBegin;
  const Collider &a = *touching.colliders[0].Memory(), &b = *touching.colliders[1].Memory();
  // What was switched off and on again has parted before it touches anew.
  const bool isPast = !isBegin && KeyOf(*a.native_, *b.native_) != (key & ~kTriggerKey);
  news_.push_back({key, uint32_t(news_.size()), a.priority + b.priority, isPast, isBegin, impact});
}

void Physics::Native::BeginContact(b2Contact* contact) {
  b2Fixture *first = contact->GetFixtureA(), *second = contact->GetFixtureB();
  const Collider::Native &a = Owner(*first), &b = Owner(*second);
  uint64_t key = KeyOf(a, b);
  Touching& touching = Remember(key, a, b);
  if (++touching.pieces > 1 || touching.isOn) return;
  b2WorldManifold manifold;
  contact->GetWorldManifold(&manifold);
  b2Vec2 point = manifold.points[0];
  Impact impact{FromBox(point), FromBox(manifold.normal),
                FromBox(second->GetBody()->GetLinearVelocityFromWorldPoint(point) -
                        first->GetBody()->GetLinearVelocityFromWorldPoint(point))};
  if (a.visit > b.visit) impact.normal = -impact.normal, impact.relativeVelocity = -impact.relativeVelocity;
  Queue(key, touching, true, impact);
}

void Physics::Native::EndContact(b2Contact* contact) {
  const Collider::Native &a = Owner(*contact->GetFixtureA()), &b = Owner(*contact->GetFixtureB());
  uint64_t key = KeyOf(a, b);
  auto found = touchings_.find(key);
  if (found == touchings_.end() || --found->second.pieces > 0) return;
  // Another piece may touch in this step, and outside of a step the shapes may only be renewed.
  bool isCertain = isStepping_ && a.fixtures.size() == 1 && b.fixtures.size() == 1;
  if (isCertain) Queue(key, found->second, false);
  else maybeOver_.push_back(key);
}

void Physics::Native::QueueEndsOfTouches() {
  for (uint64_t key : maybeOver_) {
    auto found = touchings_.find(key);
    if (found == touchings_.end() || found->second.pieces > 0) continue;
    if (found->second.isOn) Queue(key, found->second, false);
  }
  maybeOver_.clear();
}

// The library reports no touches between bodies that are not dynamic, so triggers are looked for here: every
// pair of a trigger and anything else of which at least one has a body.
void Physics::Native::FindTriggers() {
  if (!hasTriggers_ && triggersOn_.empty()) return;
  size_t standingTriggers = 0, movingSolids = 0;
  for (const Collider::Native* collider : colliders) {
    standingTriggers += collider->isTrigger && !collider->carrier;
    movingSolids += !collider->isTrigger && collider->carrier;
  }
  ++triggerPasses_;
  // A pair of these two is found from the side that has fewer.
  bool solidsSeek = movingSolids < standingTriggers;
  auto seeks = [&](const Collider::Native& collider) {
    return collider.carrier ? collider.isTrigger || solidsSeek : collider.isTrigger && !solidsSeek;
  };
  for (Collider::Native* seeker : colliders) {
    if (!seeks(*seeker) || !seeker->body->IsEnabled()) continue;
    for (b2Fixture* fixture : seeker->fixtures) {
      b2AABB bounds;
      fixture->GetShape()->ComputeAABB(&bounds, seeker->body->GetTransform(), 0);
      VisitNear(bounds, [&](b2Fixture& near) {
        const Collider::Native& other = Owner(near);
        bool isPair = (seeker->isTrigger || other.isTrigger) && (seeker->carrier || other.carrier);
        bool isOwn = &other == seeker || (seeker->carrier && seeker->carrier == other.carrier);
        bool isFoundByOther = seeks(other) && other.visit < seeker->visit;
        if (isPair && !isOwn && !isFoundByOther) CheckTrigger(*fixture, near);
        return true;
      });
    }
  }
  std::erase_if(triggersOn_, [&](uint64_t key) {
    Touching& touching = touchings_.at(key);
    bool isOver = touching.foundAt != triggerPasses_;
    if (isOver) Queue(key, touching, false);
    return isOver;
  });
}

void Physics::Native::CheckTrigger(b2Fixture& first, b2Fixture& second) {
  const Collider::Native &a = Owner(first), &b = Owner(second);
  uint64_t key = KeyOf(a, b) | kTriggerKey;
  auto known = touchings_.find(key);
  if (known != touchings_.end() && known->second.foundAt == triggerPasses_) return;  // by another piece
  if (!Meet(a, b) || !Overlap(*first.GetShape(), first.GetBody()->GetTransform(), *second.GetShape(),
                              second.GetBody()->GetTransform())) {
    return;
  }
  Touching& touching = Remember(key, a, b);
  touching.foundAt = triggerPasses_;
  if (touching.isOn) return;
  triggersOn_.push_back(key);
  Queue(key, touching, true);
}

// --- Telling ---

void Physics::Native::TellNews() {
  if (news_.empty()) return;
  std::swap(news_, toTell_);
  std::sort(toTell_.begin(), toTell_.end(), [](const News& a, const News& b) {
    return std::tie(b.priority, b.isPast, a.sequence) < std::tie(a.priority, a.isPast, b.sequence);
  });
  isTelling_ = true;
  Stage().StartNew();  // nothing hears of a touch before it has started
  for (const News& news : toTell_) {
    for (int side = 0; side < 2; ++side) TellSide(news, touchings_.at(news.touching), side);
  }
  for (const News& news : toTell_) {
    auto found = touchings_.find(news.touching);
    if (found != touchings_.end() && !found->second.isOn && found->second.pieces == 0)
      touchings_.erase(found);
  }
  toTell_.clear();
  isTelling_ = false;
}

void Physics::Native::TellSide(const News& news, Touching& touching, int side) {
  const Ref<Collider>&own = touching.colliders[side], &other = touching.colliders[1 - side];
  // An end is told to whom the beginning was told, even when the other is gone by now.
  bool isDue = news.isBegin ? own && other : touching.isTold[side];
  touching.isTold[side] = news.isBegin && isDue;
  if (!isDue) return;
  float direction = side == 0 ? 1 : -1;
  Contact contact{own,
                  other,
                  own.Memory()->object,
                  other.Memory()->object,
                  touching.bodies[1 - side],
                  news.impact.point,
                  news.impact.normal * -direction,
                  news.impact.relativeVelocity * direction};
  bool isTrigger = news.touching & kTriggerKey;
  auto method = isTrigger ? (news.isBegin ? &Component::OnTriggerEnter : &Component::OnTriggerExit)
                          : (news.isBegin ? &Component::OnContactBegin : &Component::OnContactEnd);
  auto wanted = isTrigger ? Component::kTriggers : Component::kContacts;
  const Ref<Object> object = own.Memory()->object, parent = touching.parents[side],
                    body = touching.bodies[side];
  // All who hear of it are known before the first does: that may take itself off, or put others on.
  for (const Ref<Object>& one : {object, parent, body == object || body == parent ? nullptr : body}) {
    if (!one) continue;
    for (const Ref<Component>& component : one->Components()) {
      if (component && component->Has(wanted)) hearing_.push_back(component);
    }
  }
  for (const Ref<Component>& component : hearing_) {
    if (!component || !component->IsActive()) continue;
    try {
      (*component.*method)(contact);
    } catch (const std::exception& e) {
      LogError(component.Memory()->object.Memory()->Path(), " ", component.Memory()->GetType().name, ": ",
               e.what());
    }
  }
  hearing_.clear();
}

}  // namespace engine
