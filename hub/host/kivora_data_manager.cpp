#include "hub/host/kivora_data_manager.h"

namespace kivora {

using framework::DataManager;

namespace {
constexpr const char *kPlayedGames = "played_game_ids", *kOpenCounts = "games_open_count";
}

PlayedGameIds::PlayedGameIds() : ObservableList(DataManager::instance->LoadArray<std::string>(kPlayedGames)) {
  onListChanged.Add([this] {
    engine::Guarded("the hub's data", [this] { DataManager::instance->SaveArray(ToList(), kPlayedGames); });
  });
}

KivoraDataManager::Counts KivoraDataManager::gamesOpenCount() {
  return DataManager::instance->LoadDictionary<std::string, int>(kOpenCounts);
}
void KivoraDataManager::SetGamesOpenCount(const Counts& counts) {
  engine::Guarded("the hub's data", [&] { DataManager::instance->SaveDictionary(counts, kOpenCounts); });
}

}  // namespace kivora
