// What falls: blocks, balls, bars, crosses, bundles of sticks, and arrows that find the keeper.
#pragma once

#include "games/keeper_dodge/framework.h"

namespace keeper {

class ObstacleHitManager;

enum class ObstacleKind { kSquare, kCircle, kRotator, kArrow, kStick, kLongs };

// Waits hidden at the spawner until it is dropped, and goes back there when it has fallen far enough. Crosses
// and bundles consist of pieces that come apart and fall on their own.
class Obstacle : public Component {
 public:
  ObstacleKind ObstacleType = ObstacleKind::kSquare;
  bool dontScale = false, dontMove = false, dontRotate = false;
  bool maintainAspectRateo = true;
  Vec2 minMaxSize{0.5f, 2};                // against the template's
  Vec2 minMaxMovement{-2, 2};              // from the spawner, along x
  float maxYSpeed = -3.5f;                 // it falls no faster
  std::vector<Ref<Object>> specialPieces;  // of a cross the hub first
  Ref<Trail> arrowTrail;

  bool hit = false;          // something has touched it
  bool hitByKepper = false;  // the keeper has
  bool spawned = false;

  void Spawn();  // as new, hidden at the spawner
  void Drop();
  void Show(bool visible);
  void ReAddToList();  // bars are used only once
  void GoHome();
  void CompoundSpecialHit(const Ref<Object>& piece);  // each piece feels its first touch only
  void ObstacleHit() { hit = true; }
  void OnFrame() override;

 private:
  struct Place {
    Vec3 position, angles, scale;
  };
  void Remember();
  void Reassemble();
  void SpecialDetach(size_t piece);
  void LimitSpeed(const Ref<Body>& body) const;

  Vec3 startingScale_;
  std::vector<Place> places_;  // of the pieces
  std::vector<Ref<Body>> specialRigids_;
  std::vector<bool> specialHits_;
  bool isKnown_ = false;
};

// Turns an obstacle for as long as this piece holds on to it, and itself where that has no body.
class Rotator : public Component {
 public:
  int direction = 1;
  Ref<Object> objectParent;
  void OnEnable() override;
  void OnPhysicsStep() override;
};

// Flies towards the keeper. The ring can catch it; through the gap it hits.
class Arrow : public Component {
 public:
  Ref<Obstacle> obstacle;
  Ref<ObstacleHitManager> obstacleHit;
  Ref<Drawable> sprite;
  Color color1, color2;  // it blinks
  float speed = 2.2f;    // world units a second
  bool disappearing = false;

  void Hit(bool isCaught);  // bursts; caught ones bring a point
  void OnEnable() override;
  void OnFrame() override;
  void OnTriggerEnter(const Contact& contact) override;

 private:
  Routine Blink();
};

}  // namespace keeper
