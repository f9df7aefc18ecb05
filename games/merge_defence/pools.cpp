#include "games/merge_defence/pools.h"

namespace cardefender {

void PoolComponent::OnEnable() {
  if (waiting_) waiting_->Stop();
  if (duration > 0) waiting_ = After(duration, [this] { ReturnPools(); });
}
void PoolComponent::ReturnPools() { SetPool(poolID, object); }

// --- What a scene offers ---

const PoolEntry* PoolRegister::Find(PoolId id) const {
  for (const PoolEntry& entry : poolData) {
    if (id >= entry.poolID && id < Nth(entry.poolID, entry.series)) return &entry;
  }
  return nullptr;
}

Ref<Object> PoolRegister::Copy(const PoolEntry& entry, PoolId id) const {
  Ref<Object> copy = entry.poolPrefab->Copy(object);
  copy->SetActive(false);
  Ref<PoolComponent> home = copy->Get<PoolComponent>();
  (home ? home : copy->Add<PoolComponent>())->poolID = id;
  return copy;
}

Ref<Object> PoolRegister::Make(PoolId id) const {
  const PoolEntry* entry = Find(id);
  return entry && entry->IsExpand ? Copy(*entry, id) : nullptr;
}

void PoolRegister::OnCreate() {
  auto pools = PoolManager::InstanceAwake();
  if (!pools) return;
  for (const PoolEntry& entry : poolData) {
    for (int i = 0; i < entry.series * entry.quantity; ++i) {
      const PoolId id = Nth(entry.poolID, i % entry.series);
      pools->SetPools(id, Copy(entry, id));
    }
  }
  pools->poolRegister_.push_back(this);
}

void PoolRegister::OnDestroy() {
  auto pools = PoolManager::InstanceAwake();
  if (!pools) return;
  std::erase(pools->poolRegister_, Ref<PoolRegister>(this));
  for (const PoolEntry& entry : poolData) {
    for (int i = 0; i < entry.series; ++i) pools->RemovePoolKeys(Nth(entry.poolID, i));
  }
}

// --- What is idle ---

Ref<Object> PoolManager::GetPools(PoolId id, bool IsEnable) {
  Ref<Object> found;
  std::vector<Ref<Object>>& idle = poolSaver_[id];
  while (!found && !idle.empty()) {
    found = idle.back();
    idle.pop_back();
  }
  for (size_t i = 0; !found && i < poolRegister_.size(); ++i) found = poolRegister_[i]->Make(id);
  if (found) found->SetActive(IsEnable);
  return found;
}

void PoolManager::SetPools(PoolId id, const Ref<Object>& object) {
  std::vector<Ref<Object>>& idle = poolSaver_[id];
  if (std::find(idle.begin(), idle.end(), object) == idle.end()) idle.push_back(object);
  object->SetActive(false);
}

void PoolManager::RemovePoolKeys(PoolId id) {
  for (const Ref<Object>& object : poolSaver_[id]) {
    if (object) object->Destroy();
  }
  poolSaver_.erase(id);
}

REGISTER_RECORD(PoolEntry, poolID, series, poolPrefab, quantity, IsExpand);
REGISTER(PoolComponent, poolID, duration);
REGISTER(PoolRegister, poolData);
REGISTER(PoolManager);

}  // namespace cardefender
