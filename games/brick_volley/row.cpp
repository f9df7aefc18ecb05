#include "games/brick_volley/row.h"

#include "games/brick_volley/brick.h"
#include "games/brick_volley/rows_manager.h"

namespace ballhit {

RowObject::ObjectType RowObject::Type() const {
  const std::vector<Ref<RowPart>> parts = object->GetAll<RowPart>();
  const auto last = std::ranges::max_element(parts, {}, [](const Ref<RowPart>& one) { return one->Type(); });
  return last == parts.end() ? ObjectType::kNone : (*last)->Type();
}

void RowObject::DestroySelf() {
  isGone_ = true;
  if (parentRow) std::erase(parentRow->rowObjects, Ref<RowObject>(this));
  object->Destroy();
}

BlockSaveable RowObject::GetSaveData() const {
  Ref<Brick> brick = Get<Brick>();
  return {brick ? brick->life : 0, brick && brick->isDoubleLife, object->LocalPosition().x, int(Type())};
}

void Row::Take(const Ref<RowObject>& rowObject) {
  rowObjects.push_back(rowObject);
  rowObject->parentRow = this;
  wasFilled_ = true;
}

void Row::MoveDown(float distance) {
  for (const Ref<RowObject>& used : std::vector<Ref<RowObject>>(rowObjects)) {
    if (used && used->hasToBeDestroyedAtNextRowMoveDown) used->DestroySelf();
  }
  goalY_ = (isScrollingDown_ ? goalY_ : object->LocalPosition().y) - distance;
  isScrollingDown_ = true;
}

void Row::OnFrame() {
  if (isScrollingDown_) {
    Vec3 place = object->LocalPosition();
    place.y = MoveTowards(place.y, goalY_, moveDownVelocity * Time().step);
    object->SetLocalPosition(place);
    isScrollingDown_ = place.y != goalY_;
  } else if (wasFilled_ && rowObjects.empty()) {
    DestroyThisRow();
  }
}

bool Row::ContainsBrick() const {
  return std::any_of(rowObjects.begin(), rowObjects.end(),
                     [](const Ref<RowObject>& one) { return one && one->Get<Brick>(); });
}

void Row::DestroyThisRow() {
  std::erase(RowsManager::instance->rows, Ref<Row>(this));
  object->Destroy();
}

void Row::BreakUp() {
  std::erase(RowsManager::instance->rows, Ref<Row>(this));
  for (const Ref<RowObject>& one : std::vector<Ref<RowObject>>(rowObjects)) {
    if (Ref<Brick> brick = one->Get<Brick>()) brick->Break();
    else one->DestroySelf();
  }
}

RowSaveable Row::GetSaveData() const {
  RowSaveable saved{{}, isScrollingDown_ ? goalY_ : object->LocalPosition().y};
  for (const Ref<RowObject>& one : rowObjects) {
    if (one) saved.blocks.push_back(one->GetSaveData());
  }
  return saved;
}

REGISTER_ENUM(RowObject::ObjectType, kBrick, kPlus, kCoin, kHorizontalBonus, kVerticalBonus, kBounceBonus,
              kNone);
REGISTER(RowObject);
REGISTER(Row, moveDownVelocity);

}  // namespace ballhit
