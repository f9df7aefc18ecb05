// The ball that jumps at each tap, and the second one of the split mode.
#pragma once

#include "games/colour_gates/framework.h"
#include "games/colour_gates/palette.h"

namespace zorvane {

// Passes through what has its colour. Parts of the course reach it by the names of its methods.
class Ball : public Component {
 public:
  float velocityX = 0;  // of a jump in the fly mode; in the split mode what brings it back, in units/s²
  float velocityY = 0;  // of a jump in the fly mode
  float jumpPower = 5;  // units per second
  int colorIndex = 0;   // in the run's palette
  Ref<ColorLook> coloredObject;
  Ref<Object> deathEffect;           // a template
  std::vector<Ref<Clip>> soundJump;  // notes that take turns
  Ref<Clip> soundColor;
  std::string soundSourceTag = "GameController";
  bool isDead = false;
  bool isJumping = false;  // it has not begun to return, in the split mode

  virtual void Jump() = 0;
  virtual void Die() = 0;  // it touched something deadly
  void Die2();             // with the other one, without ending the run
  void BallExplode();      // for show
  void SetColor(int setValue);
  void ChangeColor(int changeValue = 0);  // the next one of the palette, whatever the value
  void NextColor() { ChangeColor(); }
  void RandomColor(std::vector<int> possibleValues);  // another one than now, if there is another
  void OnStart() override { SetColor(0); }

 protected:
  Patter jumps_;
  void Leap(Vec2 velocity);
  void ReturnToMiddle(float side);  // in the split mode: 1 for the ball that is thrown to the right
  virtual Ref<Ball> Other() const = 0;
};

class PlayerController : public OneOfScene<PlayerController, Ball> {
 public:
  bool isPreDie = false;  // the offer to go on is open
  float timeFreeze = 2;   // seconds of TimeScaler
  Ref<Clip> soundWrong;

  void Jump() override;
  void Die() override;
  void Revive();
  void DieForGood();                                       // without an offer
  void CheckRemoveTransform(const Ref<Object>& obstacle);  // clears it away if it is near, or below
  Routine TimeScaler();                                    // slow motion that ends by itself
  bool IsWaiting() const;                                  // for a tap
  void ShowTextTap();                                      // until the next jump
  void HideTextTap();
  void OnStart() override;
  void OnLateFrame() override;
  void OnDisable() override { Time().scale = 1; }  // it may go in slow motion

 private:
  Ref<Ball> Other() const override;
  void ClearSurroundings();
  Ref<Object> textTap_;
  double timeRevive_ = -1000;
};

class PlayerController2 : public OneOfScene<PlayerController2, Ball> {
 public:
  void Jump() override;
  void Die() override;
  void OnLateFrame() override { ReturnToMiddle(-1); }

 private:
  Ref<Ball> Other() const override;
};

}  // namespace zorvane
