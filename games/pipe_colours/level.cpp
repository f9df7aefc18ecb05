#include "games/pipe_colours/level.h"

#include <array>
#include <sstream>
#include <stdexcept>

#include "engine/scene/data.h"

namespace harvask {

namespace {

constexpr std::string_view kKinds = ".SEILTXDB";

int Digit(const std::string& word, size_t at, int most) {
  const int digit = at < word.size() ? word[at] - '0' : 0;
  if (digit < 0 || digit > most)
    throw std::runtime_error("expected a cell such as I02 or S123, found " + word);
  return digit;
}

LevelCellData ReadCell(const std::string& word) {
  const size_t kind = kKinds.find(word[0]);
  if (kind == kKinds.npos)
    throw std::runtime_error("expected one of " + std::string(kKinds) + ", found " + word);
  LevelCellData cell{.CellIndex = int(kind)};
  if (kind == 0) return cell;
  cell.CurrentRotationValue = Digit(word, 1, 3);
  cell.RightRotationValue = Digit(word, 2, 3);
  cell.Redundant = word.back() == '*';
  if (word.find('*') != 3) cell.DefaultColor = PipeColor(Digit(word, 3, 7));
  const bool hasColor = kind == 1 || kind == 2;
  if (hasColor != (cell.DefaultColor != PipeColor::None))
    throw std::runtime_error("starts and ends have a colour, others have none: " + word);
  return cell;
}

std::string WriteCell(const LevelCellData& cell) {
  std::string word(1, kKinds[size_t(cell.CellIndex)]);
  if (cell.CellIndex == 0) return word;
  word += std::to_string(cell.CurrentRotationValue) + std::to_string(cell.RightRotationValue);
  if (cell.DefaultColor != PipeColor::None) word += std::to_string(int(cell.DefaultColor));
  return cell.Redundant ? word + "*" : word;
}

Level LevelOf(const nlohmann::json& json) {
  constexpr int kMost = 12, kPraises = 3;
  Level level;
  level.row = json.value("row", level.row);
  level.column = json.value("column", level.column);
  level.messagePopupIndex = json.value("messagePopupIndex", level.messagePopupIndex);
  level.complimentType = json.value("complimentType", level.complimentType);
  level.maxCellSize = json.value("maxCellSize", level.maxCellSize);
  const auto delta = json.value("levelContainerDelta", std::array<float, 2>{});
  level.levelContainerDelta = {delta[0], delta[1]};
  if (level.row < 1 || level.row > kMost || level.column < 1 || level.column > kMost)
    throw std::runtime_error("expected 1 to 12 rows and columns");
  if (level.complimentType < 0 || level.complimentType > kPraises || !(level.maxCellSize > 0))
    throw std::runtime_error("expected a complimentType from 0 to 3, and a maxCellSize");
  for (const nlohmann::json& row : json.value("cellList", nlohmann::json::array())) {
    std::istringstream words(row.get<std::string>());
    for (std::string word; words >> word;) level.cellList.push_back(ReadCell(word));
  }
  if (int(level.cellList.size()) != level.row * level.column)
    throw std::runtime_error("expected as many cells as there are places");
  return level;
}

}  // namespace

Level ReadLevel(std::string_view record) {
  try {
    return LevelOf(nlohmann::json::parse(record));
  } catch (const nlohmann::json::exception& error) {
    throw std::runtime_error(error.what());
  }
}

// A row of cells in each line, so that files can be read and changed by hand.
std::string WriteLevel(const Level& level) {
  constexpr size_t kWidth = 5;  // of a cell
  std::ostringstream text;
  text << "{\"row\": " << level.row << ", \"column\": " << level.column
       << ", \"messagePopupIndex\": " << level.messagePopupIndex
       << ", \"complimentType\": " << level.complimentType << ", \"maxCellSize\": " << level.maxCellSize
       << ", ";
  if (level.levelContainerDelta != Vec2{})
    text << "\"levelContainerDelta\": [" << level.levelContainerDelta.x << ", " << level.levelContainerDelta.y
         << "], ";
  text << "\"cellList\": [";
  for (int y = 0; y < level.row; ++y) {
    std::string row;
    for (int x = 0; x < level.column; ++x) {
      row.resize(size_t(x) * kWidth, ' ');
      row += WriteCell(level.cellList[size_t(y * level.column + x)]);
    }
    text << (y > 0 ? ",\n\"" : "\n\"") << row << '"';
  }
  text << "]}";
  return text.str();
}

}  // namespace harvask
