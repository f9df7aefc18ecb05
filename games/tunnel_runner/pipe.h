// What comes towards the player: pieces of the pipe, walls with gaps, and stars.
#pragma once

#include "games/tunnel_runner/framework.h"

namespace vortex {

// Stands in the pipe until the camera has passed it, then goes back to its pool.
class SpawnableObject : public Component {
 public:
  Ref<Object> end;          // marks its far end
  float checkDelay = 0.5f;  // seconds between two looks at the camera
  float PositionEnd() const;
  void OnEnable() override;
};

// Lies across the whole pipe and counts who passes.
class SpawnableTrigger : public SpawnableObject {
 public:
  Event<> onTriggered;
  bool IsTouchedBy(Vec3 place, float radius) const;
  void Pass();
};

// A solid part of an obstacle, made of a sector or a box.
class ObstacleSection : public Component {
 public:
  bool IsTouchedBy(Vec3 place, float radius) const;
};

class SpawnableStar : public Component {
 public:
  float radius = 0.4f;
  bool IsTouchedBy(Vec3 place, float other) const;
};

class SpawnableObstacle : public SpawnableObject {
 public:
  int spawnRate = 1;             // its weight among the others
  int startPos = 0, endPos = 0;  // it comes between so many obstacles; an end of 0: for ever
  float speedRotation = 0;       // degrees a second
  bool isRandomizeDirection = false;
  float timeRotation = 0;          // seconds until it turns back or stops; 0: never
  bool isDirectionChange = false;  // it turns back
  bool isRandomizeAngle = false;
  float minAngle = 0, maxAngle = 360;
  bool isHideAnimation = true;
  float hideDelay = 0.2f, hideTime = 0.3f;

  void Paint(Color color);
  void Hide();     // shrinks, when it can
  void GiveWay();  // and brings no point
  bool IsHiding() const { return hiding_ >= 0; }
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;

 private:
  void OnPassed();
  void LeaveTrigger();
  void Shrink();
  Vec3 createdAngles_;
  std::vector<std::pair<Ref<Object>, Vec3>> sections_;  // and their scales
  Ref<SpawnableTrigger> trigger_;
  float turned_ = 0, hiding_ = -1;  // seconds
};

// Obstacles that belong together.
struct ObstaclesPattern {
  int startPos = 0, endPos = 0, spawnRate = 1;
  std::vector<Ref<Object>> obstacles;
};

struct PipeMaterial {
  Color color, second;  // its rings take turns; the second is multiplied with the first
};

// Places pipe and obstacles ahead of the camera.
class LevelController : public Latest<LevelController> {
 public:
  Ref<Object> prefabPipe, prefabTrigger;
  bool isUseSingleObstacles = true, isUsePatterns = true;
  std::vector<Ref<Object>> prefabsObstacles;
  float firstObstacle = 18;  // after three seconds of free flight
  float spaceBetweenObstacles = 9;
  std::vector<ObstaclesPattern> patterns;
  PipeMaterial materialPipeLight, materialPipeDark;
  std::vector<Color> colors;
  int colorLength = 5;  // obstacles of one colour, when there are no patterns

  int ObstacleCounter() const { return obstacleCounter_; }
  void SetNight(bool isNight);
  void ClearTheWay(float z);  // from there on, for some three seconds of flight
  void OnCreate() override;
  void OnFrame() override;

 private:
  void PlacePipes();
  void PlaceObstacle();
  void PlaceTriggerAlone();
  void CalculateRates();
  Ref<Object> NextOfPattern();
  void Spawn(const Ref<Object>& prefab);
  void AdvanceColor();

  std::vector<int> obstacleRates_, patternsRates_, recalcPoints_;
  int obstacleCounter_ = 0, patternCurrent_ = 0, patternItemCurrent_ = 0;
  int colorCurrent_ = 0, colorCounter_ = 0;
  bool isPatternNow_ = false;
  float nextPipe_ = 0, nextObstacle_ = 0;
  Vec3 pos_;
};

}  // namespace vortex
