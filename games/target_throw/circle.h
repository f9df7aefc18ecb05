// The target that turns.
#pragma once

#include "games/target_throw/knife.h"

namespace arrows {

// A step of how a target turns.
struct RotationVariation {
  float time = 1;  // seconds
  float z = 0;     // degrees that it turns by; the sign says which way
  Curve curve;
};

// What is on a target from the beginning. Angles count clockwise from its right.
struct LevelVariation {
  float applePosibility = 0.5f;
  std::vector<float> AppleAngles, KnifeAngles;
};

// Catches knives and turns with them. The last one makes it burst, and the next stage begins.
class Circle : public Component {
 public:
  int totalKnife = 5;                             // that it takes
  std::vector<RotationVariation> RandomRotation;  // one after the other, for ever, from the second on
  std::vector<LevelVariation> RandomLevels;       // one of them
  Ref<Object> hitParticle, splashParticle, WoodSplatParticle, BlueWoodSplatParticle;
  bool isBoss = false;  // then it takes more knives and turns faster with every boss beaten before it
  Ref<Sprite> woodSprite, blueWoodSprite;  // the two looks of a normal target
  Ref<Clip> woodHitSfx, LasthitSfx;

  std::vector<Ref<Knife>> hitedKnife;  // that the player has thrown
  int currentRoationIndex = 0, currentLevelndex = 0;

  float Radius() const { return Get<CircleCollider>()->radius; }
  void OnKnifeHit(const Ref<Knife>& k);
  void destroyMeAndAllKnives();
  static void PlayParticle(const Ref<Object>& effect, Vec3 position, float scale = 1);

  void OnCreate() override;

 private:
  void GrowWithStage();
  void ApplyRotation();
  void SpawnApple();
  void SpawnKnife();
  void setPosInCircle(const Ref<Object>& thing, float angle, float offset, float turn) const;
  void Bump();
  Routine RelaseAllKnife();
  float pace_ = 1;
};

}  // namespace arrows
