// Moves that a player could make, and new colours where there is none.

#include "games/match3/board/rules.h"

namespace duvovorarevuvuvi {
namespace {

struct Step {
  int down, right;
};
constexpr Step kSides[] = {{0, -1}, {0, 1}, {-1, 0}, {1, 0}};

// A piece moves into a cell and makes a line with two others there.
struct Pattern {
  Step mover, first, second;
};
constexpr Pattern kPatterns[] = {
    {{1, 0}, {0, -1}, {0, -2}},  {{-1, 0}, {0, -1}, {0, -2}}, {{1, 0}, {0, 1}, {0, 2}},
    {{-1, 0}, {0, 1}, {0, 2}},   {{0, 1}, {-1, 0}, {-2, 0}},  {{0, 1}, {1, 0}, {2, 0}},
    {{0, -1}, {-1, 0}, {-2, 0}}, {{0, -1}, {1, 0}, {2, 0}},   {{0, -1}, {0, 1}, {0, 2}},
    {{0, 1}, {0, -1}, {0, -2}},  {{-1, 0}, {1, 0}, {2, 0}},   {{1, 0}, {-1, 0}, {-2, 0}},
    {{0, -1}, {-1, 0}, {1, 0}},  {{0, 1}, {-1, 0}, {1, 0}},   {{-1, 0}, {0, -1}, {0, 1}},
    {{1, 0}, {0, -1}, {0, 1}},
};

bool IsMovable(const Node* node) { return node && node->item && node->item->Movable(); }

}  // namespace

Pieces Field::FindHint() {
  for (const auto search : {&Field::GetHintByRainbowItem, &Field::GetHintByBreaker, &Field::GetHintByColor}) {
    if (Pieces hint = (this->*search)(); !hint.empty()) return hint;
  }
  return {};
}

Pieces Field::GetHintByRainbowItem() {
  for (const Node& node : nodes) {
    if (!IsMovable(&node) || !node.item->IsRainbow()) continue;
    for (const Step& side : kSides) {
      const Node* beside = node.Neighbor(side.down, side.right);
      if (IsMovable(beside) && IsCombination(*node.item, *beside->item)) return {node.item.Get()};
    }
  }
  return {};
}

Pieces Field::GetHintByBreaker() {
  for (const Node& node : nodes) {
    if (!IsMovable(&node) || !node.item->IsBreaker()) continue;
    for (const Step& side : kSides) {
      const Node* beside = node.Neighbor(side.down, side.right);
      if (IsMovable(beside) && beside->item->IsBreaker()) return {beside->item.Get(), node.item.Get()};
    }
  }
  return {};
}

Pieces Field::GetHintByColor() {
  std::vector<int> colors = level->usingColors;
  dice->Shuffle(colors);
  for (int color : colors) {
    for (int j = 0; j < column(); ++j) {
      for (int i = 0; i < row(); ++i) {
        if (!IsMovable(GetNode(i, j))) continue;
        if (Pieces hint = HintInto(*GetNode(i, j), color); !hint.empty()) return hint;
      }
    }
  }
  return {};
}

Pieces Field::HintInto(const Node& node, int color) const {
  const auto itemAt = [&](Step step) -> Item* {
    const Node* other = node.Neighbor(step.down, step.right);
    const bool fits = other && other->item && other->item->color == color && other->item->Matchable();
    return fits ? other->item.Get() : nullptr;
  };
  for (const Pattern& pattern : kPatterns) {
    Item *mover = itemAt(pattern.mover), *first = itemAt(pattern.first), *second = itemAt(pattern.second);
    if (mover && first && second && mover->Movable()) return {mover, first, second};
  }
  return {};
}

// --- No move is left ---

bool Field::NoMoveRegenerate() {
  constexpr int kTries = 30;
  Pieces cookies = GetListItems();
  std::erase_if(cookies, [&](const Item* item) {
    return !item->IsCookie() || !item->Movable() || !level->isColorSpawnable(item->color);
  });
  const auto recolor = [&](Item& item, int color) {
    item.color = color;
    item.ChangeSpriteAndType(color);
  };
  for (int k = 0; k < kTries; ++k) {
    for (Item* item : cookies) recolor(*item, level->RandomColor(*dice));
    if (!GetHintByColor().empty()) return true;
  }
  // Chance does not do it: a rainbow beside a cookie is always a move.
  for (Item* item : cookies) {
    for (const Step& side : kSides) {
      const Node* beside = item->node->Neighbor(side.down, side.right);
      if (!IsMovable(beside) || !beside->item->IsCookie()) continue;
      item->ChangeToRainbow();
      return true;
    }
  }
  return false;
}

}  // namespace duvovorarevuvuvi
