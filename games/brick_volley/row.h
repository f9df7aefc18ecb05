// What stands on the field: rows, each with an object in some of its slots.
#pragma once

#include "games/brick_volley/field.h"
#include "games/brick_volley/saved.h"

namespace ballhit {

class Row;

class RowObject : public Component {
 public:
  enum class ObjectType {
    kBrick,
    kPlus,
    kCoin,
    kHorizontalBonus,
    kVerticalBonus,
    kBounceBonus,
    kNone
  };  // saved by number

  Ref<Row> parentRow;
  bool hasToBeDestroyedAtNextRowMoveDown = false;  // a bonus that serves for the rest of the volley

  ObjectType Type() const;                 // the last one that it has a part for; also of a template
  void DestroySelf();                      // leaves its row
  bool IsGone() const { return isGone_; }  // what ends with this frame serves nobody any more
  BlockSaveable GetSaveData() const;
  void OnStart() override { parentRow = object->GetAbove<Row>(); }

 private:
  bool isGone_ = false;
};

// What makes an object of a row a brick, a coin ...
class RowPart : public Component {
 public:
  virtual RowObject::ObjectType Type() const = 0;
  Ref<RowObject> GetRowObject() const { return Get<RowObject>(); }
};

// It ends when it has lost its last object and stands still.
class Row : public Component {
 public:
  std::vector<Ref<RowObject>> rowObjects;  // in the order of the slots
  float moveDownVelocity = 1.5f;

  void Take(const Ref<RowObject>& rowObject);
  void MoveDown(float distance);  // begins to; after what is left of an earlier move
  bool IsScrollingDown() const { return isScrollingDown_; }
  bool ContainsBrick() const;
  void DestroyThisRow();
  void BreakUp();  // it counts no more, and its bricks burst
  RowSaveable GetSaveData() const;
  void OnFrame() override;

 private:
  float goalY_ = 0;
  bool isScrollingDown_ = false, wasFilled_ = false;
};

}  // namespace ballhit
