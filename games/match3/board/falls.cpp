// What lies above a gap falls, straight or aside, and new pieces come from above the board.
#include <algorithm>

#include "games/match3/board/rules.h"

namespace duvovorarevuvuvi {
namespace {

bool IsFixed(const Node& node) { return node.item && !node.item->Movable(); }
bool IsOpen(const Node& node) { return !node.item && node.CanGoThrough(); }

}  // namespace

void Field::Drop() {
  SetDropTargets();
  GenerateNewItems(std::nullopt);
  Move();
  DropItems();
}

void Field::SetDropTargets() {
  for (int j = 0; j < column(); ++j) {
    for (int i = row() - 1; i >= 0; --i) {
      Node& node = *GetNode(i, j);
      if (!node.item || IsFixed(node)) continue;
      Node* lowest = nullptr;
      for (Node* below = node.BottomNeighbor(); below && IsOpen(*below); below = below->BottomNeighbor()) {
        if (below->CanStoreItem()) lowest = below;
      }
      if (!lowest) continue;
      ExchangeItems(node, *lowest);
      std::vector<Vec3>& path = lowest->item->dropPath;
      if (!path.empty()) path.push_back(lowest->LocalPosition());
    }
  }
}

// --- New pieces ---

bool Node::CanGenerateNewItem() const {
  if (!CanStoreItem()) return false;
  for (const Node* above = TopNeighbor(); above; above = above->TopNeighbor()) {
    if (!above->CanGoThrough() || IsFixed(*above)) return false;
  }
  return true;
}

// They wait above the board, in the order in which they will lie; or all at one place, `above` another piece.
void Field::GenerateNewItems(std::optional<Vec3> above) {
  bool isMarshmallowMade = false;
  for (int j = 0; j < column(); ++j) {
    int passed = 0;  // cells at the top that pieces only pass
    while (passed < row() && GetNode(passed, j)->tile == TILE_TYPE::PASS_THROUGH) ++passed;
    int deepest = -1;
    for (int i = row() - 1; i >= 0; --i) {
      Node& node = *GetNode(i, j);
      if (node.item || !node.CanGenerateNewItem()) continue;
      deepest = std::max(deepest, i);
      node.GenerateItem(KindOfNewItem(node, isMarshmallowMade));
      if (!node.item->object) continue;
      const Vec3 start =
          above ? *above : node.LocalPosition() + Vec3{0, float(deepest - passed) * NodeSize()};
      node.item->object->SetLocalPosition(start + Vec3{0, NodeSize()});
    }
  }
}

ITEM_TYPE Field::KindOfNewItem(const Node& node, bool& isMarshmallowMade) {
  const std::vector<int>& columns = level->collectibleGenerateMarkers;
  if (node.i == 0 &&
      (columns.empty() || std::find(columns.begin(), columns.end(), node.j) != columns.end())) {
    const std::vector<ITEM_TYPE> wanted = CheckGenerateCollectible();
    if (!wanted.empty() && dice->Below(2)) return dice->Pick(wanted);
  }
  if (!isMarshmallowMade && CheckGenerateMarshmallow() && dice->Below(2)) {
    isMarshmallowMade = true;
    return ITEM_TYPE::MARSHMALLOW;
  }
  return ITEM_TYPE::COOKIE_RAMDOM;
}

std::vector<ITEM_TYPE> Field::CheckGenerateCollectible() const {
  std::vector<ITEM_TYPE> wanted;
  if (!level->Has(TARGET_TYPE::COLLECTIBLE) || CollectibleOnBoard(0) >= level->collectibleMaxOnBoard) {
    return wanted;
  }
  for (size_t k = 0; k < targetLeft.size(); ++k) {
    const Target& target = level->targets[k];
    if (target.type != TARGET_TYPE::COLLECTIBLE) continue;
    const int missing = targetLeft[k] - CollectibleOnBoard(target.color);
    wanted.insert(wanted.end(), size_t(std::max(missing, 0)), ColorToCollectible(target.color));
  }
  return wanted;
}

bool Field::CheckGenerateMarshmallow() const {
  return level->Has(TARGET_TYPE::MARSHMALLOW) &&
         MarshmallowOnBoard() < LeftOf(TARGET_TYPE::MARSHMALLOW) + level->marshmallowMoreThanTarget;
}

// --- Sliding aside ---

std::vector<Node*> Node::GetMovePath() {
  std::vector<Node*> path;
  std::vector<bool> isSearched(board->nodes.size());
  FindSource(path, isSearched);
  return path;
}

bool Node::FindSource(std::vector<Node*>& path, std::vector<bool>& isSearched) {
  if (isSearched[size_t(OrderOnBoard())]) return false;
  isSearched[size_t(OrderOnBoard())] = true;
  path.push_back(this);
  Node* above = TopNeighbor();
  if (above && IsOpen(*above) && above->FindSource(path, isSearched)) return true;
  for (Node* aside : {Neighbor(-1, -1), Neighbor(-1, 1)}) {
    if (!aside) continue;
    if (aside->item && aside->item->Movable()) {
      path.push_back(aside);
      return true;
    }
    if (IsOpen(*aside) && aside->FindSource(path, isSearched)) return true;
  }
  path.pop_back();
  return false;
}

void Field::Move() {
  for (int i = row() - 1; i >= 0; --i) {
    for (int j = 0; j < column(); ++j) {
      Node& node = *GetNode(i, j);
      if (node.item || !node.CanStoreItem()) continue;
      const std::vector<Node*> path = node.GetMovePath();
      if (path.empty()) continue;
      Node& source = *path.back();
      const Vec3 above = ColumnFirstItemPosition(source.j);
      std::vector<Vec3>& way = source.item->dropPath;
      if (!way.empty()) way.pop_back();  // it goes on from where another slide would have ended
      for (auto step = path.rbegin(); step != path.rend(); ++step) way.push_back((*step)->LocalPosition());
      ExchangeItems(source, node);
      SetDropTargets();
      GenerateNewItems(above);
    }
  }
}

// Where the uppermost piece of a column is seen now.
Vec3 Field::ColumnFirstItemPosition(int j) const {
  for (int i = 0; i < row(); ++i) {
    const Node& node = *GetNode(i, j);
    if (node.item) return node.item->object ? node.item->object->LocalPosition() : node.LocalPosition();
  }
  return {};
}

void Field::DropItems() {
  for (Item* item : GetListItems()) item->dropPath.clear();
}

}  // namespace duvovorarevuvuvi
