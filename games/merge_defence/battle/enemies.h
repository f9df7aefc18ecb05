// Who comes down the field.
#pragma once

#include "games/merge_defence/battle/waves.h"

namespace cardefender {

// Bugs drift from side to side, rocks and traps fall straight, bosses wander about and never come down.
class EnemyBehaviour : public Component {
 public:
  Ref<Text> EnemyValue;  // hit points
  Ref<SpriteView> look;
  Ref<Object> health;  // how much is left of them, as a bar
  Vec2 size{1.2f, 1.2f};
  float sways = 0, spins = 0;  // degrees; degrees a second

  void Init(const EnemyData& data, Vec2 position, int levelRound);
  EnemyId GetEnemyId() const { return data_->EnemyId; }
  Rect Body() const { return Rect::Around(position_, size); }
  bool IsActiveHit() const;  // nobody is hurt before the player sees him
  void OnHit(Amount damage);
  void OnFrame() override;

 private:
  void Move(float step);
  void Wander(float step);
  void Show(const Ref<Sprite>& picture);
  void OnBreak();
  const EnemyData* data_ = nullptr;
  Ref<Sprite> sound_, damaged_, pale_;
  Vec2 position_, target_;
  DirectionId direction_left_right_ = DirectionId::None;
  Amount hp_, fullHp_;
  float speed_ = 0;
  int level_ = 0;  // sets hit points and gold
  double paleUntil_ = 0;
};

class EnemyManager : public Singleton<EnemyManager> {
 public:
  Vec2 spawnCenter{0, 7.7f}, spawnSize{4.8f, 1};
  Vec2 bossCenter{0, 4}, bossReach{1.9f, 3};  // how far it goes from there
  float upperEdge = 6.8f, lowerEdge = -9.6f;  // of the field as it is seen

  bool isReady = false;  // they come

  void ReloadLevel(int levelRound);
  void RemoveLevel();
  const std::vector<Ref<EnemyBehaviour>>& Enemies() const { return IEnemy_; }
  const Waves& GetWaves() const { return waves_; }
  void AlterRemoveEnemy(const Ref<EnemyBehaviour>& enemy);  // back to its pool
  void AlterRefresh(const Ref<EnemyBehaviour>& enemy);      // it comes again
  void AlterDestroy(const Ref<EnemyBehaviour>& enemy);      // it counts as gone
  void OnCreate() override;
  void OnFrame() override;

 private:
  void Spawn();
  std::vector<Ref<EnemyBehaviour>> IEnemy_;
  Waves waves_;
  float sinceLast_ = 0;
};

// Who is on the field. In a scene without their manager that is nobody.
const std::vector<Ref<EnemyBehaviour>>& AllEnemies();

}  // namespace cardefender
