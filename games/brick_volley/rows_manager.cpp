#include "games/brick_volley/rows_manager.h"

#include "games/brick_volley/ball.h"
#include "games/brick_volley/brick.h"
#include "games/brick_volley/run.h"
#include "hub_services/analytics/item_picker.h"

namespace ballhit {

using GameState = GameManager::GameState;

// --- Rows ---

float RowsGenerator::BrickSideSize() const {
  int count = numberOfBrickPerRow;
  return (GameBounds::instance->GetWidth() - spaceBetweenEachBrick * float(count + 1)) / float(count);
}

float RowsGenerator::CalculatedBrickScale() const {
  Ref<SpriteView> square = brick->Get<Brick>()->spriteRenderer;
  return BrickSideSize() / (square->Bounds().width * square->object->Scale().x) * brick->LocalScale().x;
}

Ref<Row> RowsGenerator::NewRow(float y) {
  Ref<Object> made = row->Copy(object);
  Vec3 place = made->LocalPosition();
  made->SetLocalPosition({place.x, y, place.z});
  return made->Get<Row>();
}

Ref<RowObject> RowsGenerator::Place(const Ref<Object>& rowObject, const Ref<Row>& row, float x) {
  Ref<Object> made = rowObject->Copy(row->object);
  made->SetLocalScale(CalculatedBrickScale());
  made->SetLocalPosition({x, 0});
  Ref<RowObject> placed = made->Get<RowObject>();
  row->Take(placed);
  return placed;
}

Ref<Row> RowsGenerator::GenerateRow() {
  std::vector<std::pair<Ref<Object>, int>> choice;
  for (const auto& one : rowObjectsAndTheirSpawnProbabilities) {
    choice.emplace_back(one.rowObject, one.spawnProbability);
  }
  const Vec2 corner = GameBounds::instance->TopLeftCorner();
  const float side = BrickSideSize(), gap = spaceBetweenEachBrick;
  Ref<Row> made = NewRow(corner.y - side / 2 - gap);
  const int plusSlot = Dice().Below(numberOfBrickPerRow);
  for (int i = 0; i < numberOfBrickPerRow; ++i) {
    Ref<Object> chosen = i == plusSlot ? plusBonus : kivora::ItemPicker::Pick(choice).value_or(nullptr);
    if (chosen) Place(chosen, made, corner.x + side / 2 + gap + float(i) * SlotDistance());
  }
  return made;
}

Ref<Object> RowsGenerator::TemplateOf(RowObject::ObjectType type) const {
  for (const ObjectDictItem& one : savedObjects) {
    if (one.type == type) return one.rowObject;
  }
  auto isOfType = [&](const Ref<Object>& one) { return one && one->Get<RowObject>()->Type() == type; };
  for (const Ref<Object>& one : {brick, plusBonus, bounceBonus}) {
    if (isOfType(one)) return one;
  }
  for (const auto& one : rowObjectsAndTheirSpawnProbabilities) {
    if (isOfType(one.rowObject)) return one.rowObject;
  }
  return nullptr;
}

Ref<Row> RowsGenerator::GenerateRowParams(const std::vector<BlockSaveable>& blocks, float posy) {
  using Type = RowObject::ObjectType;
  static constexpr const char* kNames[] = {"BRICK",         "PLUS",        "COIN", "HORIZONTALBONUS",
                                           "VERTICALBONUS", "BOUNCEBONUS", "NONE"};
  Ref<Row> made = NewRow(posy);
  for (const BlockSaveable& block : blocks) {
    const bool isBrick = block.type == int(Type::kBrick);
    if (isBrick && block.hp <= 0) continue;
    Ref<Object> source = TemplateOf(Type(block.type));
    if (!source) {
      bool isKnown = block.type >= 0 && block.type < int(std::size(kNames));
      Log("NULL ", isKnown ? kNames[block.type] : Join(block.type));
      continue;
    }
    Ref<RowObject> placed = Place(source, made, block.posx);
    if (isBrick) placed->Get<Brick>()->SetLife(block.hp, block.isDouble);
  }
  return made;
}

void RowsGenerator::SpawnBounceBonusAtCenterX(float y) {
  Ref<Row> made = NewRow(y);
  Place(bounceBonus, made, 0);
  RowsManager::instance->rows.push_back(made);
}

// --- Turns ---

Routine RowsManager::CheckIfHaveToSpawnNewRow() {
  Ref<GameManager> game = GameManager::instance;
  Ref<BallsContainer> balls = BallsContainer::instance;
  co_await NextFrame();
  for (;;) {
    while (game->gameState != GameState::kGame || balls->ChildCount() > 0) co_await FrameEnd();
    if (!std::exchange(IsSkipGeneration, false)) {
      CreateNewRow();
      if (scrolling_) scrolling_->Stop();
      scrolling_ = Run(TranslateRowsDown());
      Ref<ScoreHandler> scores = ScoreHandler::instance;
      scores->SetScore(scores->Score() + 1);
      RefreshBrickColors();
    }
    while (balls->ChildCount() == 0) co_await FrameEnd();
  }
}

void RowsManager::CreateNewRow() {
  rows.push_back(RowsGenerator::instance->GenerateRow());
  SoundsManager::instance->PlayNewRowAudio();
}

Routine RowsManager::TranslateRowsDown() {
  const float distance = RowsGenerator::instance->SlotDistance();
  for (const Ref<Row>& row : rows) row->MoveDown(distance);
  co_await NextFrame();  // the new bricks know their lives
  SaveStateController::instance->ReadCurrentState();
  while (std::any_of(rows.begin(), rows.end(), [](const Ref<Row>& row) { return row->IsScrollingDown(); })) {
    co_await NextFrame();
  }
}

void RowsManager::RefreshBrickColors() {
  for (const Ref<Row>& row : rows) {
    for (const Ref<RowObject>& one : row->rowObjects) {
      if (Ref<Brick> brick = one ? one->Get<Brick>() : nullptr) brick->SetColorBasedOnLife();
    }
  }
}

void RowsManager::DestroyFirstRow() {
  if (!rows.empty()) Ref<Row>(rows.front())->BreakUp();
}

void RowsManager::DestroyAllRows() {
  if (scrolling_) scrolling_->Stop();
  for (const Ref<Row>& row : std::exchange(rows, {})) row->object->Destroy();
}

void RowsManager::Reset() {
  StopRoutines();
  SaveStateController::instance->DeleteSave();
  DestroyAllRows();
  IsSkipGeneration = false;
  Run(CheckIfHaveToSpawnNewRow());
}

REGISTER_RECORD(RowsGenerator::RowObjectAndItsSpawnProbability, rowObject, spawnProbability);
REGISTER_RECORD(RowsGenerator::ObjectDictItem, type, rowObject);
REGISTER(RowsGenerator, numberOfBrickPerRow, spaceBetweenEachBrick, rowObjectsAndTheirSpawnProbabilities, row,
         brick, plusBonus, bounceBonus, savedObjects);
REGISTER(RowsManager);

}  // namespace ballhit
