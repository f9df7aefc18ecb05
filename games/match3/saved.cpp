#include "games/match3/saved.h"

#include <filesystem>

#include "engine/scene/data.h"
#include "engine/store/files.h"
#include "framework/game_file.h"
#include "games/match3/configure.h"

namespace duvovorarevuvuvi {

namespace {

struct Entry {
  const char* key;
  int GameData::*value;
};
constexpr Entry kEntries[] = {
    {"player_coin", &GameData::playerCoin},       {"opened_level", &GameData::openedLevel},
    {"single_breaker", &GameData::singleBreaker}, {"row_breaker", &GameData::rowBreaker},
    {"column_breaker", &GameData::columnBreaker}, {"rainbow_breaker", &GameData::rainbowBreaker},
    {"oven_breaker", &GameData::ovenBreaker},     {"begin_five_moves", &GameData::beginFiveMoves},
    {"begin_rainbow", &GameData::beginRainbow},   {"begin_bomb_breaker", &GameData::beginBombBreaker},
};
constexpr const char* kStatistics = "level_statistics";

std::string PathOfFile() { return App::Current().options.dataFolder + "/cookie.dat"; }

// The file holds one text in a binary wrapping: a header, the text's own record with its length, and an end
// mark.
constexpr std::string_view kBegin("\0\1\0\0\0\xFF\xFF\xFF\xFF\1\0\0\0\0\0\0\0\6\1\0\0\0", 22);
constexpr char kEnd = 0x0B;

std::string Wrapped(std::string_view text) {
  std::string bytes(kBegin);
  size_t length = text.size();
  for (; length >= 0x80; length >>= 7) bytes += char(0x80 | (length & 0x7F));
  bytes += char(length);
  return bytes.append(text) + kEnd;
}

std::string Unwrapped(std::string_view bytes) {
  if (!bytes.starts_with(kBegin)) throw DataError("expected a wrapped text, found another beginning");
  size_t at = kBegin.size(), length = 0;
  for (int shift = 0; shift < 35 && at < bytes.size(); shift += 7) {
    const auto part = uint8_t(bytes[at++]);
    length |= size_t(part & 0x7F) << shift;
    if (part < 0x80) break;
  }
  if (bytes.size() != at + length + 1 || bytes.back() != kEnd)
    throw DataError(
        Join("expected ", length, " bytes of text and an end mark, found ", bytes.size() - at, " bytes"));
  return std::string(bytes.substr(at, length));
}

// Numbers may also stand there as texts.
int Number(const Data& record, const char* key) {
  const Data& value = record.at(key);
  const std::optional<int> number = ParseInt(value.is_string() ? value.get<std::string>() : JsonText(value));
  if (!number) throw DataError(Join("expected a whole number as \"", key, "\", found ", JsonText(value)));
  return std::max(0, *number);
}

}  // namespace

// --- The file ---

void GameData::OnFirst() {
  if (!LoadGameData()) SaveGameData(PrepareGameData());
  TellHub();
}

void GameData::TellHub() const { PlayerPrefsManager::SetInt("opened_level", openedLevel); }

std::string GameData::PrepareGameData() {
  openedLevel = std::max(1, openedLevel);
  Data record = Data::object();
  for (const Entry& entry : kEntries) record[entry.key] = this->*entry.value;
  record[kStatistics] = ToData(levelStatistics);
  return JsonText(record);
}

void GameData::SaveGameData(const std::string& jsonString) {
  framework::WriteGameFile(PathOfFile(), Wrapped(jsonString));
}

std::optional<std::string> GameData::LoadGameData() {
  const std::string path = PathOfFile();
  if (!framework::HasGameFile(path)) return std::nullopt;
  try {
    const std::string text = Unwrapped(framework::ReadGameFile(path));
    const Data record = ParseData(text);
    std::vector<int> numbers;
    for (const Entry& entry : kEntries) numbers.push_back(Number(record, entry.key));
    std::vector<LevelStatistics> levels;
    for (const Data& level : record.at(kStatistics)) {
      levels.push_back(
          {Number(level, "level_number"), Number(level, "level_score"), Number(level, "level_star")});
    }
    for (size_t i = 0; i < numbers.size(); ++i) this->*kEntries[i].value = numbers[i];
    openedLevel = std::clamp(openedLevel, 1, Configure::instance->maxLevel);
    levelStatistics = std::move(levels);
    return text;
  } catch (const std::exception& e) {
    SetAside(path);
    LogError(path, " can't be read and begins anew: ", e.what());
    return std::nullopt;
  }
}

void GameData::Save(int GameData::*what, int number) {
  this->*what = number;
  SaveGameData(PrepareGameData());
  onChanged();
}

// --- Levels ---

const GameData::LevelStatistics* GameData::Find(int level) const {
  const auto found = std::find_if(levelStatistics.begin(), levelStatistics.end(),
                                  [&](const LevelStatistics& one) { return one.level_number == level; });
  return found == levelStatistics.end() ? nullptr : &*found;
}
int GameData::GetLevelScore(int level) const {
  const LevelStatistics* found = Find(level);
  return found ? found->level_score : 0;
}
int GameData::GetLevelStar(int level) const {
  const LevelStatistics* found = Find(level);
  return found ? found->level_star : 0;
}

void GameData::SaveLevelStatistics(int level, int score, int star) {
  LevelStatistics* found = const_cast<LevelStatistics*>(Find(level));
  if (!found) found = &levelStatistics.emplace_back(LevelStatistics{level, 0, 0});
  found->level_score = std::max(found->level_score, score);
  found->level_star = std::max(found->level_star, star);
  SaveGameData(PrepareGameData());
}

REGISTER_RECORD(GameData::LevelStatistics, level_number, level_score, level_star);
REGISTER(GameData, playerCoin, openedLevel, singleBreaker, rowBreaker, columnBreaker, rainbowBreaker,
         ovenBreaker, beginFiveMoves, beginRainbow, beginBombBreaker, onChanged);

}  // namespace duvovorarevuvuvi
