// The keeper: a ring with a gap that turns around a core, and the face on it.
#pragma once

#include "games/keeper_dodge/framework.h"

namespace keeper {

class ObstacleSpawner;

// Arrows fly towards it.
class CharacterManager : public Latest<CharacterManager> {};

// Follows the finger.
class KeeperManager : public Latest<KeeperManager> {
 public:
  float movSpeed = 400;  // 20 to each world unit of x a second
  Vec2 mousePos;         // on the screen
  bool isInput = false;
  // What the keeper's middle keeps away from: the posts, and the strips above and below the field. World
  // units.
  float fromMiddle = 2, fromTop = 2, fromBottom = 1.5f;

  void OnPhysicsStep() override;

 private:
  Vec2 Target() const;
};

// Turns the keeper's body, and the ring with it.
class CharacterRotatorControl : public Component {
 public:
  float speedMultiplier = 1;  // turns a second
  void OnPhysicsStep() override;
};

// Keeps the face upright, and lets it look where it goes.
class CharacterSpriteManager : public Component {
 public:
  Ref<Object> look;  // what moves on the face
  void OnFrame() override;

 private:
  Vec2 last_;
};

// The core. What touches it ends the run, unless the player takes the one chance of the run.
class CharacterHitManager : public Latest<CharacterHitManager> {
 public:
  bool hasBeenHit = false;
  Ref<Object> keeper;        // the whole
  Ref<Object> playerSprite;  // the face, with a body that sleeps until the hit
  Ref<CharacterSpriteManager> playerSpriteManager;
  Ref<Object> keeperRing, playerParticle, hitSprite;
  Ref<Object> shield;  // shown while nothing can hit it
  Ref<Drawable> flash;
  Ref<Object> spawner;

  void Hit();
  void Save();
  void Load();            // the second chance
  void Kill(float rest);  // seconds until the window
  void OnTriggerEnter(const Contact& contact) override;

 private:
  void Flash();
  void LoseFace();
  void ClearTheWay();
  Vec3 sPos_, sPospsm_;
  float sRot_ = 0;
  Ref<Object> faceParent_;
};

bool IsKeeper(const Ref<Object>& object);
bool IsKeeperRing(const Ref<Object>& object);

}  // namespace keeper
