// Runs, and the specials that they earn.
#include <algorithm>

#include "games/match3/board/rules.h"

namespace duvovorarevuvuvi {
namespace {

bool Contains(const Pieces& run, const Node* node) {
  return node && node->item && std::find(run.begin(), run.end(), node->item.Get()) != run.end();
}

Item* FirstOnBoard(const Pieces& run) {
  return *std::min_element(run.begin(), run.end(), [](const Item* a, const Item* b) {
    return a->node->OrderOnBoard() < b->node->OrderOnBoard();
  });
}

bool EarnsNothingYet(const Pieces& run) {
  return std::all_of(run.begin(), run.end(), [](const Item* item) { return item->next == ITEM_TYPE::NONE; });
}

// Two runs cross in this piece, which belongs to both: T shapes and pluses, not an L.
bool IsJunction(const Node& node, const Pieces& rowRun, const Pieces& columnRun) {
  const Node *above = node.TopNeighbor(), *below = node.BottomNeighbor();
  if (!above || !below) return false;
  const bool isUp = Contains(columnRun, above), isDown = Contains(columnRun, below);
  if (isUp && isDown) return true;
  const bool isInsideRow = Contains(rowRun, node.LeftNeighbor()) && Contains(rowRun, node.RightNeighbor());
  return isInsideRow && ((isUp && Contains(columnRun, above->TopNeighbor())) ||
                         (isDown && Contains(columnRun, below->BottomNeighbor())));
}

}  // namespace

void Node::AddLine(Pieces& run, int down, int right) const {
  const auto belongs = [&](const Node* node) {
    return node && node->item && !node->item->destroying && node->item->color == item->color &&
           node->item->Matchable();
  };
  for (int way : {-1, 1}) {
    const Node* node = Neighbor(down * way, right * way);
    for (; belongs(node); node = node->Neighbor(down * way, right * way)) run.push_back(node->item.Get());
  }
}

Pieces Node::FindMatches(FIND_DIRECTION direction, int matches) const {
  if (!item || !item->Matchable() || item->destroying) return {};
  for (FIND_DIRECTION line : {FIND_DIRECTION::ROW, FIND_DIRECTION::COLUMN}) {
    if (direction != FIND_DIRECTION::NONE && direction != line) continue;
    Pieces run{item.Get()};
    AddLine(run, line == FIND_DIRECTION::COLUMN, line == FIND_DIRECTION::ROW);
    if (int(run.size()) >= matches) return run;
  }
  return {};
}

std::vector<Pieces> Field::GetMatches(FIND_DIRECTION direction, int matches) const {
  std::vector<Pieces> runs;
  for (const Node& node : nodes) {
    if (Pieces run = node.FindMatches(direction, matches); !run.empty()) runs.push_back(std::move(run));
  }
  return runs;
}

bool Field::DestroyRuns() {
  const std::vector<Pieces> runs = GetMatches();
  for (const Pieces& run : runs) {
    // A run that has begun to go is a gap for the searches that follow.
    if (run.size() == 3 && runs.size() > 3) SetBombBreakerOrXBreakerCombine(GetMatches(FIND_DIRECTION::ROW));
    else if (run.size() == 4) SetColRowBreakerCombine(run);
    else if (run.size() > 4) SetRainbowCombine(run);
    for (Item* item : run) item->Destroy(false);
  }
  return !runs.empty();
}

void Field::SetColRowBreakerCombine(const Pieces& combine) {
  if (!EarnsNothingYet(combine)) return;
  Item* first = FirstOnBoard(combine);
  if (Contains(combine, first->node->RightNeighbor())) first->next = GetColumnBreaker(first->type);
  else if (Contains(combine, first->node->BottomNeighbor())) first->next = GetRowBreaker(first->type);
}

void Field::SetRainbowCombine(const Pieces& combine) {
  if (!EarnsNothingYet(combine)) return;
  Item* first = FirstOnBoard(combine);
  if (Contains(combine, first->node->RightNeighbor())) combine[2]->next = ITEM_TYPE::COOKIE_RAINBOW;
  else if (Contains(combine, first->node->BottomNeighbor())) first->next = ITEM_TYPE::COOKIE_RAINBOW;
}

void Field::SetBombBreakerOrXBreakerCombine(const std::vector<Pieces>& lists) {
  for (const Pieces& rowRun : lists) {
    for (Item* item : rowRun) {
      const Pieces columnRun = item->node->FindMatches(FIND_DIRECTION::COLUMN);
      if (columnRun.empty() || item->next != ITEM_TYPE::NONE) continue;
      if (IsJunction(*item->node, rowRun, columnRun)) {
        item->next = GetXBreaker(item->type);
        return;
      }
      item->next = GetBombBreaker(item->type);
      break;
    }
  }
}

// --- What blasts reach ---

namespace {
void AddItem(Pieces& items, const Node* node) {
  if (node && node->item) items.push_back(node->item.Get());
}
}  // namespace

Pieces Field::ItemAround(const Node& node) const {
  Pieces items;
  for (int down : {-1, 0, 1}) {
    for (int right : {-1, 0, 1}) AddItem(items, node.Neighbor(down, right));
  }
  return items;
}

Pieces Field::XCrossItems(const Node& node) const {
  Pieces items;
  for (int i = 0; i < row(); ++i) {
    const int aside = std::abs(i - node.i);
    AddItem(items, GetNode(i, node.j - aside));
    if (aside) AddItem(items, GetNode(i, node.j + aside));
  }
  return items;
}

Pieces Field::ColumnItems(int column) const {
  Pieces items;
  for (int i = 0; i < row(); ++i) AddItem(items, GetNode(i, column));
  return items;
}

Pieces Field::RowItems(int row) const {
  Pieces items;
  for (int j = 0; j < column(); ++j) AddItem(items, GetNode(row, j));
  return items;
}

}  // namespace duvovorarevuvuvi
