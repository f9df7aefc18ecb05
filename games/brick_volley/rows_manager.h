// Builds the rows, and leads the turns: a new row comes when the last ball of a volley is home.
#pragma once

#include "games/brick_volley/row.h"

namespace ballhit {

class RowsGenerator : public Latest<RowsGenerator> {
 public:
  struct RowObjectAndItsSpawnProbability {
    Ref<Object> rowObject;  // a template; none leaves the slot empty
    int spawnProbability = 0;
  };
  struct ObjectDictItem {
    RowObject::ObjectType type = RowObject::ObjectType::kNone;
    Ref<Object> rowObject;  // a template
  };
  int numberOfBrickPerRow = 7;
  float spaceBetweenEachBrick = 0.05f;  // world units
  std::vector<RowObjectAndItsSpawnProbability> rowObjectsAndTheirSpawnProbabilities;
  Ref<Object> row, brick, plusBonus, bounceBonus;  // templates; each row has one plus
  std::vector<ObjectDictItem> savedObjects;        // what a saved one comes back as, if not as one of these

  float BrickSideSize() const;
  float SlotDistance() const { return BrickSideSize() + spaceBetweenEachBrick; }
  Ref<Row> GenerateRow();
  // As it was saved. What is of an unknown type is logged and left out.
  Ref<Row> GenerateRowParams(const std::vector<BlockSaveable>& blocks, float posy);
  void SpawnBounceBonusAtCenterX(float y);

 private:
  Ref<Row> NewRow(float y);
  Ref<RowObject> Place(const Ref<Object>& rowObject, const Ref<Row>& row, float x);
  Ref<Object> TemplateOf(RowObject::ObjectType type) const;
  float CalculatedBrickScale() const;  // makes every object as large as its slot
};

class RowsManager : public Latest<RowsManager> {
 public:
  std::vector<Ref<Row>> rows;     // the oldest, and lowest, first
  bool IsSkipGeneration = false;  // a resumed game goes on with the rows that it has

  void CreateNewRow();
  void RefreshBrickColors();
  void DestroyFirstRow();
  void DestroyAllRows();
  void Reset();  // for a new game, whose first row comes at once
  bool IsScrollingRows() const { return scrolling_ && scrolling_->IsRunning(); }
  void OnStart() override { Run(CheckIfHaveToSpawnNewRow()); }

 private:
  Routine CheckIfHaveToSpawnNewRow();
  Routine TranslateRowsDown();
  Ref<Task> scrolling_;
};

}  // namespace ballhit
