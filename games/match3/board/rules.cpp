#include "games/match3/board/rules.h"

namespace duvovorarevuvuvi {

// --- Cells ---

Node* Node::Neighbor(int down, int right) const { return board->GetNode(i + down, j + right); }
int Node::OrderOnBoard() const { return board->NodeOrder(i, j); }
Vec3 Node::LocalPosition() const { return board->NodeLocalPosition(i, j); }

void Node::GenerateItem(ITEM_TYPE type) {
  if (type == ITEM_TYPE::COOKIE_RAMDOM) type = CookieOf(board->NewColor());
  else if (type == ITEM_TYPE::GINGERBREAD_RANDOM) type = GingerbreadOf(board->NewColor());
  else if (type == ITEM_TYPE::ROCK_CANDY_RANDOM) type = RockCandyOf(board->NewColor());
  InstantiateItem(type);
}

Ref<Item> Node::InstantiateItem(ITEM_TYPE type) {
  if (type == ITEM_TYPE::NONE) return nullptr;
  item = New<Item>();
  item->board = board;
  item->node = this;
  item->type = type;
  item->color = ColorOf(type);
  board->OnMade(*item);
  return item;
}

// --- Pieces ---

bool Item::Movable() const { return !IsChocolate() && !IsRockCandy() && node->cage == CAGE_TYPE::NONE; }
bool Item::Matchable() const { return IsCookie() || IsBreaker() || IsGingerbread(); }

ITEM_TYPE Item::OriginCookieType() const { return board->level->itemLayerData[size_t(node->OrderOnBoard())]; }

void Item::Become(ITEM_TYPE kind) {
  if (kind == ITEM_TYPE::NONE) return;
  type = kind;
  board->OnBecame(*this);
}

void Item::GenerateColor(int except) {
  std::vector<int> free;
  for (int one : board->level->usingColors) {
    bool isFree = one != except;
    for (const Node* neighbor : {node->TopNeighbor(), node->LeftNeighbor(), node->RightNeighbor()}) {
      if (neighbor && neighbor->item && neighbor->item->color == one) isFree = false;
    }
    if (isFree) free.push_back(one);
  }
  if (free.empty()) {  // any other one will have to do
    for (int one : board->level->usingColors) {
      if (one != except) free.push_back(one);
    }
  }
  color = board->dice->Pick(free);
  ChangeSpriteAndType(color);
}

void Item::ChangeSpriteAndType(int itemColor) { Become(CookieOf(itemColor)); }

void Item::ChangeToRainbow() {
  color = 0;
  Become(ITEM_TYPE::COOKIE_RAINBOW);
}

void Item::ChangeToGingerbread(ITEM_TYPE check) {
  const Node* above = board->GetUpperNode(*node);
  if (!duvovorarevuvuvi::IsGingerbread(check) || IsGingerbread() ||
      (above && above->item && above->item->IsGingerbread()))
    return;
  board->OnBaked(*this);
  color = ColorOf(check);
  effect = BREAKER_EFFECT::NORMAL;
  Become(check);
}

void Item::ChangeToBombBreaker() {
  if (IsCookie()) Become(GetBombBreaker(type));
}
void Item::ChangeToXBreaker() {
  if (IsCookie()) Become(GetXBreaker(type));
}
void Item::ChangeToColRowBreaker() {
  const bool isRow = board->dice->Below(2) == 1;
  if (IsCookie()) Become(isRow ? GetRowBreaker(type) : GetColumnBreaker(type));
}
void Item::SetRandomNextType() {
  const bool isRow = board->dice->Below(2) == 1;
  if (IsCookie()) next = isRow ? GetRowBreaker(type) : GetColumnBreaker(type);
}

// --- The grid ---

void Field::GenerateBoard(const Level& played, Random& random) {
  level = &played;
  dice = &random;
  moveLeft = level->moves;
  for (size_t k = 0; k < targetLeft.size(); ++k) targetLeft[k] = level->targets[k].amount;
  nodes.assign(size_t(row() * column()), {});
  for (int order = 0; order < row() * column(); ++order) {
    Node& node = nodes[size_t(order)];
    node.board = this;
    node.i = order / column();
    node.j = order % column();
    node.tile = level->tileLayerData[size_t(order)];
    node.waffle = level->waffleLayerData[size_t(order)];
    node.cage = level->cageLayerData[size_t(order)];
  }
  OnCells();
  for (Node& node : nodes) {
    if (node.CanStoreItem()) node.GenerateItem(level->itemLayerData[size_t(node.OrderOnBoard())]);
  }
}

void Field::GenerateNoMatches() {
  constexpr int kRounds = 100;  // far more than it takes; a level of few colours may keep a run
  const auto recolor = [](const Pieces& items) {
    int k = 0;
    for (Item* item : items) {
      const bool isRandom = item->OriginCookieType() == ITEM_TYPE::COOKIE_RAMDOM;
      if (isRandom && item->IsCookie()) item->GenerateColor(item->color + k++);  // not what was taken along
    }
  };
  for (int round = 0; round < kRounds; ++round) {
    const std::vector<Pieces> runs = GetMatches();
    for (const Pieces& run : runs) recolor(run);
    if (!runs.empty()) continue;
    if (!FindHint().empty()) return;
    recolor(GetListItems());
  }
}

Node* Field::GetNode(int row, int column) const {
  if (row < 0 || column < 0 || row >= this->row() || column >= this->column()) return nullptr;
  return const_cast<Node*>(&nodes[size_t(NodeOrder(row, column))]);
}

Vec3 Field::NodeLocalPosition(int i, int j) const {
  constexpr float kBelowMiddle = 0.5f;
  return {(float(j) - float(column() - 1) / 2) * NodeSize(),
          (float(row() - 1) / 2 - float(i)) * NodeSize() - kBelowMiddle};
}

Pieces Field::GetListItems() const {
  Pieces items;
  for (const Node& node : nodes) {
    if (node.item) items.push_back(node.item.Get());
  }
  return items;
}

// --- In one go ---

void Field::DestroySameColorList(Items items) {
  for (const Ref<Item>& item : items) item->Destroy(false);
}

void Field::DoubleRainbowDestroy() {
  for (Item* item : GetListItems()) item->Destroy(false);
}

void Field::DestroyMarked() {
  for (size_t i = 0; i < shrinking_.size(); ++i)
    Ref<Item>(shrinking_[i])->OnStartDestroy();  // may bring more
  for (const Ref<Item>& item : std::exchange(shrinking_, {})) item->OnCompleteDestroy();
  for (const Ref<Item>& item : std::exchange(freed_, {})) item->destroying = false;
}

void Field::Settle() {
  constexpr int kWaves = 100;  // a cascade ends long before
  for (int wave = 0; wave < kWaves; ++wave) {
    DestroyRuns();
    DestroyMarked();
    Drop();
    if (GetMatches().empty() && !CollectCollectible()) return;
    ++dropTime;
  }
}

}  // namespace duvovorarevuvuvi
