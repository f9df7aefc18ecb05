#include "games/hexagon_fill/saved.h"

#include <set>

#include "engine/scene/data.h"

namespace hexa {

LevelRoad RoadOf(int world) {
  return {.count = Const::MAX_LEVEL, .openKey = Join("unlocked_level_world_", world)};
}

LevelPrefs LevelPrefs::Read(const std::string& text) {
  LevelPrefs prefs;
  try {
    const nlohmann::json record = nlohmann::json::parse(text);
    for (const nlohmann::json& piece : record.at("piecesPrefs")) {
      const Vec2 place = Utils::ConvertToVector2(piece.at("boardPosition").get<std::string>());
      prefs.piecesPrefs.push_back({piece.at("id").get<int>(), {int(place.x), int(place.y)}});
    }
  } catch (const std::exception&) {
    return {};
  }
  return prefs;
}

std::string LevelPrefs::Write() const {
  nlohmann::ordered_json pieces = nlohmann::ordered_json::array();
  for (const PiecePrefs& piece : piecesPrefs)
    pieces.push_back(
        {{"id", piece.id}, {"boardPosition", Join(piece.boardPosition.x, ",", piece.boardPosition.y)}});
  return nlohmann::ordered_json{{"piecesPrefs", pieces}}.dump();
}

bool LevelPrefs::Fits(const GameLevel& level) const {
  std::set<Cell> free(level.free.begin(), level.free.end());
  std::set<int> seen;
  for (const PiecePrefs& piece : piecesPrefs) {
    if (piece.id < 0 || piece.id >= int(level.pieces.size()) || !seen.insert(piece.id).second) return false;
    for (Cell cell : GetMatchPositions(level.pieces[size_t(piece.id)].defaultPositions, piece.boardPosition))
      if (free.erase(cell) == 0) return false;
  }
  return true;
}

}  // namespace hexa
