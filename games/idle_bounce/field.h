// The walled field, its numbered circles, and the levels that they make up.
#pragma once

#include "games/idle_bounce/money.h"

namespace duzovovav {

// Its colour tells how full it is; it answers every hit.
class Circle : public Component {
 public:
  Ref<Object> body;  // what moves
  Ref<SpriteView> face, ring;
  Ref<Text> textHealth;
  Gradient gradient{{{0, Color::Hex(0x3C6409)},  // from full to gone
                     {0.3f, Color::Hex(0x4F7F12)},
                     {0.55f, Color::Hex(0x9BD147)},
                     {1, Color::Hex(0xD3EBAE)}}};
  Color colorTextFull = kWhite, colorTextNormal = Color::Hex(0x2C4D04);  // full, and later
  float showAnimationTime = 0.35f;                                       // seconds
  // Of its size as it appears, and in the seconds after a hit, where a scene wants them otherwise.
  std::optional<Curve> showAnimationCurve, sizeDamageCurve;
  Color colorImageDamaged, colorTextDamaged;  // after each hit, for a moment
  float timeColorDamaged = 0.3f;              // seconds

  double healthCurrent() const { return healthCurrent_; }
  Vec2 Place() const { return object->Position().xy(); }
  void SetHealth(double current, double most);
  void GetDamage(double damage);                // pays for what it really takes
  void TapDamage(double damage, bool isFresh);  // a held finger hits again after a while

  void OnEnable() override;
  void OnFrame() override;

 private:
  void ShowHealth();
  void SetColor();
  double healthCurrent_ = 1, healthMax_ = 1;
  float age_ = 0, delay_ = 0, sinceHit_ = 0, sinceTap_ = 0;  // seconds
  float pulse_ = 0;                                          // on sizeDamageCurve
};

struct Hit {
  Ref<Circle> circle;
  double damage = 0;
};

struct CirclePlace {
  float x = 0, y = 0, z = 0;
};
struct CircleData {
  CirclePlace pos;
  std::string hp;
};

class GameFieldController : public Latest<GameFieldController> {
 public:
  Ref<Object> circleTemplate, particleTap, particleDestroy;
  Ref<Object> circles;  // what carries them; spins away at a new start
  Ref<Object> swirl;
  Vec2 center, size{6.37f, 5.48f};  // between the walls
  Vec2 handPoint;                   // of the circle that the first tap is asked for
  int circleHealthBase = 4;
  std::vector<GrowRule> circleGrowRules;
  int minBalls = 13, maxBalls = 15;
  bool isSquare = false;  // a level's circles stand in rows, not in rings
  // In rings: how far they keep from the walls and from each other, and stand out of line.
  float borderOffset = 0.3f, circleOffset = 0.6f, circleSpawnRandomOffset = 0.2f;

  Event<int> onLevelUp;
  Event<float> onLevelProgressChanged;  // the part that is left
  Event<bool> onReset;                  // a new start begins, or has ended

  int levelCurrent() const { return levelCurrent_; }  // from 0
  float levelProgress() const;
  bool isResetInProgress() const { return isResetInProgress_; }
  std::vector<Ref<Circle>> Alive() const;
  // For a ball that comes in: the middle, unless circles close it in there; then where there is most room.
  Vec2 PlaceForBall() const;
  void HandleDamage(double damage);
  // A hit that spreads from a point: others take less the farther they stand, and at least 1.
  std::vector<Hit> HitsAround(const Ref<Circle>& circle, Vec2 point, float range, double damage) const;
  void SpawnParticle(bool isDestroy, const Circle& circle);
  void CountCollection();    // every third one shows an ad
  void AddLevel(int value);  // leaves the field for that of a later level
  void TimeWarp(int hours);  // the earnings of so much time, at once
  void ResetPlay();          // back to the first level; what goes is gone at once, whatever is still to see
  void SaveDateCurrent();
  void SaveLevel();

  void OnCreate() override;
  void OnStart() override;
  void OnPause(bool paused) override;
  void OnDestroy() override;

 private:
  float CircleRadius() const;
  Ref<Circle> SpawnCircle(Vec2 point);
  void CheckFirstStart();
  void GenerateCircles();
  void GenerateCirclesRadial(int count);
  void GenerateCirclesSquare(int count);
  void LoadLevel();
  void NewLevel() { AddLevel(1); }
  void KeepBestLevel();
  void CheckLastVisit();
  void Save();
  Routine SpinAway();

  std::vector<Ref<Circle>> circlesList_;
  int levelCurrent_ = 0, collectCounter_ = 0;
  double hpTotal_ = 0, hpCurrent_ = 0;
  double away_ = 0;  // seconds, that are paid when the player collects
  bool isResetInProgress_ = false;
};

// Taps reach the circle under each finger, again and again while it rests there; the mouse may also move.
// Boosted, they come quicker and reach its neighbours, too.
class InputController : public Latest<InputController> {
 public:
  float touchDelay = 0.2f;  // seconds between the hits of a held finger

  void OnFrame() override;

 private:
  void Tap(const Finger& finger);
};

}  // namespace duzovovav
