#include "games/colour_merge/saved.h"

#include <cmath>

#include "engine/scene/data.h"
#include "games/colour_merge/rules.h"

namespace merge {

using arcade::Content;
using arcade::Data;
using engine::Color;

namespace {

const engine::Vec3 kCellScale{kCellSize, kCellSize, kCellSize};

Data ColorData(Color color) {
  auto rounded = [](float value) { return std::round(double(value) * 1e4) / 1e4; };
  return {{"r", rounded(color.r)}, {"g", rounded(color.g)}, {"b", rounded(color.b)}, {"a", rounded(color.a)}};
}

Content ReadColor(const Data& data) {
  constexpr float kAlike = 0.002f;
  auto isLike = [&](const char* part, float value) {
    return std::abs(data.at(part).get<float>() - value) < kAlike;
  };
  for (size_t i = 0; i < Colors().size(); ++i) {
    const Color& color = Colors()[i].color;
    if (isLike("r", color.r) && isLike("g", color.g) && isLike("b", color.b)) return Content(i) + 1;
  }
  throw std::runtime_error("The saved run has the unknown colour " + engine::JsonText(data));
}

}  // namespace

const arcade::BlockFormat kFormat{
    .pitch = kCellPitch,
    .write = [](Content color, Data localPosition, int sortingOrder) -> Data {
      const bool isFilled = color != arcade::kNothing;
      return {{"localPosition", localPosition},
              {"localScale", arcade::PlaceData(isFilled ? engine::Vec3{1, 1, 1} : engine::Vec3{})},
              {"color", ColorData(isFilled ? ColorOf(color).color : Color{0, 0, 0, 0})},
              {"sortingOrder", sortingOrder}};
    },
    .read = [](const Data& data) { return ReadColor(data.at("color")); },
};

std::string Serialize(const arcade::Round& round, const GameData& data,
                      std::span<const engine::Vec2> waiting) {
  Data text = DataOf(round, kFormat, waiting);
  text["gridData"]["gridConfiguration"] = {{"name", "6 x 6"},
                                           {"rows", round.board.Rows()},
                                           {"columns", round.board.Columns()},
                                           {"gridPieceScale", arcade::PlaceData(kCellScale)}};
  text["tetrimoSpawnerData"]["spawns"] = round.deals;
  text["matchControllerData"]["currentMatch"] = engine::ToData(data.match);
  text["scoreHandlerData"] = {{"score", data.score},
                              {"highScoreScoredInThisSession", data.highScoreScoredInThisSession}};
  return engine::JsonText(text);
}

GameData Deserialize(const std::string& text, arcade::Round& round) {
  const Data data = engine::ParseData(text);
  if (data.at("gridData").at("gridConfiguration").at("gridPieceScale") != arcade::PlaceData(kCellScale)) {
    throw std::runtime_error("Saved grid configuration is different from fetched configuration");
  }
  GameData read;
  engine::ReadValue(read.match, data.at("matchControllerData").at("currentMatch"));
  read.match.bombsCount = std::clamp(read.match.bombsCount, 0, kBombs);
  const Data& score = data.at("scoreHandlerData");
  read.score = std::max(0, score.at("score").get<int>());
  read.highScoreScoredInThisSession = score.at("highScoreScoredInThisSession").get<bool>();
  const int deals = data.at("tetrimoSpawnerData").at("spawns").get<int>();
  ReadRound(data, kFormat, round);
  round.deals = std::max(0, deals);
  return read;
}

REGISTER_RECORD(Match, oneMoreChanceUsed, id, elapsedSecondsSinceStart, movesCount, bombsCount);

}  // namespace merge
