// Copies of a template that are used again instead of being made and destroyed:
//
//   Ref<Card> card = PoolManager::Get<Card>(cardTemplate);     // still switched off: place it, then
//   card->object->SetActive(true);
//   ...
//   card->object->SetActive(false);                            // gives it back
#pragma once

#include "engine/app.h"

namespace framework {
using namespace engine;

// A copy is free while it is inactive. They rest below an object of their own, which goes with the scene
// unless the pool outlives it; then the pool begins anew.
class Pool {
 public:
  Pool(const Ref<Object>& original, int initialSize, bool outlivesScenes = false);

  // A free copy, inactive; a new one only when all are in use. The same one again until it is activated.
  Ref<Object> Get();
  template <class T>
  Ref<T> Get() {
    return Get()->template Get<T>();
  }
  // One more, though others may be free: room before a burst.
  Ref<Object> InstantiateNewObject();
  void FreeAll();  // where they are
  void Dispose();  // destroys the copies
  // Back below the resting place, without moving in the world.
  void ReturnParent(const Ref<Object>& copy);
  size_t Count() const { return copies_.size(); }

 private:
  friend class PoolList;
  const Ref<Object>& Home();
  Ref<Object> original_, home_;
  bool outlivesScenes_;
  std::vector<Ref<Object>> copies_;
  size_t next_ = 0;  // where the next search begins: at the copy that was given last
};

// The pools of the running app, one for each template.
class PoolList {
 public:
  std::shared_ptr<Pool> Find(const Ref<Object>& original) const;  // none when there is none
  std::shared_ptr<Pool> FindOrMake(const Ref<Object>& original, int size, bool outlivesScenes);
  const std::vector<std::shared_ptr<Pool>>& All() const { return pools_; }
  void Clear() { pools_.clear(); }

 private:
  std::vector<std::shared_ptr<Pool>> pools_;
};

template <bool outlivesScenes>
class PoolManagerOf {
 public:
  // Makes room before a burst; a pool that exists stays as it is.
  static void Add(const Ref<Object>& original, int size) {
    pools_->FindOrMake(original, size, outlivesScenes);
  }
  static std::shared_ptr<Pool> poolOf(const Ref<Object>& original) {
    return pools_->FindOrMake(original, 1, outlivesScenes);
  }
  static Ref<Object> Get(const Ref<Object>& original) { return poolOf(original)->Get(); }
  template <class T>
  static Ref<T> Get(const Ref<Object>& original) {
    return Get(original)->template Get<T>();
  }
  template <class T>
  static Ref<T> Get(const Ref<T>& original) {
    return Get<T>(original->object);
  }
  // A screen element, in the middle of the world and at its own scale below `parent`.
  static Ref<Object> Get(const Ref<Object>& original, const Ref<Object>& parent) {
    Ref<Object> copy = Get(original);
    copy->SetParent(parent, false);
    copy->SetLocalScale(1);
    copy->SetPosition({});
    return copy;
  }
  static void FreeAll(const Ref<Object>& original) {
    if (auto pool = pools_->Find(original)) pool->FreeAll();
  }
  static void FreeAll() {
    for (const auto& pool : std::vector(pools_->All())) pool->FreeAll();
  }
  static void Dispose(const Ref<Object>& original) {
    if (auto pool = pools_->Find(original)) pool->Dispose();
  }
  static void DisposeAll() {
    for (const auto& pool : pools_->All()) pool->Dispose();
    pools_->Clear();
  }
  static void ParentSetOf(const Ref<Object>& copy, const Ref<Object>& original) {
    if (auto pool = pools_->Find(original)) pool->ReturnParent(copy);
  }

 private:
  static inline const PerApp<PoolList> pools_;
};
using PoolManager = PoolManagerOf<false>;

}  // namespace framework
