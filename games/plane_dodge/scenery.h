// What surrounds a run: clouds, trails and explosions. None of it changes how the run goes.
#pragma once

#include <deque>

#include "games/plane_dodge/framework.h"

namespace plane {

// Keeps the camera above the plane.
class CameraFollow : public Component {
 public:
  void OnLateFrame() override;
};

// A wide field of clouds, made once. It moves after the plane when that has come far.
class CloudsSpawner : public Drawable {
 public:
  std::vector<Ref<Sprite>> cloudsList;
  int numberOfCloudsToSpawnEachTime = 35000;
  float maxDistanceToSpawnNewClouds = 500, cloudsSpawnRadius = 800;  // world units

  void OnStart() override;
  void OnLateFrame() override;
  void Draw(Painter& painter, Color tint) override;
  Rect Bounds() const override;
  bool IsHit(Vec2) const override { return false; }

 private:
  struct Cloud {
    Vec2 at;
    int look;
  };
  std::vector<Cloud> clouds_;  // from the lowest to the highest
};

// Holds the strokes of all trails, also when those who left them are gone.
class SketchLinesContainer : public Drawable {
 public:
  static Ref<SketchLinesContainer> Instance() { return Find<SketchLinesContainer>(); }
  Ref<Sprite> sketchLine;  // drawn upright
  float fadeTimer = 5;     // seconds until a stroke begins to fade

  void Drop(Vec2 from, Vec2 to, float width, const Ref<Sprite>& look);
  int Count() const { return int(lines_.size()); }
  void OnFrame() override;
  void Draw(Painter& painter, Color tint) override;
  Rect Bounds() const override { return {}; }
  bool IsHit(Vec2) const override { return false; }

 private:
  float Alpha(double time) const;
  struct SketchLine {
    Vec2 middle;
    float angle, width;
    double time;
    Ref<Sprite> look;
  };
  std::deque<SketchLine> lines_;  // the oldest first
};

// Leaves strokes behind its object, each pointing back at the last.
class SketchLineParticle : public Component {
 public:
  float dist = 0.8f;       // world units between two strokes
  float width = 0.1f;      // of a stroke
  Ref<Sprite> sketchLine;  // none: that of all
  void OnStart() override { savedLinePosition_ = object->Position().xy(); }
  void OnLateFrame() override;

 private:
  Vec2 savedLinePosition_;
};

class ExplosionSpawner : public Latest<ExplosionSpawner> {
 public:
  Ref<Object> explosionEffect, sparkleEffect;  // templates that end by themselves
  Ref<Clip> sound;
  void SpawnExplosion(Vec3 position);
  void SpawnSparkle(Vec3 position) { sparkleEffect->CopyAt(position); }  // something was collected
};

class SelfDestroy : public Component {
 public:
  float destructionTime = 15;  // seconds
  void OnStart() override {
    After(destructionTime, [this] { object->Destroy(); });
  }
};

class ConstantRotation : public Component {
 public:
  void OnFrame() override { object->Turn(90 * Time().step); }
};

}  // namespace plane
