#include "games/shoot_merge/level.h"

#include "engine/core/numbers.h"
#include "engine/scene/data.h"
#include "games/shoot_merge/run.h"
#include "games/shoot_merge/saved.h"

namespace merge2048 {

namespace {

// The parts between the commas; none where there is no number.
std::vector<std::optional<int>> Cells(const std::string& text) {
  std::vector<std::optional<int>> cells;
  for (size_t begin = 0; !text.empty() && begin <= text.size();) {
    const size_t end = std::min(text.find(',', begin), text.size());
    cells.push_back(ParseInt(std::string_view(text).substr(begin, end - begin)));
    begin = end + 1;
  }
  return cells;
}

}  // namespace

// --- Records ---

ValueTable ShootLevel::Values() const {
  ValueTable values;
  for (int per : {N2, N4, N8, N16, N32, N64, N128, N256, N512, N1024, N2048, N4096, N8192})
    values.push_back({2 << values.size(), per});
  return values;
}

std::map<int, std::vector<int>> ShootLevel::Columns() const {
  std::map<int, std::vector<int>> columns;
  int cell = 0;
  for (const std::optional<int>& value : Cells(Picture)) {
    std::vector<int>& column = columns[cell++ % kColumns];
    if (value) column.push_back(*value);
  }
  return columns;
}

std::vector<Goal> ShootLevel::Goals() const {
  const std::vector<std::optional<int>> cells = Cells(detail);
  std::vector<Goal> goals;
  if (type == Missiontype::Position) {
    std::map<int, std::vector<Cell>> marks;  // by value
    for (int i = 0; i < int(cells.size()); ++i) {
      if (const int value = cells[size_t(i)].value_or(0))
        marks[value].push_back({i % kColumns, i / kColumns});
    }
    for (const auto& [value, places] : marks) goals.push_back({type, value, int(places.size()), places});
  } else if (type == Missiontype::Mergenum || type == Missiontype::Existnum) {
    for (size_t i = 0; i + 1 < cells.size(); i += 2) {
      if (cells[i]) goals.push_back({type, *cells[i], cells[i + 1].value_or(0)});
    }
  }
  return goals;
}

int Goal::Done(const Round& round) const {
  const auto merges = round.merged.find(value);
  switch (type) {
    case Missiontype::Position:
      return int(std::count_if(marks.begin(), marks.end(),
                               [&](Cell mark) { return At(round.board, mark) == value; }));
    case Missiontype::Mergenum:
      return merges == round.merged.end() ? 0 : merges->second;
    case Missiontype::Existnum:
      return Count(round.board, value);
    default:
      return 0;
  }
}

// --- Small helpers ---

Color tool::HexcolorTofloat(const std::string& hexStr) {
  static const std::map<std::string, uint32_t> names{
      {"red", 0xFF0000},       {"cyan", 0x00FFFF},   {"blue", 0x0000FF},   {"darkblue", 0x0000A0},
      {"lightblue", 0xADD8E6}, {"purple", 0x800080}, {"yellow", 0xFFFF00}, {"lime", 0x00FF00},
      {"fuchsia", 0xFF00FF},   {"white", 0xFFFFFF},  {"silver", 0xC0C0C0}, {"grey", 0x808080},
      {"black", 0x000000},     {"orange", 0xFFA500}, {"brown", 0xA52A2A},  {"maroon", 0x800000},
      {"green", 0x008000},     {"olive", 0x808000},  {"navy", 0x000080},   {"teal", 0x008080},
      {"aqua", 0x00FFFF},      {"magenta", 0xFF00FF}};
  if (const auto name = names.find(hexStr); name != names.end()) return Color::Hex(name->second);
  const bool isShort = hexStr.size() == 4 || hexStr.size() == 5;  // "#F0A" is "#FF00AA"
  std::string full;
  for (char digit : hexStr) full += std::string(isShort && digit != '#' ? 2 : 1, digit);
  try {
    return Color::Parse(full);
  } catch (const std::invalid_argument&) {
    return kWhite;
  }
}

ShootLevel tool::getLevelFromJson(int level) {
  const std::optional<ShootLevelJson> file = ReadJson::GetT<ShootLevelJson>("Level");
  return file && level >= 0 && level < int(file->Data.size()) ? file->Data[size_t(level)] : ShootLevel();
}

void tool::SetLocalPositionX(const Ref<Object>& self, float x) {
  const Vec3 place = self->LocalPosition();
  self->SetLocalPosition({x, place.y, place.z});
}
void tool::SetLocalPositionY(const Ref<Object>& self, float y) {
  const Vec3 place = self->LocalPosition();
  self->SetLocalPosition({place.x, y, place.z});
}
void tool::SetLocalPositionZ(const Ref<Object>& self, float z) {
  const Vec3 place = self->LocalPosition();
  self->SetLocalPosition({place.x, place.y, z});
}

// --- The current level ---

const std::map<int, std::vector<int>> GameLevelManger::CourseNumData{
    {1, {4, 4, 8}}, {3, {16, 16, 32}}, {5, {32, 32, 64}}};

void GameLevelManger::Init() {
  LoadJsonData();
  Saved()->CheckLevels(LevelCount());
  if (Saved()->GameMode() == kLevelMode) RefreshLevelData(Saved()->GameLevel());
}

void GameLevelManger::LoadJsonData() {
  m_levelData.clear();
  const std::optional<ShootLevelJson> file = ReadJson::GetT<ShootLevelJson>("Level");
  if (!file) return;
  for (const ShootLevel& level : file->Data) m_levelData.emplace(level.Level, level);
}

void GameLevelManger::RefreshLevelData(int levelNum) {
  const auto found = m_levelData.find(levelNum);
  if (levelNum <= 0 || levelNum > LevelCount() || found == m_levelData.end()) return;
  const ShootLevel& level = found->second;
  m_CurLevel = levelNum;
  m_CurSpeedLevel = level.Speedlevel;
  m_CurValuePercent = level.Values();
  m_CurBricksDic = level.Columns();
  if (m_CurBricksDic.empty()) return;
  m_CurOverTime = level.Time;
  m_CurMission = level.type;
  if (level.detail.empty() && m_CurMission != Missiontype::None) return;
  m_Goals = level.Goals();
  m_CurReward = level.Reward;
  m_courseProcess = Saved()->LevelCourseStep();
}

bool GameLevelManger::CheckGameWin() const {
  if (Saved()->GameMode() != kLevelMode) return false;
  const Round& round = GamePlayManager::instance->GetRound();
  return std::all_of(m_Goals.begin(), m_Goals.end(), [&](const Goal& goal) { return goal.IsReached(round); });
}

int GameLevelManger::NextCourseNumber() {
  if (!Saved()->IsLevelCourse()) return -1;
  const auto script = CourseNumData.find(m_CurLevel);
  if (script == CourseNumData.end()) return -1;
  const size_t draw = size_t(m_courseProcess++);
  return draw < script->second.size() ? script->second[draw] : -1;
}

int GameLevelManger::CourseNumberIsOver() const {
  const int draws = m_courseProcess;
  switch (m_CurLevel) {
    case 1:
      return draws > 3 ? 1 : 0;
    case 3:
      return draws > 3 ? 3 : draws == 3 ? 2 : 0;
    case 5:
      return draws > 3 ? 5 : draws == 3 ? 4 : 0;
    default:
      return 0;
  }
}

REGISTER_ENUM(Missiontype, None, Position, Mergenum, Existnum);
REGISTER_RECORD(ShootLevel, Level, Speedlevel, N2, N4, N8, N16, N32, N64, N128, N256, N512, N1024, N2048,
                N4096, N8192, Picture, Time, type, detail, Reward);
REGISTER_RECORD(ShootLevelJson, Data);
REGISTER(GameLevelManger);

}  // namespace merge2048
