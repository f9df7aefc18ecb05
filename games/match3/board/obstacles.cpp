// Goals, and the obstacles that serve them.
#include <algorithm>

#include "games/match3/board/rules.h"

namespace duvovorarevuvuvi {
namespace {

bool Contains(const std::vector<int>& list, int value) {
  return std::find(list.begin(), list.end(), value) != list.end();
}

}  // namespace

// --- Goals ---

TARGET_TYPE GoalOf(const Item& item) {
  if (item.IsCookie()) return TARGET_TYPE::COOKIE;
  if (item.IsGingerbread()) return TARGET_TYPE::GINGERBREAD;
  if (item.IsMarshmallow()) return TARGET_TYPE::MARSHMALLOW;
  if (item.IsChocolate()) return TARGET_TYPE::CHOCOLATE;
  if (IsLineBreaker(item.type)) return TARGET_TYPE::COLUMN_ROW_BREAKER;
  if (IsBombBreaker(item.type)) return TARGET_TYPE::BOMB_BREAKER;
  if (IsXBreaker(item.type)) return TARGET_TYPE::X_BREAKER;
  if (item.IsRainbow()) return TARGET_TYPE::RAINBOW;
  if (item.IsRockCandy()) return TARGET_TYPE::ROCK_CANDY;
  return TARGET_TYPE::NONE;
}

bool Field::IsLevelCompleted() const {
  return std::all_of(targetLeft.begin(), targetLeft.end(), [](int left) { return left == 0; });
}

int Field::LeftOf(TARGET_TYPE type) const {
  int left = 0;
  for (size_t k = 0; k < targetLeft.size(); ++k) {
    if (level->targets[k].type == type) left += targetLeft[k];
  }
  return left;
}

bool Field::Collect(TARGET_TYPE type, int color, const Node& from) {
  const bool hasColor = type == TARGET_TYPE::COOKIE || type == TARGET_TYPE::COLLECTIBLE;
  for (size_t k = 0; k < targetLeft.size(); ++k) {
    const Target& target = level->targets[k];
    if (target.type != type || targetLeft[k] <= 0 || (hasColor && target.color != color)) continue;
    --targetLeft[k];
    OnCollected(int(k), from);
    return true;
  }
  return false;
}

void Field::CollectItem(Item& item) {
  if (const TARGET_TYPE type = GoalOf(item); type != TARGET_TYPE::NONE) Collect(type, item.color, *item.node);
}

// --- Layers of a cell ---

void Node::WaffleExplode() {
  if (waffle == WAFFLE_TYPE::NONE || !item || !(item->IsCookie() || IsSpecial(item->type))) return;
  board->Collect(TARGET_TYPE::WAFFLE, 0, *this);
  waffle = WAFFLE_TYPE(int(waffle) - 1);
  board->OnWaffle(*this);
}

void Node::CageExplode() {
  board->Collect(TARGET_TYPE::CAGE, 0, *this);
  cage = CAGE_TYPE::NONE;
  board->OnCage(*this);
}

// --- What suffers beside a piece that goes ---

void Field::DestroyNeighborItems(Item& item) {
  const bool isObstacle = !item.IsCookie() && !IsSpecial(item.type);
  if (isObstacle || state == GAME_STATE::PRE_WIN_AUTO_PLAYING) return;
  const Node& node = *item.node;
  for (const Node* beside :
       {node.TopNeighbor(), node.RightNeighbor(), node.BottomNeighbor(), node.LeftNeighbor()}) {
    if (!beside || !beside->item) continue;
    Item& other = *beside->item;
    if (other.IsMarshmallow() || other.IsChocolate() || (other.IsRockCandy() && other.color == item.color)) {
      other.Destroy(false);
    }
  }
}

int Field::MarshmallowOnBoard() const {
  const Pieces items = GetListItems();
  return int(
      std::count_if(items.begin(), items.end(), [](const Item* item) { return item->IsMarshmallow(); }));
}

// --- Collectibles ---

int Field::CollectibleOnBoard(int color) const {
  const Pieces items = GetListItems();
  return int(std::count_if(items.begin(), items.end(), [&](const Item* item) {
    return item->IsCollectible() && (color == 0 || item->color == color);
  }));
}

bool Field::IsExit(const Node& node) const {
  const bool isFoot = node.i == row() - 1 && node.CanStoreItem();
  return (isFoot && Contains(level->collectibleCollectColumnMarkers, node.j)) ||
         Contains(level->collectibleCollectNodeMarkers, node.OrderOnBoard());
}

bool Field::CollectCollectible() {
  if (!level->Has(TARGET_TYPE::COLLECTIBLE)) return false;
  for (Item* item : GetListItems()) {
    if (!item->IsCollectible() || item->destroying || !IsExit(*item->node)) continue;
    if (!Collect(TARGET_TYPE::COLLECTIBLE, item->color, *item->node)) continue;
    item->Destroy(true);
    return true;
  }
  return false;
}

// --- Gingerbread: climbs one cell a turn, and escapes from the top ---

void Field::BeginTurn() { movingGingerbread = generatingGingerbread = skipGenerateGingerbread = false; }

Pieces Field::GingerbreadOnBoard() const {
  Pieces items = GetListItems();
  std::erase_if(items, [](const Item* item) { return !item->IsGingerbread(); });
  return items;
}

Node* Field::GetUpperNode(const Node& node) const {
  Node* above = node.TopNeighbor();
  while (above && !above->CanStoreItem()) above = above->TopNeighbor();
  return above;
}

bool Field::MoveGingerbread() {
  if (!level->Has(TARGET_TYPE::GINGERBREAD) || std::exchange(movingGingerbread, true)) return false;
  const Pieces all = GingerbreadOnBoard();
  for (Item* item : all) {
    Node* above = GetUpperNode(*item->node);
    if (!above) {
      item->color = level->RandomColor(*dice);
      item->ChangeSpriteAndType(item->color);
      skipGenerateGingerbread = true;
      OnEscaped(*item);
    } else if (above->item && above->item->Movable() && !above->item->IsGingerbread() && item->Movable()) {
      Item& passed = *above->item;
      ExchangeItems(*item->node, *above);
      OnClimbed(*item, passed);
    }
  }
  return !all.empty();
}

bool Field::GenerateGingerbread() {
  constexpr int kMostSkips = 2;  // in a row
  if (skipGenerateGingerbread || generatingGingerbread || LeftOf(TARGET_TYPE::GINGERBREAD) <= 0) return false;
  if (int(GingerbreadOnBoard().size()) >= level->maxGingerbread || level->gingerbreadMarkers.empty())
    return false;
  if (dice->Below(2) && skipGingerbreadCount < kMostSkips) {
    ++skipGingerbreadCount;
    return false;
  }
  generatingGingerbread = true;
  skipGingerbreadCount = 0;
  const Node& node = *GetNode(row() - 1, dice->Pick(level->gingerbreadMarkers));
  if (!node.item) return false;
  node.item->ChangeToGingerbread(level->RandomGingerbread(*dice));
  return true;
}

}  // namespace duvovorarevuvuvi
