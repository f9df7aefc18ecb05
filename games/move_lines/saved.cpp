#include "games/move_lines/saved.h"

#include <optional>

#include "engine/scene/data.h"

namespace line {
namespace {

constexpr const char* kLevelMax[] = {"normalLevelMax", "copyLevelMax", "doubleLevelMax"};
const PerApp<std::optional<DataSaveModule>> dataSave;

}  // namespace

void DataSaveModule::Save() const {
  nlohmann::ordered_json record;
  for (size_t i = 0; i < levelMax.size(); ++i) record[kLevelMax[i]] = levelMax[i];
  record["hintCount"] = hintCount;
  record["coinCount"] = coinCount;
  record["language"] = 0;
  record["isSoundOn"] = isSoundOn;
  record["isMusicOn"] = isMusicOn;
  PlayerPrefsManager::SetString("Data", record.dump());
  PlayerPrefsManager::Save();
}

DataSaveModule DataSaveModule::Load() {
  DataSaveModule data;
  const auto record = nlohmann::json::parse(PlayerPrefsManager::GetString("Data"), nullptr, false);
  const auto read = [&](const char* key, auto& value) {
    if (!record.is_object() || !record.contains(key)) return;
    const auto& found = record[key];
    if constexpr (std::is_same_v<std::decay_t<decltype(value)>, bool>) {
      if (found.is_boolean()) value = found.template get<bool>();
    } else if (found.is_number_integer()) {
      value = std::max(value, found.template get<int>());
    }
  };
  for (size_t i = 0; i < data.levelMax.size(); ++i) read(kLevelMax[i], data.levelMax[i]);
  read("hintCount", data.hintCount);
  read("coinCount", data.coinCount);
  read("isSoundOn", data.isSoundOn);
  read("isMusicOn", data.isMusicOn);
  if (PlayerPrefsManager::GetInt("First") == 0) {
    data.isSoundOn = data.isMusicOn = true;
    data.hintCount = 3;
    data.Save();
    PlayerPrefsManager::SetInt("First", 1);
  }
  return data;
}

DataSaveModule& DataSave() {
  if (!*dataSave) dataSave = DataSaveModule::Load();
  return **dataSave;
}

}  // namespace line
