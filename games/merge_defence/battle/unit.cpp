#include "games/merge_defence/battle/unit.h"

#include "games/merge_defence/app.h"
#include "games/merge_defence/battle/bullets.h"
#include "games/merge_defence/battle/effects.h"
#include "games/merge_defence/battle/game_manager.h"
#include "games/merge_defence/economy/earnings.h"

namespace cardefender {

// --- Weapons ---

void WeaponBehaviour::Init(int unitLevel) {
  unitLevel_ = unitLevel;
  weapon_ = &GameData::Instance().GetWeapon(unitLevel);
}

void WeaponBehaviour::Send(Vec2 from, float angle) const {
  InstanceBullets(weapon_->Level, player->GetNumberUpgradeItemProfitCoefficient(unitLevel_), from, angle);
}

Routine WeaponBehaviour::Shoot() {
  for (;;) {
    co_await Seconds(weapon_->FireRate * (1 - contains->SpeedUpTimes));
    if (!IsPauseShooter) Fire();
  }
}

namespace {
// Where the barrels of a level's gun end, beside its middle.
const std::vector<float>& BarrelsOf(int unitLevel) {
  static const std::vector<float> kOne{0}, kTwo{-0.17f, 0.17f}, kThree{-0.28f, 0, 0.28f};
  return unitLevel < 9 ? kOne : unitLevel < 17 ? kTwo : kThree;
}
}  // namespace

void WeaponBehaviour::Fire() {
  if (transform_holder.empty()) FireGun();
  for (const Ref<Object>& barrel : transform_holder) {
    const Vec2 end = barrel->Position().xy();
    const float angle = barrel->LocalAngle();
    const float between = Dice().Float(min_angle_each_bullet, max_angle_each_bullet);
    const int count = weapon_->NumberBullets;
    for (int i = 0; i < count; ++i) Send(end, angle + between * (float(i) - float(count - 1) / 2));
    ShowEffect(PoolId::Muzzle, end, angle);
  }
  OnShooter();
  PlayAudioSound(SoundId::Shoot);
}

// One bullet takes the barrels in turn, several spread over them.
void WeaponBehaviour::FireGun() {
  const float between = Dice().Float(min_angle_each_bullet, max_angle_each_bullet);
  const std::vector<float>& barrels = BarrelsOf(weapon_->Level);
  const Vec2 middle = muzzle->Position().xy();
  const int count = weapon_->NumberBullets;
  ++volleys_;
  for (int i = 0; i < count; ++i) {
    const float fromMiddle = float(i) - float(count - 1) / 2;
    const float aside = count == 1 ? barrels[size_t(volleys_) % barrels.size()]
                                   : barrels.back() * 2 * fromMiddle / float(count - 1);
    Send(middle + Vec2{aside, 0}, between * -fromMiddle);
  }
  for (float aside : barrels) ShowEffect(PoolId::Muzzle, middle + Vec2{aside, 0});
}

// --- Units ---

void BasePlaneComponent::OnCreate() { weapon_behaviour->OnShooter.Add(this, &BasePlaneComponent::Jump); }

void BasePlaneComponent::Init(const ItemNodeData& data) {
  NodeComponent::Init(data);
  sprite_renderer->sprite = Picture(Join("units/Item_", data.Level));
  gun->sprite = Picture(Join("guns/Item_", data.Level));
  weapon_behaviour->Init(data.Level);
  SetHeld(false);
  mayShoot_ = true;
}

void BasePlaneComponent::SetIndex(Cell to) {
  NodeComponent::SetIndex(to);
  Aim();
}
// A unit in the hand shoots wherever it is, and lies over the keys and the bin.
void BasePlaneComponent::SetHeld(bool isHeld) {
  constexpr int kOverKeys = 110;
  if (std::exchange(isHeld_, isHeld) == isHeld) return;
  for (const Ref<SpriteView>& part : {sprite_renderer, gun})
    part->sortingOrder += isHeld ? kOverKeys : -kOverKeys;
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

// Less than under a finger: some of them always do.
void BasePlaneComponent::Jump() {
  constexpr float kJumps = 1.15f;
  if (!isMoving) Pop(object, kJumps);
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
                                           Middle());
  Pop(object);
  ShowEffect(PoolId::FxTapCoins, Middle());
  PlayAudioSound(SoundId::TapOnItem);
  PostMissionEvent(MissionId::TapOnItem);
  MaybeTalk();
}

Routine BasePlaneComponent::EarnCoins() {
  co_await Seconds(Dice().Float(0, 1));
  for (;;) {
    co_await Seconds(_ItemNodeData->PerCircleTime);
    if (IsInFront()) continue;
    GameManager::InstanceAwake()->FxDisplayEarnCoin(AtLeastOne(EarningManager::GetRealEarning(Payout(1))),
                                                    Middle() + Vec2{0, 0.5f});
    PlayAudioSound(SoundId::TapOnItem);
    MaybeTalk();
    Jump();
  }
}

REGISTER(WeaponBehaviour, muzzle, transform_holder, min_angle_each_bullet, max_angle_each_bullet, OnShooter);
REGISTER(BasePlaneComponent, sprite_renderer, gun, weapon_behaviour);

}  // namespace cardefender
