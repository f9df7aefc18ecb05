#include "games/block_placement/saved.h"

#include <algorithm>
#include <vector>

#include "games/block_placement/shapes.h"

namespace blocks {

using arcade::Content;

namespace {
std::vector<std::string_view> Split(std::string_view text, char separator) {
  std::vector<std::string_view> parts;
  for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1)) {
    parts.push_back(text.substr(0, end));
  }
  parts.push_back(text);
  return parts;
}

Content ReadCell(std::string_view entry) {
  std::string_view state = entry.substr(0, entry.find(','));
  if (state == "0") return arcade::kNothing;
  Content shape = state == "1" && entry.size() > 2 ? NumberOf(entry.substr(2)) : arcade::kNothing;
  if (shape != arcade::kNothing) return shape;
  throw UnreadableBoard("The saved board has the unknown cell \"" + std::string(entry) + "\"");
}
}  // namespace

std::string SerializeGridState(const arcade::Board& board) {
  std::string text;
  for (Content content : board.Contents()) {
    if (!text.empty()) text += ';';
    if (content == arcade::kNothing) text += "0,null";
    else text.append("1,").append(ShapeOf(content).name);
  }
  return text;
}

std::string SerializeSpawnerState(const arcade::Tray& tray) {
  std::string text;
  for (const arcade::Piece& piece : tray) {
    if (!text.empty()) text += ',';
    text += piece.empty() ? "null" : ShapeOf(piece.front().content).name;
  }
  return text;
}

void LoadGridConfiguration(std::string_view text, arcade::Board& board) {
  std::vector<Content> contents;
  for (std::string_view entry : Split(text, ';')) contents.push_back(ReadCell(entry));
  if (contents.size() > board.Contents().size()) {
    throw UnreadableBoard("The saved board has " + std::to_string(contents.size()) +
                          " cells, but there are " + std::to_string(board.Contents().size()));
  }
  std::ranges::copy(contents, board.Contents().begin());
}

arcade::Tray LoadSpawnerConfiguration(std::string_view text) {
  arcade::Tray tray;
  auto names = Split(text, ',');
  for (size_t slot = 0; slot < std::min(names.size(), tray.size()); ++slot) {
    if (Content shape = NumberOf(names[slot])) tray[slot] = PieceOf(ShapeOf(shape));
  }
  return tray;
}

}  // namespace blocks
