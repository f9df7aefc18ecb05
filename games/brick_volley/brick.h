#pragma once

#include "games/brick_volley/row.h"

namespace ballhit {

// Loses a life with each hit, shows how many are left, and falls when it has none.
class Brick : public RowPart {
 public:
  Ref<SpriteView> spriteRenderer;  // the square
  Ref<Text> lifeText;
  Ref<Object> doubleMark;  // shown by bricks of double life
  Ref<Object> burst;       // a template: what flies off when it breaks
  int life = 0;            // a template may have its own
  bool isDoubleLife = false;

  void SetLife();  // for a new brick: as many as the score, or twice that in every tenth row
  void SetLife(int lifeToSet, bool isDouble);
  void TakeDamage();
  void Break();
  void SetColorBasedOnLife();  // within a tenth of a second
  void UpdateLifeText();
  void IncreaseSortingOrder(int valueToAdd);

  RowObject::ObjectType Type() const override { return RowObject::ObjectType::kBrick; }
  void OnEnable() override;
  void OnStart() override;
  void OnFrame() override;
  void OnContactBegin(const Contact& contact) override;

 private:
  Color TargetColor() const;
  Routine Fall();
  bool isDying_ = false;
  Color target_;
  float recoloring_ = 1;  // 0..1, how far
};

}  // namespace ballhit
