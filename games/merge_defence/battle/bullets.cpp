#include "games/merge_defence/battle/bullets.h"

#include "games/merge_defence/app.h"
#include "games/merge_defence/battle/effects.h"
#include "games/merge_defence/battle/enemies.h"

namespace cardefender {

namespace {
constexpr double kTick = 0.0167;  // seconds

// Where on its way, 0 to 1, a point enters a rectangle; above 1: it does not.
float EntersAt(Vec2 from, Vec2 way, const Rect& rect) {
  constexpr float kNever = 2;
  float enters = 0, leaves = 1;
  auto narrow = [&](float start, float length, float low, float high) {
    if (std::abs(length) < 1e-6f) {
      if (start < low || start > high) enters = kNever;
      return;
    }
    const float a = (low - start) / length, b = (high - start) / length;
    enters = std::max(enters, std::min(a, b));
    leaves = std::min(leaves, std::max(a, b));
  };
  narrow(from.x, way.x, rect.x, rect.Max().x);
  narrow(from.y, way.y, rect.y, rect.Max().y);
  return enters <= leaves ? enters : kNever;
}
}  // namespace

Damage DamageOf(const BulletsData& bullet, int upgrades, Random& chance) {
  double damage = bullet.Damage * std::pow(double(bullet.DamageCoefficient), upgrades);
  damage *= 1 + contains->EquipmentPercentIncreaseDamage;
  const bool isCritical = chance.Chance(bullet.CritChange * (1 + contains->EquipmentPercentIncreaseCritRate));
  if (isCritical) damage *= bullet.CritAmount * (1 + contains->EquipmentPercentIncreaseCritAmount);
  damage *= 1 - chance.Float(0, bullet.DamageMissRange);
  return {Amount{damage, bullet.DamageUnit}.FixUnit(), isCritical};
}

void InstanceBullets(int weaponLevel, int upgrades, Vec2 position, float angle) {
  const BulletsData& bullet = GameData::Instance().GetBullets(weaponLevel);
  Ref<Object> object = GetPool(bullet.BulletId, false);
  if (!object) return;
  object->Get<BulletsBehaviour>()->Init(bullet, upgrades, position, angle);
  object->SetActive(true);
}

void BulletsBehaviour::Init(const BulletsData& bullet, int upgrades, Vec2 position, float angle) {
  constexpr float kPerTick = 0.02f;
  BulletsProperty = &bullet;
  position_ = position;
  step_ = Vec2{0, bullet.SpeedMoving * (1 + contains->SpeedUpTimes) * kPerTick}.Rotated(angle);
  level_weapon_ = upgrades;
  Get<SpriteView>()->sprite = Picture("bullets/" + NameOf(typeid(PoolId), int(bullet.BulletId)));
  object->SetPosition(position);
  object->SetLocalAngle(angle);
  BulletsManager::InstanceAwake()->Register(this);
}

bool BulletsBehaviour::IUpdate() {
  constexpr Rect kSeen{-22, -11, 44, 22};
  Ref<EnemyBehaviour> hit;
  float nearest = 1;
  for (const Ref<EnemyBehaviour>& enemy : AllEnemies()) {
    const Rect body = enemy->Body();
    const Vec2 half = box_cast_size_renderer / 2;
    const Rect reach{body.x - half.x, body.y - half.y, body.width + 2 * half.x, body.height + 2 * half.y};
    const float at = EntersAt(position_, step_, reach);
    if (at <= nearest) nearest = at, hit = enemy;
  }
  position_ += step_;
  object->SetPosition(position_);
  if (!hit && kSeen.Contains(position_)) return true;
  Get<PoolComponent>()->ReturnPools();
  if (hit) OnHit(hit, position_);
  return false;
}

void BulletsBehaviour::OnHit(const Ref<EnemyBehaviour>& enemy, Vec2 at) const {
  const Damage damage = DamageOf(*BulletsProperty, level_weapon_, Dice());
  auto hurt = [&](const Ref<EnemyBehaviour>& one, Vec2 where) {
    if (!one->IsActiveHit()) return;
    ShowText(damage.isCritical ? PoolId::FxTextCritDamage : PoolId::FxTextDamage, where,
             AppendFromUnit(damage.amount));
    one->OnHit(damage.amount);
  };
  const bool isRocket = size_explode > 0;
  ShowEffect(isRocket ? PoolId::FxRocketExplode : PoolId::FxExplodeNormalBullet, at);
  PlayAudioSound(isRocket ? SoundId::FxRocketExplode : SoundId::FxHitEnemy);
  if (!isRocket) return hurt(enemy, at);
  const std::vector<Ref<EnemyBehaviour>> all = AllEnemies();
  for (const Ref<EnemyBehaviour>& one : all) {
    const Rect body = one->Body();
    const Vec2 closest{std::clamp(at.x, body.x, body.Max().x), std::clamp(at.y, body.y, body.Max().y)};
    if (one->IsActive() && Distance(at, closest) <= size_explode) hurt(one, one->object->Position().xy());
  }
}

void BulletsManager::OnLateFrame() {
  for (debt_ += Time().step; debt_ >= kTick; debt_ -= kTick) {
    std::erase_if(iBullets_,
                  [](const Ref<BulletsBehaviour>& bullet) { return !bullet || !bullet->IUpdate(); });
  }
}

REGISTER(BulletsBehaviour, box_cast_size_renderer, size_explode);
REGISTER(BulletsManager);

}  // namespace cardefender
