// Everything that moves on the board is an entity: a plain object that drives a scene object from a pool.
#pragma once

#include <array>
#include <vector>

#include "games/number_merge/animators.h"
#include "games/number_merge/framework.h"

namespace mergeblock {

enum class ObjectEnum { kNone, kData, kGoCtrl };

// Root of entities, pages and what they keep.
class BaseObject : public Shared {
 public:
  explicit BaseObject(ObjectEnum type) : ObjType(type) {}
  const ObjectEnum ObjType;
};

// Scene objects of one kind that wait for their next use below an object that is switched off.
class BaseObjectPool {
 public:
  BaseObjectPool(Ref<Object> poolPrefab, Ref<Object> home, int initCount = 10, int reallocCount = 5);
  Ref<Object> CreateObject(const Ref<Object>& parent);  // an empty pool grows first
  void DestroyObject(const Ref<Object>& used);
  void ClearPool();  // those that wait end
  size_t Count() const { return pool.size(); }

 private:
  void CreatePoolObject(int count);
  Ref<Object> poolPrefab, home;
  int reallocCount;
  std::vector<Ref<Object>> pool;
};

enum class EntityKind {
  kMergeItem,
  kCard,
  kMergeScore,
  kMergeEffect,
  kMergeStar,
  kHammer,
  kRainbow,
  kDiamond,
  kEliminateEffect
};

struct GamePoolManager {
  static void LoadAllPrefabs();  // those of an earlier start are replaced
  static Ref<Object> Create(EntityKind kind, const Ref<Object>& parent);  // none before the pools are loaded
  static void Recover(EntityKind kind, const Ref<Object>& used);
};

class BaseCtrl : public BaseObject {
 public:
  explicit BaseCtrl(EntityKind kind) : BaseObject(ObjectEnum::kGoCtrl), kind(kind) {}
  const EntityKind kind;
  Ref<Object> gameobject;  // none when it has been given back
  Ref<UIAnimator> uIAnimator;

  virtual void OnBegin() {}  // its object stands in its place
  virtual void OnTick() {}
  virtual void OnFixedTick() {}
  virtual void OnLateTick() {}
  virtual void OnPause() {}
  virtual void OnContinue() {}
  virtual void OnRelease() {}

  void Destroy();  // gives its object back; once
};

// The entities that live, in the order in which they came.
class GameEntityManager : public Singletion<GameEntityManager> {
 public:
  // A new one below `parent`, at a world position or else where `parent` is.
  template <class Ctrl>
  Ref<Ctrl> Create(Ref<Ctrl> entity, const Ref<Object>& parent, std::optional<Vec3> position = {}) {
    Begin(entity, parent, position);
    return entity;
  }
  void RecoveryEntity(const Ref<BaseCtrl>& entity);
  void ClearEntity();

  // Not while the game is halted.
  void Tick() { TickAll(&BaseCtrl::OnTick); }
  void FixedTick() { TickAll(&BaseCtrl::OnFixedTick); }
  void LateTick() { TickAll(&BaseCtrl::OnLateTick); }
  void AllPause() { ForAll(&BaseCtrl::OnPause); }
  void AllContinue() { ForAll(&BaseCtrl::OnContinue); }
  size_t Count() const { return entitys.size(); }

 private:
  void Begin(const Ref<BaseCtrl>& entity, const Ref<Object>& parent, std::optional<Vec3> position);
  void TickAll(void (BaseCtrl::*tick)());
  void ForAll(void (BaseCtrl::*call)());
  std::vector<Ref<BaseCtrl>> entitys;
};

inline GameEntityManager& Entities() { return *GameEntityManager::Instance(); }

}  // namespace mergeblock
