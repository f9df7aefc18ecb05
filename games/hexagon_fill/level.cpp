#include "games/hexagon_fill/level.h"

#include "kits/puzzle/cutils.h"

namespace hexa {

using engine::DataError;
using engine::Join;
using puzzle::CUtils;

namespace {

Cell ReadCell(const std::string& text, size_t mostFields = 2) {
  const std::vector<std::string> fields = CUtils::BuildListFromString(text, ',');
  if (fields.size() < 2 || fields.size() > mostFields)
    throw DataError(Join("expected a cell \"x,y\", found \"", text, "\""));
  const std::vector<int> place = CUtils::BuildListFromString<int>(Join(fields[0], ",", fields[1]), ',');
  return {place[0], place[1]};
}

PieceRecord ReadPiece(const std::string& text) {
  std::vector<std::string> parts = CUtils::BuildListFromString(text, '-');
  PieceRecord piece;
  if (!parts.empty() && parts.back() == "r") {
    piece.isExtra = true;
    parts.pop_back();
  }
  if (parts.size() < 2) throw DataError(Join("expected cells and a tray place, found \"", text, "\""));
  piece.bottomPosition = ReadCell(parts.back());
  parts.pop_back();
  for (const std::string& part : parts) piece.defaultPositions.push_back(ReadCell(part));
  return piece;
}

std::string Write(Cell cell) { return Join(cell.x, ",", cell.y); }

}  // namespace

engine::Vec2 GetLocalPosition(Cell cell) {
  const float row = float(cell.y) + (cell.x % 2 == 0 ? 0.5f : 1);
  return {(1.5f * float(cell.x) + 1) * Hexagon::EDGE_SIZE, row * Hexagon::HEIGHT};
}

Cells GetMatchPositions(const Cells& shape, Cell at) {
  const Cell first = shape.front();
  const bool changesHeight = (at.x - first.x) % 2 != 0;
  // In the other kind of column, the neighbours to the left and right stand a row lower or higher.
  const int step = !changesHeight ? 0 : at.x % 2 == 0 ? -1 : 1;
  Cells covered;
  for (Cell cell : shape) {
    const Cell offset = cell - first;
    covered.push_back(at + offset + Cell{0, offset.x % 2 != 0 ? step : 0});
  }
  return covered;
}

std::vector<Cell> Neighbours(Cell cell) {
  const int low = cell.x % 2 == 0 ? -1 : 0;  // beside it
  return {cell + Cell{0, 1},       cell + Cell{0, -1},   cell + Cell{1, low},
          cell + Cell{1, low + 1}, cell + Cell{-1, low}, cell + Cell{-1, low + 1}};
}

GameLevel GameLevel::Read(const std::string& text) {
  const std::vector<std::string> lines = CUtils::BuildListFromString(text, '\n');
  if (lines.size() != 2) throw DataError(Join("expected two lines, found ", lines.size()));
  GameLevel level;
  for (const std::string& entry : CUtils::BuildListFromString(lines[0])) {
    const bool isStone = std::count(entry.begin(), entry.end(), ',') > 1;
    (isStone ? level.stones : level.free).push_back(ReadCell(entry, size_t(-1)));
  }
  for (const std::string& entry : CUtils::BuildListFromString(lines[1]))
    level.pieces.push_back(ReadPiece(entry));
  if (level.free.empty() || level.pieces.empty())
    throw DataError("expected free cells and pieces, found none");
  return level;
}

std::string GameLevel::Write() const {
  std::vector<std::string> board, shapes;
  for (Cell cell : free) board.push_back(hexa::Write(cell));
  for (Cell cell : stones) board.push_back(hexa::Write(cell) + ",s");
  for (const PieceRecord& piece : pieces) {
    std::string text;
    for (Cell cell : piece.defaultPositions) text += hexa::Write(cell) + "-";
    shapes.push_back(text + hexa::Write(piece.bottomPosition) + (piece.isExtra ? "-r" : ""));
  }
  return Join(CUtils::BuildStringFromCollection(board), "\n", CUtils::BuildStringFromCollection(shapes),
              "\n");
}

std::optional<Hint> ChooseHint(const std::vector<PieceRecord>& pieces,
                               const std::vector<PieceState>& states) {
  const int count = int(pieces.size());
  auto cells = [&](int piece) -> const Cells& { return pieces[size_t(piece)].defaultPositions; };
  auto haveSameShape = [&](int a, int b) {
    return GetMatchPositions(cells(b), cells(a).front()) == cells(a);
  };
  auto isTaken = [&](int place) {  // by a piece that could belong there
    for (int i = 0; i < count; ++i)
      if (states[size_t(i)].onBoard == cells(place).front() && haveSameShape(place, i)) return true;
    return false;
  };
  auto liesRight = [&](int piece) {
    for (int place = 0; place < count; ++place)
      if (states[size_t(piece)].onBoard == cells(place).front() && haveSameShape(piece, place)) return true;
    return false;
  };
  auto hintFor = [&](int piece) -> std::optional<Hint> {
    if (!pieces[size_t(piece)].isExtra && !states[size_t(piece)].isHinted) {
      for (int offset = 0; offset < count; ++offset) {  // its own place before those of its likes
        const int place = offset == 0 ? piece : offset <= piece ? offset - 1 : offset;
        if (!pieces[size_t(place)].isExtra && !states[size_t(place)].isOutlined &&
            haveSameShape(piece, place) && !isTaken(place))
          return Hint{piece, place};
      }
    }
    return std::nullopt;
  };
  for (int i = 0; i < count; ++i) {
    if (!states[size_t(i)].onBoard || liesRight(i)) continue;
    if (std::optional<Hint> hint = hintFor(i)) return hint;
  }
  for (int i = 0; i < count; ++i) {
    if (!states[size_t(i)].isInTray) continue;
    if (std::optional<Hint> hint = hintFor(i)) return hint;
  }
  return std::nullopt;
}

}  // namespace hexa
