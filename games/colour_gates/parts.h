// What the ball meets on its way: parts of gates, colour changers, coins and the finish. They tell it, and
// the run, by the names of their methods.
#pragma once

#include "games/colour_gates/palette.h"

namespace zorvane {

// Reacts to a ball that begins to touch it.
class Touchable : public Component {
 public:
  std::string touchTargetTag = "Player";
  void OnTriggerEnter(const Contact& contact) final;

 protected:
  virtual void Touch(const Ref<Object>& toucher) = 0;
};

// A part that a ball can die of.
class Obstacle : public Touchable {
 public:
  virtual bool IsOfCourse() const;  // and not of the screen's edge
};

// Lets a ball of its colour pass.
class Block : public Obstacle {
 public:
  int colorIndex = 0;
  Ref<ColorLook> look;
  Ref<Drawable> glow;  // shows the ball near it that it may pass

  void SetColor(int index);
  bool IsOfCourse() const override { return true; }
  void OnStart() override { SetColor(colorIndex); }
  void OnLateFrame() override;

 protected:
  void Touch(const Ref<Object>& toucher) override;

 private:
  double passed_ = -1000;
};

// Lets nobody pass.
class ObstacleBlock : public Obstacle {
 protected:
  void Touch(const Ref<Object>& toucher) override;
};

// Something to take, once. It is gone at the end of a run. What the pool hands out again can be taken anew.
class Pickup : public Touchable {
 public:
  Ref<Object> pickupEffect;  // a template
  void OnStart() override;
  void OnEnable() override { isTaken_ = false; }
  void OnGameOver() { object->Destroy(); }

 protected:
  bool Take() { return !std::exchange(isTaken_, true); }
  void ShowEffect() const;

 private:
  bool isTaken_ = false;
};

// Gives the ball another colour.
class ColorBall : public Pickup {
 public:
  std::vector<int> possibleColors;
  Ref<SpriteView> face;
  std::vector<Ref<Sprite>> faces;  // one for each set of colours, named by the numbers of their patterns
  void OnStart() override;

 protected:
  void Touch(const Ref<Object>& toucher) override;
};

// A call by name, to whoever has the tag; "TouchTarget" is what touched, and gets the thing itself.
struct TouchFunction {
  std::string functionName = "ChangeScore", targetTag = "GameController";
  float functionParameter = 0;
};

class Item : public Pickup {
 public:
  std::vector<TouchFunction> touchFunctions;
  bool removeOnPickup = true;
  Ref<AnimationClip> spawnAnimation, idleAnimation;
  bool isSpawning = true;
  Ref<Clip> soundPickup;
  std::string soundSourceTag = "GameController";
  void OnEnable() override;

 protected:
  void Touch(const Ref<Object>& toucher) override;

 private:
  Routine PlayAnimation();
};

// Ends a level.
class FinishBlock : public Touchable {
 protected:
  void Touch(const Ref<Object>& toucher) override;
};

}  // namespace zorvane
