#include "framework/pool.h"

namespace framework {

namespace {
constexpr Vec3 kFarAway{-10000, -10000, -10000};
}

Pool::Pool(const Ref<Object>& original, int initialSize, bool outlivesScenes)
    : original_(original), outlivesScenes_(outlivesScenes) {
  Home();
  for (int i = 0; i < initialSize; ++i) InstantiateNewObject();
}

const Ref<Object>& Pool::Home() {
  if (!home_) {
    home_ = Object::Create(Join("Pool_", original_->Name(), "_", Dice().Below(10000)));
    if (outlivesScenes_) home_->KeepAcrossScenes();
  }
  return home_;
}

Ref<Object> Pool::InstantiateNewObject() {
  Ref<Object> copy = original_->Copy(Home());
  copy->SetPosition(kFarAway);
  copy->SetName(original_->Name());
  copy->SetActive(false);
  next_ = copies_.size();
  copies_.push_back(copy);
  return copy;
}

Ref<Object> Pool::Get() {
  for (size_t busy = 0; busy < copies_.size();) {
    next_ %= copies_.size();
    const Ref<Object>& copy = copies_[next_];
    if (!copy) {  // it went with its scene
      copies_.erase(copies_.begin() + ptrdiff_t(next_));
    } else if (copy->IsActive()) {
      ++next_;
      ++busy;
    } else {
      return copy;
    }
  }
  return InstantiateNewObject();
}

// One that ends may take further ones, such as sparks.
void Pool::FreeAll() {
  for (const Ref<Object>& copy : std::vector(copies_)) {
    if (copy) copy->SetActive(false);
  }
}

void Pool::Dispose() {
  for (const Ref<Object>& copy : copies_) {
    if (copy) copy->Destroy();
  }
  copies_.clear();
  next_ = 0;
}

void Pool::ReturnParent(const Ref<Object>& copy) { copy->SetParent(Home()); }

std::shared_ptr<Pool> PoolList::Find(const Ref<Object>& original) const {
  for (const auto& pool : pools_) {
    if (original && pool->original_ == original) return pool;
  }
  return nullptr;
}

std::shared_ptr<Pool> PoolList::FindOrMake(const Ref<Object>& original, int size, bool outlivesScenes) {
  if (auto pool = Find(original)) return pool;
  std::erase_if(pools_, [](const auto& pool) { return !pool->original_; });  // of games that have ended
  return pools_.emplace_back(std::make_shared<Pool>(original, size, outlivesScenes));
}

}  // namespace framework
