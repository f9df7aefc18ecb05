#include "games/move_lines/level.h"

#include <stdexcept>

#include "engine/scene/data.h"
#include "games/move_lines/framework.h"

namespace line {
namespace {

using Json = nlohmann::json;

template <size_t count>
std::vector<std::array<int, count>> Rows(const Json& record, const char* member, bool isNeeded) {
  const auto fail = [&](const char* what) {
    throw std::runtime_error(std::string("line level: \"") + member + "\" " + what);
  };
  std::vector<std::array<int, count>> rows;
  if (!record.contains(member)) {
    if (isNeeded) fail("is missing");
    return rows;
  }
  for (const Json& row : record[member]) {
    if (!row.is_array() || row.size() != count) fail("has a row of a wrong length");
    std::array<int, count> points;
    for (size_t i = 0; i < count; ++i) {
      if (!row[i].is_number_integer()) fail("holds something else than whole numbers");
      points[i] = row[i].template get<int>();
      if (points[i] < 0 || points[i] >= kPoints) fail("names a point outside the grid");
    }
    rows.push_back(points);
  }
  return rows;
}

Figure Lines(const Json& record, const char* member, bool isNeeded) {
  Figure figure;
  for (auto [a, b] : Rows<2>(record, member, isNeeded)) figure.push_back({a, b});
  return figure;
}

std::vector<Pull> Pulls(const Json& record, const char* member, bool isNeeded) {
  std::vector<Pull> pulls;
  for (auto [a, b, to] : Rows<3>(record, member, isNeeded)) pulls.push_back({a, b, to});
  return pulls;
}

}  // namespace

LevelModule ReadLevel(const std::string& json) {
  const Json record = Json::parse(json, nullptr, false);
  if (!record.is_object()) throw std::runtime_error("line level: not a JSON object");
  return {Lines(record, "goal_line", true),    Lines(record, "init_line", true), Pulls(record, "tips", true),
          Lines(record, "init_line_2", false), Pulls(record, "tips_2", false),   record.value("name", "")};
}

bool IsSound(const LevelModule& level) {
  Figure first = level.init_line, second = level.init_line_2;
  const auto isSolved = [&] {
    Figure all = first;
    all.insert(all.end(), second.begin(), second.end());
    return IsSolved(level.goal_line, all);
  };
  for (const Pull& pull : level.tips)
    if (isSolved() || !Apply(first, pull)) return false;
  for (const Pull& pull : level.tips_2)
    if (isSolved() || !Apply(second, pull)) return false;
  return isSolved();
}

namespace {

using LevelList = std::map<int, LevelModule>;
const PerApp<std::array<std::optional<LevelList>, 3>> levelDataDict;

LevelList LoadAllLevel(const std::string& folder) {
  LevelList levels;
  const Ref<Package> package = framework::LoadedResources();
  for (const std::string& name : package->NamesIn("Assets/Line/Resources/LevelData/" + folder)) {
    int number = 0;
    for (char letter : name.substr(name.rfind('/') + 1)) {
      if (letter >= '0' && letter <= '9') number = number * 10 + (letter - '0');
    }
    try {
      if (auto asset = package->Load<TextAsset>(name)) levels[number] = ReadLevel(asset->text);
    } catch (const std::exception& e) {
      LogError(name, ": ", e.what());
    }
  }
  return levels;
}

}  // namespace

const std::map<int, LevelModule>& LevelsOf(GameMode mode) {
  constexpr const char* kFolders[] = {"NormalMode/", "CopyMode/", "DoubleMode/"};
  std::optional<LevelList>& levels = (*levelDataDict)[size_t(mode)];
  if (!levels) levels = LoadAllLevel(kFolders[size_t(mode)]);
  return *levels;
}

}  // namespace line
