// Boards written down, so that a test shows what it is about.
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <sstream>

#include "games/match3/board/rules.h"

namespace duvovorarevuvuvi {

// A piece as a word: "b" a blue cookie, "b|" "b-" "bo" "bx" its column, row, bomb and X breaker, "**" a
// rainbow, "mm" a marshmallow, "b^" rock candy, "b!" gingerbread, "3#" chocolate of three layers, "c7" a
// collectible,
// "__" nothing.
inline ITEM_TYPE Named(const std::string& word) {
  const int color = int(std::string(" bgopry").find(word[0]));
  const ITEM_TYPE cookie = CookieOf(color);
  if (word == "__") return ITEM_TYPE::NONE;
  if (word == "**") return ITEM_TYPE::COOKIE_RAINBOW;
  if (word == "mm") return ITEM_TYPE::MARSHMALLOW;
  if (word[0] == 'c') return ColorToCollectible(std::stoi(word.substr(1)));
  switch (word.size() > 1 ? word[1] : ' ') {
    case '|':
      return GetColumnBreaker(cookie);
    case '-':
      return GetRowBreaker(cookie);
    case 'o':
      return GetBombBreaker(cookie);
    case 'x':
      return GetXBreaker(cookie);
    case '^':
      return RockCandyOf(color);
    case '!':
      return GingerbreadOf(color);
    case '#':
      return KindOf(ITEM_TYPE::CHOCOLATE_1_LAYER, word[0] - '0');
  }
  return cookie;
}

inline std::string WordOf(const Node& node) {
  if (!node.CanStoreItem()) return node.CanGoThrough() ? "::" : "..";
  if (!node.item) return "  ";
  const ITEM_TYPE type = node.item->type;
  const std::string color(1, " bgopry"[std::min(node.item->color, 6)]);
  if (type == ITEM_TYPE::COOKIE_RAINBOW) return "**";
  if (node.item->IsMarshmallow()) return "mm";
  if (node.item->IsCollectible()) return Join("c", node.item->color);
  if (node.item->IsChocolate()) return Join(int(type) - int(ITEM_TYPE::CHOCOLATE_1_LAYER) + 1, "#");
  if (IsColumnBreaker(type)) return color + "|";
  if (IsRowBreaker(type)) return color + "-";
  if (IsBombBreaker(type)) return color + "o";
  if (IsXBreaker(type)) return color + "x";
  if (node.item->IsRockCandy()) return color + "^";
  return color + (node.item->IsGingerbread() ? "!" : "");
}

// A level of such words: ".." is a hole, "::" a hole that pieces fall through, "++" a random cookie.
inline Level Drawn(const std::string& board, std::vector<Target> targets = {{TARGET_TYPE::COOKIE, 99, 1}}) {
  Level level;
  std::istringstream lines(board);
  for (std::string line; std::getline(lines, line);) {
    std::istringstream words(line);
    int column = 0;
    for (std::string word; words >> word; ++column) {
      const bool isPiece = word != ".." && word != "::";
      level.tileLayerData.push_back(isPiece        ? TILE_TYPE::LIGHT_TILE
                                    : word == ".." ? TILE_TYPE::NONE
                                                   : TILE_TYPE::PASS_THROUGH);
      level.itemLayerData.push_back(!isPiece       ? ITEM_TYPE::NONE
                                    : word == "++" ? ITEM_TYPE::COOKIE_RAMDOM
                                                   : Named(word));
    }
    if (column == 0) continue;
    level.column = column;
    ++level.row;
  }
  level.waffleLayerData.resize(level.tileLayerData.size());
  level.cageLayerData.resize(level.tileLayerData.size());
  for (int color = 1; color <= 6; ++color) {
    level.usingColors.push_back(color);
    level.usingCookies.push_back(CookieOf(color));
    level.cookieWeight.push_back(10);
  }
  level.moves = 20;
  std::copy(targets.begin(), targets.end(), level.targets.begin());
  return level;
}

// The rules at work on such a level, in one go.
class Trial : public Field {
 public:
  explicit Trial(Level drawn) : drawn_(std::move(drawn)) { GenerateBoard(drawn_, random_); }
  explicit Trial(const std::string& board) : Trial(Drawn(board)) {}

  Node& At(int i, int j) { return *GetNode(i, j); }
  std::string Word(int i, int j) { return WordOf(At(i, j)); }
  // Drags a piece onto its neighbour, as a move.
  void Swap(Node& from, Node& to) {
    const Ref<Item> dragged = from.item, other = to.item;
    dropTime = 1;
    ExchangeItems(from, to);
    CompleteSwap(*dragged, *other);
  }
  // The pieces that lie there: "0.2 b|, 1.1 g".
  std::string Lying() {
    std::string all;
    for (const Node& node : nodes) {
      if (node.item) all += Join(all.empty() ? "" : ", ", node.i, ".", node.j, " ", WordOf(node));
    }
    return all;
  }
  using Field::DestroyMarked;

 private:
  Level drawn_;
  Random random_{1};
};

}  // namespace duvovorarevuvuvi
