// Everything that moves in numbers comes from a pool and goes back to it: units, bullets, enemies, effects.
#pragma once

#include "games/merge_defence/enums.h"
#include "games/merge_defence/framework.h"

namespace cardefender {

// On a pooled object: where it belongs, and when it goes back by itself.
class PoolComponent : public Component {
 public:
  PoolId poolID = PoolId::None;
  float duration = 0;  // seconds; 0: never
  void ReturnPools();
  void OnEnable() override;

 private:
  Ref<Task> waiting_;
};

// A pool, or a series of them that share their template.
struct PoolEntry {
  PoolId poolID = PoolId::None;
  int series = 1;
  Ref<Object> poolPrefab;
  int quantity = 0;  // that are made at once
  bool IsExpand = true;
};

// The pools that a scene offers.
class PoolRegister : public Component {
 public:
  std::vector<PoolEntry> poolData;

  Ref<Object> Make(PoolId id) const;  // none without an entry that may grow
  void OnCreate() override;
  void OnDestroy() override;

 private:
  const PoolEntry* Find(PoolId id) const;
  Ref<Object> Copy(const PoolEntry& entry, PoolId id) const;
};

class PoolManager : public Singleton<PoolManager> {
 public:
  Ref<Object> GetPools(PoolId id, bool IsEnable);
  void SetPools(PoolId id, const Ref<Object>& object);
  void RemovePoolKeys(PoolId id);

 private:
  friend class PoolRegister;
  std::map<PoolId, std::vector<Ref<Object>>> poolSaver_;  // idle ones
  std::vector<Ref<PoolRegister>> poolRegister_;
};

// None when the pool has nothing to give.
inline Ref<Object> GetPool(PoolId id, bool IsEnable = true) {
  auto pools = PoolManager::InstanceAwake();
  return pools ? pools->GetPools(id, IsEnable) : nullptr;
}
inline void SetPool(PoolId id, const Ref<Object>& object) {
  if (auto pools = PoolManager::InstanceAwake()) pools->SetPools(id, object);
}

}  // namespace cardefender
