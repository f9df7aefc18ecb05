#include "games/sliding_tiles/level.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

#include "engine/scene/data.h"

namespace roll {

namespace {

constexpr std::string_view kKinds = "SGF-", kSides = "UDLR";

[[noreturn]] void Refuse(const std::string& what) { throw std::runtime_error(what); }

TileP ReadTile(const std::string& word) {
  if (word == ".") return {};
  const size_t kind = kKinds.find(word[0]);
  if (kind == std::string_view::npos) Refuse("there is no kind of tile for \"" + word + "\"");
  TileP tile;
  tile.type = TileP::Type(kind);
  for (char letter : word.substr(1)) {
    const size_t side = kSides.find(letter);
    if (letter == '*') tile.hasStar = true;
    else if (side == std::string_view::npos) Refuse("there is no side for \"" + word + "\"");
    else tile.paths.push_back(Path(side));
  }
  const bool isEnd = tile.type == TileP::Start || tile.type == TileP::Goal;
  const size_t count = tile.paths.size();
  if (isEnd ? count != 1 : count != 0 && (count != 2 || tile.paths[0] == tile.paths[1]))
    Refuse("no track runs like \"" + word + "\"");
  return tile;
}

std::string WriteTile(const TileP& tile) {
  if (tile.type == TileP::None) return ".";
  std::string word(1, kKinds[size_t(tile.type)]);
  for (Path path : tile.paths) word += kSides[size_t(path)];
  return tile.hasStar ? word + "*" : word;
}

std::vector<std::string> Words(const std::string& text) {
  std::istringstream in(text);
  return {std::istream_iterator<std::string>(in), {}};
}

}  // namespace

Cell GetPathVector(Path path) {
  constexpr Cell kSteps[] = {{0, 1}, {0, -1}, {-1, 0}, {1, 0}};
  return kSteps[size_t(path)];
}

std::string NameOf(Level::LevelMode mode) { return mode == Level::Star ? "Star" : "Classic"; }

Level ReadLevel(std::string_view record) {
  Level level;
  std::string maps, hints;
  try {
    const auto json = nlohmann::json::parse(record);
    level.mode = json.at("mode").get<std::string>() == NameOf(Level::Star) ? Level::Star : Level::Classic;
    level.size = json.at("size");
    level.targetMove = json.at("targetMove");
    maps = json.at("maps");
    hints = json.at("hintPath");
  } catch (const nlohmann::json::exception& error) {
    Refuse(error.what());
  }
  if (level.size < Level::kSmallestSize || level.size > Level::kLargestSize)
    Refuse("a board can't be that large");
  int stars = 0;
  for (const std::string& word : Words(maps)) {
    level.maps.push_back(ReadTile(word));
    TileP& tile = level.maps.back();
    tile.hasStar = tile.hasStar && ++stars <= Level::kMostStars;
  }
  if (level.maps.size() > size_t(level.size * level.size)) Refuse("more tiles than cells");
  for (TileP::Type end : {TileP::Start, TileP::Goal}) {
    if (std::count_if(level.maps.begin(), level.maps.end(), [&](auto& tile) { return tile.type == end; }) !=
        1)
      Refuse("a level has one start and one goal");
  }
  for (const std::string& word : Words(hints)) {
    Cell cell;
    char comma = 0;
    std::istringstream in(word);
    if (!(in >> cell.x >> comma >> cell.y) || cell.x < 0 || cell.y < 0 || cell.x >= level.size ||
        cell.y >= level.size)
      Refuse("the hint leaves the board at \"" + word + "\"");
    level.hintPath.push_back(cell);
  }
  if (level.hintPath.size() < 2) Refuse("the hint is too short");
  return level;
}

std::string WriteLevel(const Level& level) {
  std::string maps, hints;
  for (const TileP& tile : level.maps) maps += (maps.empty() ? "" : " ") + WriteTile(tile);
  for (Cell cell : level.hintPath)
    hints += (hints.empty() ? "" : " ") + std::to_string(cell.x) + "," + std::to_string(cell.y);
  return nlohmann::ordered_json{{"mode", NameOf(level.mode)},
                                {"size", level.size},
                                {"targetMove", level.targetMove},
                                {"maps", maps},
                                {"hintPath", hints}}
      .dump();
}

}  // namespace roll
