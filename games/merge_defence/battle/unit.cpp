#include "games/merge_defence/battle/unit.h"

#include "games/merge_defence/app.h"
#include "games/merge_defence/battle/bullets.h"
#include "games/merge_defence/battle/effects.h"
#include "games/merge_defence/battle/game_manager.h"
#include "games/merge_defence/economy/earnings.h"

namespace cardefender {

// --- Weapons ---

Routine WeaponBehaviour::Shoot() {
  for (;;) {
    co_await Seconds(weapon_->FireRate * (1 - contains->SpeedUpTimes));
    if (!IsPauseShooter) Fire();
  }
}

void WeaponBehaviour::Fire() {
  const float between = Dice().Float(min_angle_each_bullet, max_angle_each_bullet);
  for (const Ref<Object>& barrel : transform_holder) {
    const Vec2 muzzle = barrel->Position().xy();
    for (int i = 0; i < weapon_->NumberBullets; ++i) {
      const float aside = between * (float(i) - float(weapon_->NumberBullets - 1) / 2);
      InstanceBullets(weapon_->Level, muzzle, barrel->LocalAngle() + aside);
    }
    ShowEffect(PoolId::Muzzle, muzzle, barrel->LocalAngle());
  }
  OnShooter();
  PlayAudioSound(SoundId::Shoot);
}

// --- Units ---

void BasePlaneComponent::OnCreate() { weapon_behaviour->OnShooter.Add(this, &BasePlaneComponent::Recoil); }

void BasePlaneComponent::Init(const ItemNodeData& data) {
  NodeComponent::Init(data);
  sprite_renderer->sprite = Picture(Join("units/Item_", data.Level));
  gun->sprite = Picture(Join("guns/Item_", data.Level));
  weapon_behaviour->Init(GameData::Instance().GetWeapon(data.Level));
  isHeld_ = false;
  mayShoot_ = true;
}

void BasePlaneComponent::SetIndex(Cell to) {
  NodeComponent::SetIndex(to);
  Aim();
}
// A unit in the hand shoots wherever it is.
void BasePlaneComponent::SetHeld(bool isHeld) {
  isHeld_ = isHeld;
  Aim();
}
void BasePlaneComponent::SetStatePause(bool mayShoot) {
  mayShoot_ = mayShoot;
  Aim();
}

void BasePlaneComponent::Aim() {
  constexpr float kGrows = 0.12f;
  const bool hasGun = IsInFront() || isHeld_;
  weapon_behaviour->IsPauseShooter = !hasGun || !mayShoot_;
  if (gun->object->IsActiveSelf() == hasGun) return;
  gun->object->SetActive(hasGun);
  gun->object->SetLocalScale({1, 0, 1});
  Tween::ScaleTo(gun->object, 1, kGrows)->With(Ease::kOutBack);
}

void BasePlaneComponent::Recoil() {
  constexpr float kPushed = 0.8f;
  Tween::FinishAll(gun->object);
  gun->object->SetLocalScale({1, kPushed, 1});
  Tween::ScaleTo(gun->object, 1, Durations::DurationTimeScale)->With(Ease::kOutBack);
}

// --- Earning ---

Amount BasePlaneComponent::Payout(double part) const {
  const int upgrades = player->GetNumberUpgradeItemProfitCoefficient(GetLevel());
  return _ItemNodeData->Profit(upgrades).Times(_ItemNodeData->PerCircleTime * part);
}

namespace {
constexpr double kTalksWhenTapped = 0.25;
Amount AtLeastOne(Amount amount) { return amount.IsGone() ? Amount{1} : amount; }
void MaybeTalk() {
  if (Dice().Chance(kTalksWhenTapped)) PlayAudioSound(SoundId::ItemTouchTalk);
}
}  // namespace

void BasePlaneComponent::TouchHit() {
  GameManager::InstanceAwake()->FxEarnCoin(AtLeastOne(Payout(GameConfig::PercentCoinEarnFromHitItem)),
                                           GetPosition());
  Pop(object);
  ShowEffect(PoolId::FxTapCoins, GetPosition());
  PlayAudioSound(SoundId::TapOnItem);
  PostMissionEvent(MissionId::TapOnItem);
  MaybeTalk();
}

Routine BasePlaneComponent::Earn() {
  co_await Seconds(Dice().Float(0, 1));
  for (;;) {
    co_await Seconds(_ItemNodeData->PerCircleTime);
    if (IsInFront()) continue;
    GameManager::InstanceAwake()->FxDisplayEarnCoin(AtLeastOne(EarningManager::GetRealEarning(Payout(1))),
                                                    GetPosition() + Vec2{0, 0.8f});
    PlayAudioSound(SoundId::TapOnItem);
    MaybeTalk();
    if (!isHeld_ && !isMoving) Pop(object, 1.08f);
  }
}

REGISTER(WeaponBehaviour, transform_holder, min_angle_each_bullet, max_angle_each_bullet);
REGISTER(BasePlaneComponent, sprite_renderer, gun, weapon_behaviour);

}  // namespace cardefender
