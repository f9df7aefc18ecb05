#include "games/number_merge/static_data.h"

#include "engine/scene/data.h"

namespace mergeblock {

REGISTER(ResourcesLoader);
REGISTER(TextUILocalizator, key, value);
REGISTER(ImageUILocalizator, key);
REGISTER(LanguageChangerDropdown);
REGISTER_RECORD(LevelData, ID, Index, Exp);
REGISTER_RECORD(AudioData, ID, Index, Name, Path, Resource);
REGISTER_RECORD(GameDailyReward, ID, Index, Name, Days, GetGoldCoins);

namespace {

// A text is a list of rows; a number may stand in quotes. Of two rows with one ID the first counts.
template <class Row>
Table<Row> ReadTable(const char* path) {
  Ref<TextAsset> asset = ResourcesLoader::instance->Load<TextAsset>(path);
  if (!asset) {
    LogError("expected a table \"", path, "\", found none");
    return std::nullopt;
  }
  Table<Row> table;
  Guarded(path, [&] {
    for (const Row& row : FromJson<std::vector<Row>>(asset->text)) {
      if (!table) table.emplace();
      table->try_emplace(row.ID, row);
    }
  });
  return table;
}

template <class Row>
std::optional<Row> FindRow(const Table<Row>& table, int Row::*field, int value) {
  if (!table) return std::nullopt;
  for (const auto& [id, row] : *table) {
    if (row.*field == value) return row;
  }
  return std::nullopt;
}

}  // namespace

void GameStaticDataManager::LoadData() {
  audioDataDic = ReadTable<AudioData>("Data/AudioData");
  levelDataDic = ReadTable<LevelData>("Data/LevelData");
}

void GameStaticDataManager::LoadDailyRewards() {
  dailyRewardDataDic = ReadTable<GameDailyReward>("Data/GameDailyReward");
}

std::optional<LevelData> GameStaticDataManager::GetLevelDataBaseIndex(int index) {
  return FindRow(*levelDataDic, &LevelData::Index, index);
}

std::optional<GameDailyReward> GameStaticDataManager::GetDailyRewardBaseDays(int days) {
  return FindRow(*dailyRewardDataDic, &GameDailyReward::Days, days);
}

}  // namespace mergeblock
