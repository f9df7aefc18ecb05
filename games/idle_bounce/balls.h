// What the player levels up, balls and the tap, and the balls that bounce.
#pragma once

#include "games/idle_bounce/money.h"

namespace duzovovav {

class Circle;

// A kind of ball, or the tap. Its values stand in the scene; what has been bought is kept under its object's
// name.
class Upgradeable : public Component {
 public:
  double damageBase = 1, costSpinBase = 10;
  float priceScalingFactor = 0.18f, speed = 10;
  std::vector<GrowRule> damageGrowRules;
  int requiredLevel = 0;    // of the field, to unlock it
  bool isPrestige = false;  // hits all around, and stays at a new start, which its first level brings
  bool isTap = false;
  Ref<Sprite> sprite;
  Color trail;
  Ref<Object> viewTemplate;  // of its ball; none: as all others
  float boosterSpeedMultiplier = 2, boosterSizeMultiplier = 2, boosterPowerMultiplier = 2;
  int boosterSpeedTime = 60, boosterSizeTime = 60, boosterPowerTime = 60;  // seconds

  Event<> onStatsChanged;
  TimeBonus boosterSpeed, boosterSize, boosterPower;  // its own

  int level() const { return level_; }
  int spinCount() const { return spinCount_; }  // levels bought since the last new start
  bool isUnlockable() const;
  bool isNewStart() const { return isPrestige && level_ == 0; }  // buying it begins the game anew
  double damageCurrent() const;
  double damageCurrentBoosted() const { return damageCurrent() * double(boosterPower.currentMultiplier()); }
  double dps() const;  // about what it does in a second
  double spinPrice() const;
  void AddLevel();
  void Upgrade(int up);  // levels that are given or taken, at the same price
  void ResetStats();
  // Each begins its booster anew. A locked ball has none.
  void AddSpeed() { Boost(boosterSpeed, boosterSpeedTime); }
  void AddSize() { Boost(boosterSize, boosterSizeTime); }
  void AddPower() { Boost(boosterPower, boosterPowerTime); }
  void AddBoosters();  // all three

  void OnCreate() override;

 private:
  std::string SpinsKey() const { return object->Name() + (isTap ? "_spincount" : "_spins"); }
  void Changed();
  void Boost(TimeBonus& booster, int seconds);
  int level_ = 0, spinCount_ = 0;
};

struct SlotsController {
  // Buys a level; false when there are too few credits.
  static bool Spin(const Ref<Upgradeable>& upgradeable);
  static int tutorialCounter() { return DataManager::instance->GetInt("tutorialCounter"); }
};

class BallView : public Component {
 public:
  Ref<Object> look;
  Ref<SpriteView> face, trail;
  float angleChangingDelta = 3;  // degrees, at each contact
  float aoeRange = 2, timeShow = 0.8f;

  void Init(const Ref<Upgradeable>& ball);
  void ReadParameters();  // comes in when its kind has been bought, and goes with its last level
  void Disable();         // stands still: for the show of a new start, or to come in anew
  void Hide() { object->SetActive(false); }
  bool IsOfNormalBall() const { return !ball_->isPrestige; }

  void OnContactBegin(const Contact& contact) override;
  void OnFrame() override;

 private:
  Routine Appear();
  float SpeedCurrent() const;
  void Launch();
  void DealDamageAOE(const Ref<Circle>& circle, Vec2 point);
  Ref<Upgradeable> ball_;
  float sinceTurn_ = 0, sinceCheck_ = 0, sinceSeen_ = 0;  // seconds
  Vec2 seenAt_;                                           // it has been near this place since then
  bool isFlying_ = false;
};

class BallsController : public Latest<BallsController> {
 public:
  Ref<Object> viewTemplate;
  Ref<Upgradeable> tap;
  std::vector<Ref<Upgradeable>> balls;                                   // the weakest first
  float touchMultiplier = 6, speedMultiplier = 2, incomeMultiplier = 2;  // of the boosters

  TimeBonus touchBooster, speedBooster, incomeBooster;
  Multiplier multiplierGlobal;

  double dpsTotal() const;
  void HandleDamage(double damage);                             // pays for it
  int GetBallIdLastUnlocked(bool countsPrestige = true) const;  // its number among those that count
  void ResetBalls();  // all but the prestige ones are locked again, and drawn in
  void EndReset();

  void OnCreate() override;
  void OnStart() override;
  void OnDestroy() override { multiplierGlobal.onChanged.Clear(); }

 private:
  std::vector<Ref<BallView>> views_;
};

}  // namespace duzovovav
