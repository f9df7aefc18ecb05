// What balls pass through and use.
#pragma once

#include "games/brick_volley/row.h"

namespace ballhit {

class Ball;

// The parent of all short effects.
class GraphicEffectsContainer : public Latest<GraphicEffectsContainer> {
 public:
  void Reset();
};

class Bonus : public RowPart {
 public:
  void OnTriggerEnter(const Contact& contact) final;

 protected:
  virtual void Use(Ball& ball) = 0;
  void ServeUntilNextMove() { GetRowObject()->hasToBeDestroyedAtNextRowMoveDown = true; }
};

// One more ball in every volley, this one included.
class PlusBonus : public Bonus {
 public:
  Ref<Object> plusOneText;  // a template
  RowObject::ObjectType Type() const override { return RowObject::ObjectType::kPlus; }

 private:
  void Use(Ball& ball) override;
};

class Coin : public Bonus {
 public:
  Ref<Object> plusOneText;  // a template
  RowObject::ObjectType Type() const override { return RowObject::ObjectType::kCoin; }

 private:
  void Use(Ball& ball) override;
};

// Throws balls up or to a side.
class BounceBonus : public Bonus {
 public:
  Ref<Animator> animator;
  RowObject::ObjectType Type() const override { return RowObject::ObjectType::kBounceBonus; }

 private:
  void Use(Ball& ball) override;
};

// A beam across the field that flashes up.
class LaserEffect : public Component {
 public:
  Ref<Drawable> laserSprite;
  float enlargementTime = 0.07f;  // seconds
  void TriggerLaserEffect();
  void OnCreate() override;

 private:
  Routine Flash();
  Vec3 originalScale_;
  Ref<Task> flash_;
};

// Hits every brick of its row, with each ball that passes.
class HorizontalBonus : public Bonus {
 public:
  Ref<LaserEffect> laserEffect;
  RowObject::ObjectType Type() const override { return RowObject::ObjectType::kHorizontalBonus; }

 private:
  void Use(Ball& ball) override;
};

// Likewise for its column.
class VerticalBonus : public Bonus {
 public:
  Ref<LaserEffect> laserEffect;
  RowObject::ObjectType Type() const override { return RowObject::ObjectType::kVerticalBonus; }

 private:
  void Use(Ball& ball) override;
};

// "+1" that rises and fades.
class PlusOneText : public Component {
 public:
  float destroyTime = 0.7f;  // seconds
  float rises = 0.4f;        // world units
  void OnStart() override;
};

}  // namespace ballhit
