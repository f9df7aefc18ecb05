#include "games/merge_defence/battle/enemies.h"

#include "games/merge_defence/app.h"
#include "games/merge_defence/battle/effects.h"
#include "games/merge_defence/battle/game_manager.h"
#include "games/merge_defence/economy/earnings.h"

namespace cardefender {

namespace {

// The looks that a kind comes in, and what its end looks and sounds like.
struct Kind {
  std::string pictures;
  std::vector<PoolId> looks;
  PoolId burst = PoolId::FxTrapExplode;
  SoundId sound = SoundId::None;
  bool shakesCamera = false;
};

std::vector<PoolId> Series(PoolId first, int count) {
  std::vector<PoolId> series;
  for (int i = 0; i < count; ++i) series.push_back(Nth(first, i));
  return series;
}

const Kind& KindOf(EnemyId id) {
  static const std::map<EnemyId, Kind> kKinds = [] {
    std::vector<PoolId> traps = Series(PoolId::TrapEnemy_1, 10);
    for (PoolId more : Series(PoolId::TrapEnemy_11, 4)) traps.push_back(more);
    return std::map<EnemyId, Kind>{
        {EnemyId::Virus,
         {"viruses/", Series(PoolId::Enemy_1, 8), PoolId::FxVirusExplode, SoundId::FxVirusEnemyExplode}},
        {EnemyId::Rock,
         {.pictures = "rocks/",
          .looks = Series(PoolId::Rock_Enemy_1, 3),
          .sound = SoundId::FxRockEnemyExplode}},
        {EnemyId::Trap,
         {.pictures = "traps/", .looks = traps, .sound = SoundId::FxTrapEnemyExplode, .shakesCamera = true}},
        // The first one comes twice as often.
        {EnemyId::Boss,
         {.pictures = "bosses/",
          .looks = {PoolId::Boss_1, PoolId::Boss_2, PoolId::Boss_1},
          .sound = SoundId::FxBossEnemyExplode,
          .shakesCamera = true}}};
  }();
  return kKinds.at(id);
}

}  // namespace

// --- One of them ---

void EnemyBehaviour::Init(const EnemyData& data, Vec2 position, int levelRound) {
  data_ = &data;
  position_ = position;
  target_ = EnemyManager::InstanceAwake()->bossCenter;
  speed_ = Dice().Float(data.SpeedMoving / 3, data.SpeedMoving);
  const bool isWeak = data.EnemyId == EnemyId::Virus || data.EnemyId == EnemyId::Rock;
  level_ = isWeak ? Dice().Int(levelRound / 2, levelRound) : levelRound;
  hp_ = fullHp_ = Amount{double(data.Hp) * data.HpCoefficient * level_, data.HpUnit}.FixUnit();
  if (data.EnemyId == EnemyId::Virus) {
    if (direction_left_right_ == DirectionId::None) direction_left_right_ = DirectionId(Dice().Int(0, 3));
    else if (direction_left_right_ == DirectionId::Right) direction_left_right_ = DirectionId::Left;
    else direction_left_right_ = DirectionId::Right;
  }
  object->SetPosition(position);
  const std::string picture =
      KindOf(data.EnemyId).pictures + NameOf(typeid(PoolId), int(Get<PoolComponent>()->poolID));
  sound_ = Picture(picture);
  damaged_ = Picture(picture + "-damaged");
  pale_ = Picture(picture + "-hit");
  paleUntil_ = 0;
  Show(sound_);
}

bool EnemyBehaviour::IsActiveHit() const { return position_.y < EnemyManager::InstanceAwake()->upperEdge; }

void EnemyBehaviour::OnFrame() {
  auto manager = EnemyManager::InstanceAwake();
  if (!manager->isReady) return;
  if (paleUntil_ > 0 && Time().now > paleUntil_) {
    paleUntil_ = 0;
    Show(hp_ < fullHp_.Times(0.5) ? damaged_ : sound_);
  }
  Move(speed_ * Time().step);
  object->SetPosition(position_);
  if (sways > 0) look->object->SetLocalAngle(sways * float(std::sin(Time().now * 4 + position_.x)));
  if (spins != 0) look->object->Turn(spins * Time().step);
  if (position_.y > manager->lowerEdge) return;
  if (GetEnemyId() == EnemyId::Rock) manager->AlterDestroy(this);
  else manager->AlterRefresh(this);
}

void EnemyBehaviour::Move(float step) {
  if (GetEnemyId() == EnemyId::Boss) return Wander(step);
  position_.y -= step;
  if (GetEnemyId() != EnemyId::Virus) return;
  // They turn above the outer columns: further out nobody could hit them.
  const float edge = EnemyManager::InstanceAwake()->spawnSize.x / 2;
  if (position_.x > edge) direction_left_right_ = DirectionId::Left;
  if (position_.x < -edge) direction_left_right_ = DirectionId::Right;
  if (direction_left_right_ == DirectionId::Right) position_.x += step;
  if (direction_left_right_ == DirectionId::Left) position_.x -= step;
}

void EnemyBehaviour::Wander(float step) {
  constexpr float kThere = 0.1f;
  auto manager = EnemyManager::InstanceAwake();
  if (Distance(position_, target_) < kThere) {
    const Vec2 reach = manager->bossReach;
    target_ = manager->bossCenter + Vec2{Dice().Float(-reach.x, reach.x), Dice().Float(-reach.y, reach.y)};
    // Where it is seen whole, and clear of the grid.
    target_.y = std::clamp(target_.y, manager->bossCenter.y - size.y, manager->upperEdge - size.y / 2);
  }
  position_ = MoveTowards(position_, target_, step);
}

void EnemyBehaviour::Show(const Ref<Sprite>& picture) {
  look->sprite = picture;
  health->Parent()->SetActive(!hp_.IsGone());
  if (hp_.IsGone()) return;
  EnemyValue->text = AppendFromUnit(hp_);
  health->SetLocalScale({float(hp_.In(fullHp_.unit) / fullHp_.value), 1, 1});
}

void EnemyBehaviour::OnHit(Amount damage) {
  constexpr double kPale = 0.08;
  if (!IsActiveHit() || !object->IsActive()) return;
  hp_ = hp_.MinusValue(damage);
  paleUntil_ = Time().now + kPale;
  Show(pale_);
  if (hp_.IsGone()) OnBreak();
}

void EnemyBehaviour::OnBreak() {
  const Kind& kind = KindOf(GetEnemyId());
  const Amount gold{double(data_->GoldDrop) * data_->GoldCoefficient * level_, data_->GoldDropUnit};
  if (gold.value > 0)
    GameManager::InstanceAwake()->FxDisplayEarnCoin(EarningManager::GetRealEarning(gold), position_);
  if (kind.shakesCamera) FxShakeCamera();
  ShowEffect(kind.burst, position_);
  PlayAudioSound(kind.sound);
  EnemyManager::InstanceAwake()->AlterDestroy(this);
}

// --- All of them ---

void EnemyManager::OnCreate() {
  Singleton::OnCreate();
  isReady = player->IsTutorialCompleted(TutorialId::HowToPlayGame);
  waves_.Begin(GameData::Instance(), player->LevelRound);
}

void EnemyManager::ReloadLevel(int levelRound) {
  if (player->LevelRound < levelRound) return;
  player->LevelRound = levelRound;
  player->SaveHighLevelRound();
  RemoveLevel();
  waves_.Begin(GameData::Instance(), levelRound);
}

void EnemyManager::RemoveLevel() {
  for (const Ref<EnemyBehaviour>& enemy : std::exchange(IEnemy_, {}))
    enemy->Get<PoolComponent>()->ReturnPools();
}

void EnemyManager::OnFrame() {
  constexpr float kApart = 0.5f;
  if (!isReady || int(IEnemy_.size()) >= waves_.MostOnScreen() || waves_.Next() == EnemyId::None) return;
  sinceLast_ += Time().step;
  if (sinceLast_ <= kApart) return;
  sinceLast_ = 0;
  Spawn();
}

void EnemyManager::Spawn() {
  const EnemyId id = waves_.Next();
  const PoolId pool = Dice().Pick(KindOf(id).looks);
  waves_.CountSent();
  Ref<Object> object = GetPool(pool, false);
  if (!object) return AlterDestroy(nullptr);
  const float width = id == EnemyId::Boss ? 2 * bossReach.x : spawnSize.x;
  const Vec2 from = spawnCenter + Vec2{Dice().Float(-width / 2, width / 2),
                                       Dice().Float(-spawnSize.y / 2, spawnSize.y / 2)};
  Ref<EnemyBehaviour> enemy = object->Get<EnemyBehaviour>();
  enemy->Init(GameData::Instance().EnemyData.at(NameOf(typeid(PoolId), int(pool))), from,
              waves_.LevelRound());
  IEnemy_.push_back(enemy);
  object->SetActive(true);
}

void EnemyManager::AlterRemoveEnemy(const Ref<EnemyBehaviour>& enemy) {
  if (std::erase(IEnemy_, enemy) > 0) enemy->Get<PoolComponent>()->ReturnPools();
}

void EnemyManager::AlterRefresh(const Ref<EnemyBehaviour>& enemy) {
  waves_.SendAgain(enemy->GetEnemyId());
  AlterRemoveEnemy(enemy);
}

void EnemyManager::AlterDestroy(const Ref<EnemyBehaviour>& enemy) {
  AlterRemoveEnemy(enemy);
  if (waves_.CountGone() != Waves::Then::kRoundWon) return;
  player->LevelRound += 1;
  const bool isNewBest = player->LevelRound > player->HighLevelRound;
  player->SaveHighLevelRound();
  GameManager::InstanceAwake()->EnableNextGame(isNewBest);
}

const std::vector<Ref<EnemyBehaviour>>& AllEnemies() {
  static const std::vector<Ref<EnemyBehaviour>> kNobody;
  auto manager = EnemyManager::InstanceAwake();
  return manager ? manager->Enemies() : kNobody;
}

REGISTER(EnemyBehaviour, EnemyValue, look, health, size, sways, spins);
REGISTER(EnemyManager, spawnCenter, spawnSize, bossCenter, bossReach, upperEdge, lowerEdge);

}  // namespace cardefender
