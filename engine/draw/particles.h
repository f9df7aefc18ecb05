// Particles: sparks, confetti, dust, coins that fly about.
#pragma once

#include <optional>
#include <vector>

#include "engine/core/curve.h"
#include "engine/core/random.h"
#include "engine/draw/sprite.h"

namespace engine {

// Throws out small pictures that live for a moment. Lengths are in the object's own units (canvas units on a
// canvas), and pairs are a range of which each particle gets its part. Its chance is its own: effects never
// change what the rules draw.
class Particles : public Drawable {
 public:
  std::vector<Ref<Sprite>> sprites;  // one of them each; none: round dots

  // --- When, and how many ---
  float duration = 1;  // of one run; a loop begins anew
  bool loops = false;
  bool playsOnEnable = true;
  bool inRealTime = false;  // also while the game is halted
  float rate = 0;           // per second
  float rateFactor = 1;     // turned by games: 0 stops the stream, not the particles
  struct Burst {
    float at = 0;  // seconds into the run
    int count = 10;
  };
  std::vector<Burst> bursts;
  int most = 1000;  // at once
  enum class AtEnd {
    kNothing,
    kSwitchOff,
    kDestroy
  } atEnd = AtEnd::kNothing;  // of its object, when all are gone

  // --- Where they start, and which way they fly ---
  enum class Shape { kPoint, kDisc, kRing, kBox } shape = Shape::kPoint;
  Vec2 shapeSize;            // its width and height
  float direction = 90;      // degrees; from a disc or ring they fly outwards instead
  float spread = 360;        // around the direction
  bool staysInWorld = true;  // they stay behind when the object moves

  // --- Each of them ---
  Vec2 life{0.5f, 0.5f};             // seconds
  Vec2 speed{1, 1};                  // units per second
  Vec2 size{0.2f, 0.2f};             // the height of its picture
  Vec2 angle;                        // degrees at its start
  Vec2 spin;                         // degrees per second
  std::vector<Color> colors;         // one of them each, times `color`
  Vec2 gravity;                      // units per second, per second
  float drag = 0;                    // how much of its speed goes in a second, as a rate
  Curve sizes = Curve::Constant(1);  // over its life, times its size
  Gradient tints;                    // over its life, times its colour; empty: fades away in its last third

  void Play();           // from the beginning; what flies goes on
  void Stop();           // no more come
  void Clear();          // away with all
  void Emit(int count);  // at once, playing or not
  bool IsPlaying() const { return isRunning_ || !flying_.empty(); }
  bool IsEmitting() const { return isRunning_; }
  int Count() const { return int(flying_.size()); }

  void Draw(Painter& painter, Color tint) override;
  Rect Bounds() const override { return {}; }
  bool IsHit(Vec2) const override { return false; }
  void OnEnable() override;
  void OnDisable() override;
  void OnLateFrame() override;

 private:
  struct Particle {
    Vec3 at, velocity;  // in the world, or in the object's units
    float age, life, size, angle, spin;
    Color color;
    uint16_t sprite;
  };
  void Advance(float step);
  void EmitBetween(float from, float to);
  void Start(float age);
  Random& Chance();

  std::vector<Particle> flying_;
  std::optional<Random> chance_;  // from when it is first needed
  float time_ = 0, owed_ = 0;
  bool isRunning_ = false, hasEnded_ = true;
};

}  // namespace engine
