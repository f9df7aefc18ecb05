// The player's finger: drags a piece onto its neighbour.
#include "games/match3/board/run.h"
#include "games/match3/configure.h"
#include "games/match3/screens/boosters.h"
#include "games/match3/screens/tutorial.h"

namespace duvovorarevuvuvi {
void Board::OnFrame() {
  const bool isTurn = state == GAME_STATE::WAITING_USER_SWAP && moveLeft > 0;
  if (!isTurn) return LetGo();
  if (Touches().WentDown() && !Touches().IsOverUi()) Touch();
  if (touchedItem_) Drag();
}

void Board::Touch() {
  const Vec2 place = Touches().Pointer().World().xy();
  Item* item = ItemAt(place);
  const bool isArmed = booster != BOOSTER_TYPE::NONE;
  if (!item || !(isArmed ? IsSettled() : item->Movable())) return;
  LetGo();  // of one whose swap still waits
  if (isArmed) return Booster::instance->DestroyBoosterItems(item);
  touchedItem_ = item;
  touchedNode_ = item->node;
  mousePostion_ = place;
  swapDirection_ = {};
  PickUp(*item);
}

Item* Board::ItemAt(Vec2 world) const {
  const Vec3 first = NodeLocalPosition(0, 0);
  const Node* node = GetNode(int(std::floor((first.y - world.y) / NodeSize() + 0.5f)),
                             int(std::floor((world.x - first.x) / NodeSize() + 0.5f)));
  const bool isThere = node && node->item && !node->item->destroying && !node->item->dropping;
  return isThere ? node->item.Get() : nullptr;
}

// While the board is still busy the finger may already draw the next swap; it is carried out once the board
// is free, if the piece still lies where it was touched.
void Board::Drag() {
  if (touchedItem_->node != touchedNode_ || touchedItem_->destroying) return LetGo();
  if (swapDirection_ == Vec2{}) {
    if (Touches().Pointer().isCancelled) return LetGo();
    const Vec2 way = Touches().Pointer().World().xy() - mousePostion_;
    if (Touches().IsDrag()) {
      if (std::abs(way.x) > std::abs(way.y)) swapDirection_.x = way.x > 0 ? 1 : -1;
      else if (std::abs(way.x) < std::abs(way.y)) swapDirection_.y = way.y > 0 ? 1 : -1;
      else return LetGo();
    } else if (!Touches().IsDown()) {
      return LetGo();
    }
  }
  if (swapDirection_ == Vec2{} || lockSwap()) return;
  const Node* neighbor = touchedNode_->Neighbor(-int(swapDirection_.y), int(swapDirection_.x));
  const Ref<Item> dragged = touchedItem_;
  LetGo();
  const bool canSwap = neighbor && neighbor->item && neighbor->item->Movable();
  const Ref<Help> help = Help::instance;
  if (canSwap && (!help || help->CheckHelpSwapable(*dragged->node, *neighbor))) Swap(dragged, neighbor->item);
  else Tween::Refuse(dragged->object, 0.08f);
}

void Board::LetGo() {
  if (touchedItem_) PutDown(*touchedItem_);
  touchedItem_ = nullptr;
}

// --- What a key asks for ---

void Board::WhenSettled(std::function<void()> wish) {
  if (granting_) granting_->Stop();
  granting_ = Run(Grant(std::move(wish)));
}

Routine Board::Grant(std::function<void()> wish) {
  while (!IsSettled()) {
    if (state == GAME_STATE::OPENING_POPUP) co_return;
    co_await NextFrame();
  }
  wish();
}

// --- The swap ---

void Board::Swap(Ref<Item> dragged, Ref<Item> other) {
  isItemsSwap = true;
  dropTime = 1;
  HideHint();
  if (Help::instance) Help::instance->Hide();
  AudioManager::instance->SwapAudio();
  ShowEffect(PoolObjects::instance->circleEffect, dragged->object->Position());
  ShowEffect(PoolObjects::instance->circleEffect, other->object->Position());
  const bool isMove = IsMove(*dragged->node, *other->node) || !Configure::instance->checkSwap;
  Exchange(dragged, other, [this, isMove, dragged, other] {
    if (!isMove) return SwapBack(dragged, other);
    isItemsSwap = false;
    BeginTurn();
    --moveLeft;
    if (UITop) UITop->DecreaseMoves(false);
    CompleteSwap(*dragged, *other);
  });
}

void Board::SwapBack(Ref<Item> dragged, Ref<Item> other) {
  AudioManager::instance->SwapBackAudio();
  if (Help::instance) Help::instance->HideOnSwapBack();
  Exchange(dragged, other, [this] {
    isItemsSwap = false;
    Hint();
  });
}

// Both pieces change cells and move there, the dragged one above the other.
void Board::Exchange(Ref<Item> dragged, Ref<Item> other, std::function<void()> then) {
  const float seconds = Configure::instance->swapTime;
  ExchangeItems(*dragged->node, *other->node);
  Lift(*dragged, true);
  const auto moveHome = [&](const Ref<Item>& item) {
    Tween::StopAll(item->object, "refusal");
    return Tween::MoveLocalTo(item->object, item->node->LocalPosition(), seconds)->With(Ease::kLinear);
  };
  moveHome(other);
  moveHome(dragged)->Then([this, dragged, then] {
    Lift(*dragged, false);
    then();
  });
}

}  // namespace duvovorarevuvuvi
