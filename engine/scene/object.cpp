#include "engine/scene/object.h"

#include <unordered_map>

#include "engine/app.h"

namespace engine {

Object::~Object() = default;

Ref<Object> Object::Create(std::string name, const Ref<Object>& parent) {
  Ref<Object> object(new Object());
  object->name_ = std::move(name);
  if (parent) {
    object->parent_ = parent.Get();
    parent->children_.push_back(object);
    object->activeInTree_ = parent->activeInTree_;
  } else {
    object->scene_ = Stage().SceneForNew();
    object->scene_->roots_.push_back(object);
    object->activeInTree_ = true;
  }
  Stage().TreeChanged();
  return object;
}

std::string Object::Path() const { return (parent_ ? parent_->Path() : std::string()) + "/" + name_; }

// --- On and off ---

void Object::SetActive(bool active) {
  if (activeSelf_ == active) return;
  activeSelf_ = active;
  bool parentActive = parent_ ? parent_->activeInTree_ : bool(scene_);
  UpdateActive(parentActive);
}

// Flags first, in the whole tree, then the callbacks: whoever hears of it sees the new state everywhere.
void Object::UpdateActive(bool parentActive) {
  std::vector<Ref<Object>> changed;
  auto mark = [&](auto& self, Object& object, bool parentIsActive) -> void {
    bool active = parentIsActive && object.activeSelf_;
    if (object.activeInTree_ == active) return;
    object.activeInTree_ = active;
    changed.push_back(&object);
    for (const Ref<Object>& child : object.children_) self(self, *child.Memory(), active);
  };
  mark(mark, *this, parentActive);
  if (!changed.empty()) Stage().TreeChanged();
  for (const Ref<Object>& object : changed) {
    for (const Ref<Component>& component : std::vector(object.Memory()->components_)) {
      if (!component) continue;  // another has ended it
      if (object->activeInTree_) {
        Stage().Activate(*component);
      } else {
        component->StopRoutines();
        Stage().Deactivate(*component);
      }
    }
  }
}

// --- The tree ---

Ref<Object> Object::Root() {
  Object* root = this;
  while (root->parent_) root = root->parent_;
  return root;
}
const Ref<Scene>& Object::GetScene() const {
  const Object* root = this;
  while (root->parent_) root = root->parent_;
  return root->scene_;
}
bool Object::IsTemplate() const { return !GetScene(); }

void Object::SetParent(const Ref<Object>& parent, bool keepPlace) {
  if (parent.Get() == parent_ && (parent_ || scene_)) return;
  if (parent && parent->IsInside(this)) throw std::logic_error(Join(Path(), " can't move into itself"));
  Ref<Object> keeper(this);
  Matrix world = WorldMatrix();
  if (parent_) {
    std::erase_if(parent_->children_, [this](const Ref<Object>& child) { return child.Memory() == this; });
  } else if (scene_) {
    std::erase_if(scene_->roots_, [this](const Ref<Object>& root) { return root.Memory() == this; });
  }
  Attach(parent);
  if (keepPlace) {
    Matrix local = parent_ ? parent_->WorldMatrix().Inverse() * world : world;
    scale_ = local.Scale();
    angles_ = local.Angles();
    SetLocalPosition(local.origin);
  }
  PlaceChanged();
  UpdateActive(parent_ ? parent_->activeInTree_ : true);
}

void Object::Attach(const Ref<Object>& parent) {
  parent_ = parent.Get();
  scene_ = parent_ ? Ref<Scene>() : Stage().SceneForNew();
  (parent_ ? parent_->children_ : scene_->roots_).push_back(this);
  Stage().TreeChanged();
  PlaceChanged();
}

Ref<Object> Object::Child(int index) const {
  if (index < 0 || index >= ChildCount()) {
    throw std::out_of_range(Join(Path(), " has ", ChildCount(), " children, not child ", index));
  }
  return children_[size_t(index)];
}

Ref<Object> Object::Child(std::string_view path) const {
  const Object* object = this;
  while (!path.empty()) {
    size_t slash = path.find('/');
    std::string_view step = path.substr(0, slash);
    path = slash == std::string_view::npos ? std::string_view() : path.substr(slash + 1);
    if (step == "." || step.empty()) continue;
    if (step == "..") {
      if (!(object = object->parent_)) return nullptr;
      continue;
    }
    auto found = std::find_if(object->children_.begin(), object->children_.end(),
                              [&](const Ref<Object>& child) { return child && child->name_ == step; });
    if (found == object->children_.end()) return nullptr;
    object = found->Get();
  }
  return Ref<Object>(const_cast<Object*>(object));
}

namespace {
std::vector<Ref<Object>>::iterator PlaceAmong(std::vector<Ref<Object>>& siblings, const Object* object) {
  return std::find_if(siblings.begin(), siblings.end(),
                      [&](const Ref<Object>& o) { return o.Memory() == object; });
}
}  // namespace

int Object::SiblingIndex() const {
  if (!parent_ && !scene_) return 0;
  auto& siblings = parent_ ? parent_->children_ : scene_->roots_;
  return int(PlaceAmong(siblings, this) - siblings.begin());
}

void Object::SetSiblingIndex(int index) {
  if (!parent_ && !scene_) return;
  Stage().TreeChanged();
  auto& siblings = parent_ ? parent_->children_ : scene_->roots_;
  auto from = PlaceAmong(siblings, this);
  auto to = siblings.begin() + std::clamp(index, 0, int(siblings.size()) - 1);
  if (from < to) std::rotate(from, from + 1, to + 1);
  else std::rotate(to, from, from + 1);
}

bool Object::IsInside(const Object* ancestor) const {
  for (const Object* object = this; object; object = object->parent_) {
    if (object == ancestor) return true;
  }
  return false;
}

Ref<Component> Object::Add(const Type& type) {
  if (!type.create) throw std::logic_error(Join(type.name, " can't be created"));
  Ref<Component> component = type.create();
  component->type_ = &type;
  component->object = this;
  components_.push_back(component);
  Stage().TreeChanged();
  if (activeInTree_) Stage().Activate(*component);
  return component;
}

// --- Place ---

void Object::PlaceChanged() {
  thread_local uint64_t newest = 0;
  placeStamp_ = ++newest;
  ForgetWorld();
}
void Object::ForgetWorld() {
  if (!worldIsValid_) return;  // then nothing below is valid either
  worldIsValid_ = false;
  for (const Ref<Object>& child : children_) child.Memory()->ForgetWorld();
}
uint64_t Object::PlaceStamp(const Object* end) const {
  uint64_t stamp = 0;
  for (const Object* object = this; object && object != end; object = object->parent_)
    stamp = std::max(stamp, object->placeStamp_);
  return stamp;
}

Vec3 Object::LocalPosition() const {
  if (!hasRect_ || !parent_ || !parent_->hasRect_) return place_;
  Rect parent = parent_->LocalRect();
  Vec2 hold = anchors_.min + (anchors_.max - anchors_.min) * anchors_.pivot;
  return {parent.Min() + parent.Size() * hold + place_.xy(), place_.z};
}

void Object::SetLocalPosition(Vec3 position) {
  Vec3 place = hasRect_ ? place_ + (position - LocalPosition()) : position;
  if (place == place_) return;
  place_ = place;
  PlaceChanged();
}
void Object::SetPosition(Vec3 position) { SetLocalPosition(parent_ ? parent_->ToLocal(position) : position); }
void Object::SetAnchoredPosition(Vec2 position) {
  if (position == place_.xy()) return;
  place_ = {position, place_.z};
  PlaceChanged();
}
void Object::SetLocalAngles(Vec3 degrees) {
  if (degrees == angles_) return;
  angles_ = degrees;
  PlaceChanged();
}
void Object::SetAngle(float degrees) { SetLocalAngle(parent_ ? degrees - parent_->Angle() : degrees); }
void Object::SetLocalScale(Vec3 scale) {
  if (scale == scale_) return;
  scale_ = scale;
  PlaceChanged();
}
const Matrix& Object::MakeWorldMatrix() const {
  world_ = Matrix::Of(hasRect_ ? LocalPosition() : place_, angles_, scale_);
  if (parent_) world_ = parent_->WorldMatrix() * world_;
  worldIsValid_ = true;
  return world_;
}

void Object::SetAnchors(const Anchors& anchors) {
  if (hasRect_ && anchors == anchors_) return;
  anchors_ = anchors;
  hasRect_ = true;
  PlaceChanged();
}
Vec2 Object::Size() const {
  if (!hasRect_) return {};
  if (!parent_ || !parent_->hasRect_ || anchors_.min == anchors_.max) return anchors_.size;
  return parent_->Size() * (anchors_.max - anchors_.min) + anchors_.size;
}
void Object::SetSize(Vec2 size) {
  Anchors anchors = anchors_;
  anchors.size = anchors_.size + (size - Size());
  if (!hasRect_) anchors.size = size;
  SetAnchors(anchors);
}
Rect Object::LocalRect() const {
  Vec2 size = Size();
  return {-anchors_.pivot.x * size.x, -anchors_.pivot.y * size.y, size.x, size.y};
}
std::array<Vec3, 4> Object::Corners() const {
  Rect r = LocalRect();
  const Matrix& world = WorldMatrix();
  return {world * Vec3(r.x, r.y), world * Vec3(r.x, r.y + r.height),
          world * Vec3(r.x + r.width, r.y + r.height), world * Vec3(r.x + r.width, r.y)};
}
Rect Object::WorldBounds() const {
  std::array<Vec3, 4> corners = Corners();
  Vec2 low = corners[0].xy(), high = low;
  for (Vec3 corner : corners) {
    low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
    high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// --- Copies ---

// Copies a tree: first the objects and components, then their values, whose references follow their things.
class ObjectCopier {
 public:
  Ref<Object> Copy(const Object& original) {
    Ref<Object> copy = CopyTree(original);
    Mapping mapping = [this](const Ref<Shared>& thing) {
      auto found = copies_.find(thing.Get());
      return found == copies_.end() ? thing : found->second;
    };
    for (auto& [from, to] : components_) {
      for (const Type* type = &from->GetType(); type; type = type->Base()) {
        for (const Field& field : type->fields) {
          if (!field.IsClassWide())
            field.Copy(static_cast<Shared*>(to), static_cast<const Shared*>(from), mapping);
        }
      }
    }
    for (auto& [from, to] : components_) Guarded(to->object->Path(), [to = to] { to->OnValuesChanged(); });
    return copy;
  }

 private:
  Ref<Object> CopyTree(const Object& from) {
    Ref<Object> to(new Object());
    copies_[&from] = to;
    to->name_ = from.name_, to->tag = from.tag, to->layer = from.layer;
    to->place_ = from.place_, to->angles_ = from.angles_, to->scale_ = from.scale_;
    to->anchors_ = from.anchors_, to->hasRect_ = from.hasRect_, to->activeSelf_ = from.activeSelf_;
    for (const Ref<Component>& component : from.components_) {
      if (!component || !component->GetType().create) continue;
      Ref<Component> copy = component->GetType().create();
      copy->type_ = component->type_;
      copy->object = to;
      copy->enabled_ = component->enabled_;
      copy->order = component->order;
      to->components_.push_back(copy);
      copies_[component.Get()] = copy;
      components_.push_back({component.Get(), copy.Get()});
    }
    for (const Ref<Object>& child : from.children_) {
      if (!child || child->destroyRequested_) continue;
      Ref<Object> copy = CopyTree(*child);
      copy->parent_ = to.Get();
      to->children_.push_back(copy);
    }
    return to;
  }
  std::unordered_map<const Shared*, Ref<Shared>> copies_;
  std::vector<std::pair<const Component*, Component*>> components_;
};

Ref<Object> Object::Copy(const Ref<Object>& parent) const {
  Ref<Object> copy = ObjectCopier().Copy(*this);
  copy->SetName(name_ + "(Clone)");
  copy->Attach(parent);
  copy->UpdateActive(parent ? parent->activeInTree_ : true);
  return copy;
}
Ref<Object> Object::CopyAt(Vec3 position, const Ref<Object>& parent) const {
  Ref<Object> copy = ObjectCopier().Copy(*this);
  copy->SetName(name_ + "(Clone)");
  copy->Attach(parent);
  copy->SetPosition(position);
  copy->UpdateActive(parent ? parent->activeInTree_ : true);
  return copy;
}

// --- End ---

void Object::Destroy() {
  if (destroyRequested_ || IsDestroyed()) return;
  destroyRequested_ = true;
  Stage().toDestroy_.push_back(this);
}
void Object::DestroyNow() {
  if (!IsDestroyed()) Stage().End({Ref<Object>(this)});
}

void Object::KeepAcrossScenes() {
  const Ref<Scene>& kept = Stage().Kept();
  if (parent_ || !scene_ || scene_ == kept) return;
  Ref<Object> keeper(this);
  std::erase_if(scene_->roots_, [this](const Ref<Object>& root) { return root.Memory() == this; });
  scene_ = kept;
  kept->roots_.push_back(this);
  Stage().TreeChanged();
}
bool Object::IsKept() const { return GetScene() && GetScene() == Stage().Kept(); }

// --- Messages ---

void Object::Send(std::string_view method) { Send(method, Argument()); }
void Object::Send(std::string_view name, const Argument& argument) {
  bool isHeard = false;
  for (const Ref<Component>& component : std::vector<Ref<Component>>(components_)) {
    const Method* method = component ? component->GetType().FindMethod(name) : nullptr;
    if (!method) continue;
    isHeard = true;
    Guarded(Join(Path(), " ", name),
            [&] { method->Call(component.Get(), std::span(&argument, argument.IsNothing() ? 0 : 1)); });
  }
  if (!isHeard) LogError("nothing on ", Path(), " answers to ", name);
}

REGISTER_RECORD(Object, SetActive, Destroy, DestroyNow, MoveToFront, MoveToBack);

}  // namespace engine
