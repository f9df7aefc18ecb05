// What makes the court look alive. None of it changes the game.
#pragma once

#include "engine/engine.h"
#include "games/basketball/framework.h"

namespace Dunk {

class ColliderChecker;

// Keeps the court as narrow as it is on a phone: in a wide window it stands in the middle.
class CourtView : public Component {
 public:
  float widest = 0.5625f;  // its width by its height
  Ref<Object> ceiling;
  float headHeight = 1.9f;  // of what covers the court's upper end

  void OnCreate() override { Fit(); }
  void OnLateFrame() override { Fit(); }

 private:
  void Fit();
};

// A picture that fills what the camera sees.
class BackgroundFit : public Component {
 public:
  void OnLateFrame() override;
};

// Lights up after a perfect dunk.
class Blinker : public Component {
 public:
  Color _blinkColor = kWhite;
  float _blinkTime = 0.3f;

  void OnCreate() override { _defaultColor = Get<SpriteView>()->color; }
  void OnStart() override;

 private:
  void Blink(int points);
  Color _defaultColor;
  bool isPerf = false;  // the last dunk was perfect
};

// Lies below a thing, the smaller the higher that is.
class Shadow : public Component {
 public:
  float maxHeight = 5;
  Ref<Object> followed;
  void OnCreate() override { scale_ = object->LocalScale(); }
  void OnLateFrame() override;

 private:
  Vec3 scale_;
};

// Does not turn with what it is a part of.
class Upright : public Component {
 public:
  void OnLateFrame() override { object->SetAngle(0); }
};

// The cords below a ring. The ball pushes them aside and draws them down; then they swing back.
class Net : public Component {
 public:
  Ref<ColliderChecker> checker;             // knows the ball in it
  std::vector<Ref<Line>> cords;             // all the same
  int meshes = 3;                           // beside each other
  Vec2 top{0.5f, 0}, bottom{0.32f, -0.8f};  // half its width, and its height
  float stiffness = 420, damping = 9;

  void OnEnable() override;
  void OnLateFrame() override;

 private:
  // A round of knots, from above: its middle and half its width.
  struct Round {
    Vec3 rest, now, speed;
  };
  void Pull(Round& round, const Ref<Object>& ball);
  void Draw();
  static constexpr int kRounds = 5;
  Round rounds_[kRounds];
};

}  // namespace Dunk
