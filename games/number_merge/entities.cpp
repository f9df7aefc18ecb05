#include "games/number_merge/entities.h"

#include "engine/motion/tween.h"
#include "games/number_merge/game_manager.h"

namespace mergeblock {

// --- Pools ---

BaseObjectPool::BaseObjectPool(Ref<Object> poolPrefab, Ref<Object> home, int initCount, int reallocCount)
    : poolPrefab(std::move(poolPrefab)), home(std::move(home)), reallocCount(reallocCount) {
  CreatePoolObject(initCount);
}

void BaseObjectPool::CreatePoolObject(int count) {
  for (int i = 0; i < count; ++i) pool.push_back(poolPrefab->Copy(home));
}

Ref<Object> BaseObjectPool::CreateObject(const Ref<Object>& parent) {
  if (pool.empty()) CreatePoolObject(reallocCount);
  const Ref<Object> taken = pool.front();
  pool.erase(pool.begin());
  taken->SetParent(parent, false);
  taken->SetLocalScale(1);
  taken->SetActive(true);
  return taken;
}

void BaseObjectPool::DestroyObject(const Ref<Object>& used) {
  if (!used || used->Parent() == home) return;
  // What still moved it would move its next user.
  for (const Ref<Component>& part : used->GetAllBelow<Component>()) Tween::StopAll(part->object);
  used->SetParent(home, false);
  pool.push_back(used);
}

void BaseObjectPool::ClearPool() {
  for (const Ref<Object>& idle : std::exchange(pool, {})) idle->Destroy();
}

namespace {

struct PoolPlan {
  const char* prefab;
  int init, refill;
};
constexpr std::array<PoolPlan, 9> kPlans{{{"MergeItem", 25, 5},
                                          {"Card", 5, 1},
                                          {"MergeScore", 10, 5},
                                          {"MergeEffect", 3, 3},
                                          {"MergeStar", 3, 3},
                                          {"Hammer", 1, 1},
                                          {"Rainbow", 1, 1},
                                          {"Diamond", 1, 1},
                                          {"EliminateEffect", 5, 5}}};
const PerApp<std::vector<BaseObjectPool>> pools;  // by EntityKind

}  // namespace

void GamePoolManager::LoadAllPrefabs() {
  pools->clear();
  const Ref<Object> home = Object::Create("Pools");
  home->SetActive(false);
  for (const PoolPlan& plan : kPlans) {
    const Ref<Object> prefab = ResourcesLoader::instance->Load<Object>(Join("Prefabs/", plan.prefab));
    pools->emplace_back(prefab, home, plan.init, plan.refill);
  }
}

Ref<Object> GamePoolManager::Create(EntityKind kind, const Ref<Object>& parent) {
  return pools->empty() ? nullptr : (*pools)[size_t(kind)].CreateObject(parent);
}

void GamePoolManager::Recover(EntityKind kind, const Ref<Object>& used) {
  if (!used) return;
  if (pools->empty()) used->Destroy();
  else (*pools)[size_t(kind)].DestroyObject(used);
}

// --- Entities ---

void BaseCtrl::Destroy() {
  if (!gameobject) return;
  OnRelease();
  GamePoolManager::Recover(kind, std::exchange(gameobject, nullptr));
  MarkDestroyed();
}

void GameEntityManager::Begin(const Ref<BaseCtrl>& entity, const Ref<Object>& parent,
                              std::optional<Vec3> position) {
  entity->gameobject = GamePoolManager::Create(entity->kind, parent);
  entity->uIAnimator = entity->gameobject->Get<UIAnimator>();
  if (position) entity->gameobject->SetPosition(*position);
  else entity->gameobject->SetLocalPosition({0, 0, 0});
  entitys.push_back(entity);
  entity->OnBegin();
}

void GameEntityManager::RecoveryEntity(const Ref<BaseCtrl>& entity) {
  if (!entity) return;
  std::erase(entitys, entity);
  entity->Destroy();
}

void GameEntityManager::ClearEntity() {
  for (const Ref<BaseCtrl>& entity : std::exchange(entitys, {})) {
    if (entity) entity->Destroy();
  }
}

void GameEntityManager::TickAll(void (BaseCtrl::*tick)()) {
  if (!Game().isPause) ForAll(tick);
}

// Some may end, and new ones come, while they are called.
void GameEntityManager::ForAll(void (BaseCtrl::*call)()) {
  for (size_t i = 0; i < entitys.size(); ++i) {
    if (const Ref<BaseCtrl> entity = entitys[i]) ((*entity).*call)();
  }
}

}  // namespace mergeblock
