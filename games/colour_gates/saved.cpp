#include "games/colour_gates/saved.h"

#include <filesystem>

#include "engine/device/wall_clock.h"
#include "engine/store/files.h"
#include "framework/game_file.h"
#include "framework/time_span.h"
#include "games/colour_gates/characters.h"
#include "games/colour_gates/record_file.h"

namespace zorvane {

namespace {

constexpr const char* kName = "Zorvane";
constexpr double kDay = 24 * 3600;

const PerApp<std::optional<GameInfo>> savedGame;

// Where an id stands in a stored list; none, with a warning, when it does not.
std::optional<size_t> PlaceOf(const std::string& id, const std::string& key) {
  const std::vector<std::string> ids = PlayerPrefsManager::GetStringArray(key);
  const auto found = std::ranges::find(ids, id);
  if (found != ids.end()) return size_t(found - ids.begin());
  LogWarning("Character Unlock NOT SAVED, NOT FOUND ID");
  return {};
}

void SetStoredFlag(const std::string& key, size_t place, bool value) {
  std::vector<bool> flags = PlayerPrefsManager::GetBoolArray(key);
  if (place >= flags.size()) flags.resize(place + 1, !value);
  flags[place] = value;
  PlayerPrefsManager::SetBoolArray(key, flags);
}

template <class Item, class Read>
auto ListOf(const std::vector<Item>& items, Read read) {
  std::vector<std::decay_t<std::invoke_result_t<Read, const Item&>>> list;
  for (const Item& item : items) list.push_back(std::invoke(read, item));
  return list;
}

}  // namespace

double Now() { return App::Current().wallClock->LocalNow(); }

// --- The file ---

GameInfo& SaveLoad::SavedGame() {
  if (!*savedGame) LoadSavedGame();
  return **savedGame;
}

std::string SaveLoad::GetSavePath(const std::string& name) {
  return Join(App::Current().options.dataFolder, "/", name, ".sav");
}
bool SaveLoad::DoesSaveGameInfoExist(const std::string& name) {
  return framework::HasGameFile(GetSavePath(name));
}

bool SaveLoad::DeleteSaveGameInfo(const std::string& name) {
  std::error_code error;
  return std::filesystem::remove(GetSavePath(name), error);
}

std::optional<GameInfo> SaveLoad::LoadGameInfo(const std::string& name) {
  if (!DoesSaveGameInfoExist(name)) return {};
  try {
    return DeserializeObject<GameInfo>(framework::ReadGameFile(GetSavePath(name)));
  } catch (const std::exception& e) {
    LogWarning(GetSavePath(name), ": ", e.what());
    return {};
  }
}

bool SaveLoad::SaveGameInfo(const GameInfo& saveGame, const std::string& name) {
  return framework::WriteGameFile(GetSavePath(name), SerializeObject(saveGame));
}

bool SaveLoad::SaveGame() {
  SaveCoin();
  PlayerPrefsManager::Save();
  return SaveGameInfo(SavedGame(), kName);
}

void SaveLoad::LoadSavedGame(int normalLives, int levelLives) {
  savedGame = LoadGameInfo(kName);
  if (!*savedGame) {
    if (DoesSaveGameInfoExist(kName)) SetAside(GetSavePath(kName));
    savedGame = Rebuilt(normalLives, levelLives);
    WriteLists();
    SaveGameInfo(**savedGame, kName);
  }
  GameInfo& info = **savedGame;
  if (!PlayerPrefsManager::HasKey("CharacterID")) RestorePreferences(info);
  UpgradeVersion();
  info.coins = GetCoin();
  info.timesPlay = GetTimesPlay();
  info.highScore = GetHighcore();
  info.currentCharId = GetCurrentCharId();
  PlayerPrefsManager::SetBool("firstInitialize", true);
}

// They were lost, but the file knows nearly all of it.
void SaveLoad::RestorePreferences(const GameInfo& info) {
  WriteLists();
  PlayerPrefsManager::SetInt("Coin", info.coins);
  PlayerPrefsManager::SetInt("HighScore", info.highScore);
  PlayerPrefsManager::SetString("CurrentCharId", info.currentCharId.empty() ? "1" : info.currentCharId);
}

// A new record with everything that the lists in the preferences know to be open.
GameInfo SaveLoad::Rebuilt(int normalLives, int levelLives) {
  GameInfo info = GameInfo::New(normalLives, levelLives);
  const std::vector<bool> unlocked = PlayerPrefsManager::GetBoolArray("CharacterUnlocked");
  for (size_t i = 0; i < std::min(unlocked.size(), info.charInfos.size()); ++i)
    info.charInfos[i].isUnlocked |= unlocked[i];
  for (const LevelMode& mode : LevelMode::All()) {
    const std::vector<bool> locked = PlayerPrefsManager::GetBoolArray(Join(mode.word, "LevelLocked"));
    std::vector<LevelItem>& levels = info.*mode.levels;
    for (size_t i = 0; i < std::min(locked.size(), levels.size()); ++i) levels[i]._isLocked = locked[i];
  }
  return info;
}

void SaveLoad::WriteLists() {
  WriteCharacters();
  for (const LevelMode& mode : LevelMode::All()) WriteLevels(mode);
}

void SaveLoad::WriteCharacters() {
  const std::vector<CharacterInfo>& characters = SavedGame().charInfos;
  PlayerPrefsManager::SetStringArray("CharacterID", ListOf(characters, &CharacterInfo::id));
  PlayerPrefsManager::SetBoolArray("CharacterUnlocked", ListOf(characters, &CharacterInfo::isUnlocked));
}

void SaveLoad::WriteLevels(const LevelMode& mode) {
  const std::vector<LevelItem>& levels = SavedGame().*mode.levels;
  PlayerPrefsManager::SetStringArray(Join(mode.word, "LevelIDs"), ListOf(levels, &LevelItem::_id));
  PlayerPrefsManager::SetBoolArray(Join(mode.word, "LevelLocked"), ListOf(levels, &LevelItem::_isLocked));
  const auto highest = std::ranges::find(levels.rbegin(), levels.rend(), false, &LevelItem::_isLocked);
  SaveCurrentLevel(mode.word, int(levels.rend() - highest));
}

// Characters and modes that came with a later version.
void SaveLoad::UpgradeVersion() {
  constexpr const char* kVersion = "1.0.0";
  GameInfo& info = SavedGame();
  if (GetCurrentVersion() < kVersion) {
    // Not its `instance`: the record is loaded while the scene is still being created.
    const Ref<CharacterManager> faces = Find<CharacterManager>();
    const int known = int(info.charInfos.size()), painted = faces ? int(faces->characterSprites.size()) : 0,
              pictures = painted > 0 ? painted : int(NewCharacters().size());
    if (known < pictures) {
      IncreaseCharacters(info.charInfos, pictures - known);
      constexpr int kFirstPrice = 20, kMoreForEach = 5;
      for (int i = known; i < pictures; ++i) {
        const int price = kMoreForEach * i + pictures / 2 + kFirstPrice;
        info.charInfos[size_t(i)] = {.id = Join(i + 1), .price = price};
      }
      SaveGameInfo(info, kName);
      WriteCharacters();
    }
  }
  for (const LevelMode& mode : LevelMode::All()) {
    if (!(info.*mode.levels).empty()) continue;
    info.*mode.levels = NewLevels();
    WriteLevels(mode);
  }
  SaveCurrentVersion(kVersion);
}

void SaveLoad::IncreaseCharacters(std::vector<CharacterInfo>& values, int incrementLength) {
  values.resize(values.size() + size_t(incrementLength));
}

// --- Coins and scores ---

void SaveLoad::SaveCoin() { PlayerPrefsManager::SetInt("Coin", SavedGame().coins); }

void SaveLoad::Earn(int coins) {
  SavedGame().coins += coins;
  SaveCoin();
}

void SaveLoad::SaveScore(float score) {
  GameInfo& info = SavedGame();
  if (score <= float(info.highScore)) return;
  info.highScore = int(std::ceil(score));
  PlayerPrefsManager::SetInt("HighScore", info.highScore);
}

int SaveLoad::SaveIncrDieTimes() {
  SaveDieTimes(GetDieTimes() + 1);
  return GetDieTimes();
}

// --- Levels ---

void SaveLoad::SaveCurrentLevel(const std::string& gameModeName, int currentLevel) {
  PlayerPrefsManager::SetInt(gameModeName + "_CurrentLevel", currentLevel);
}
int SaveLoad::GetCurrentLevel(const std::string& gameModeName) {
  return PlayerPrefsManager::GetInt(gameModeName + "_CurrentLevel");
}

void SaveLoad::UnlockLevel(const std::string& gameModeName, int level) {
  const std::optional<size_t> place = PlaceOf(Join(level), gameModeName + "LevelIDs");
  if (!place) return;
  SetStoredFlag(gameModeName + "LevelLocked", *place, false);
  for (const LevelMode& mode : LevelMode::All()) {
    std::vector<LevelItem>& levels = SavedGame().*mode.levels;
    if (gameModeName == mode.word && *place < levels.size()) levels[*place]._isLocked = false;
  }
  SaveGameInfo(SavedGame(), kName);
}

// --- Characters ---

void SaveLoad::SaveCurrentCharId(const std::string& id) {
  PlayerPrefsManager::SetString("CurrentCharId", id);
  SavedGame().currentCharId = id;
}

Ref<Sprite> SaveLoad::GetCurrentCharSprite() {
  const std::vector<CharacterInfo>& characters = SavedGame().charInfos;
  const auto chosen = std::ranges::find(characters, GetCurrentCharId(), &CharacterInfo::id);
  Ref<Sprite> picture = CharacterManager::PictureOf(int(chosen - characters.begin()));
  return picture ? picture : CharacterManager::PictureOf(0);
}

CharacterInfo* SaveLoad::GetFirstLockCharacter() {
  std::vector<CharacterInfo>& characters = SavedGame().charInfos;
  const auto found = std::ranges::find(characters, false, &CharacterInfo::isUnlocked);
  return found == characters.end() ? nullptr : &*found;
}

void SaveLoad::UnlockCharacter(const std::string& id) {
  const std::optional<size_t> place = PlaceOf(id, "CharacterID");
  if (!place) return;
  SetStoredFlag("CharacterUnlocked", *place, true);
  std::vector<CharacterInfo>& characters = SavedGame().charInfos;
  if (*place < characters.size()) characters[*place].isUnlocked = true;
  SaveGameInfo(SavedGame(), kName);
}

bool SaveLoad::CheckIsCharacterUnlocked(const std::string& id) {
  const std::vector<std::string> ids = PlayerPrefsManager::GetStringArray("CharacterID");
  const std::vector<bool> unlocked = PlayerPrefsManager::GetBoolArray("CharacterUnlocked");
  const size_t place = size_t(std::ranges::find(ids, id) - ids.begin());
  return place < ids.size() && place < unlocked.size() && unlocked[place];
}

// --- Dates, as "07-03-2021 18:05" ---

void SaveLoad::SaveDate(std::string_view key, double date) {
  const Date at = Date::At(date);
  auto digits = [](int value, std::string_view pattern) { return FormatNumber(value, pattern); };
  PlayerPrefsManager::SetString(
      key, Join(digits(at.day, "00"), "-", digits(at.month, "00"), "-", digits(at.year, "0000"), " ",
                digits(at.hour, "00"), ":", digits(at.minute, "00")));
}

std::optional<double> SaveLoad::GetDate(std::string_view key) {
  const std::string text = PlayerPrefsManager::GetString(key);
  constexpr std::string_view kForm = "00-00-0000 00:00";
  const bool fits = std::ranges::equal(
      text, kForm, [](char c, char form) { return form == '0' ? c >= '0' && c <= '9' : c == form; });
  if (!fits) return {};
  auto number = [&](size_t from, size_t count) { return *ParseInt(text.substr(from, count)); };
  const Date date{number(6, 4), number(3, 2), number(0, 2), number(11, 2), number(14, 2)};
  return Date::At(date.Seconds()) == date ? std::optional(date.Seconds()) : std::nullopt;
}

double SaveLoad::SecondsUntilPrize() {
  constexpr double kPeriod = 6 * 3600;
  const std::optional<double> last = GetLastPrizeDate();
  return last ? framework::SecondsLeft(*last, kPeriod, Now(), &SaveLoad::SaveLastPrizeDate) : 0;
}

bool SaveLoad::IsLimitedLivesDate(int days) {
  std::optional<double> last = GetLastLimitedLivesDate();
  if (last > Now()) {  // the clock was wrong then
    last = Now();
    SaveLimitedLivesDate(*last);
  }
  return !last || std::floor(Now() / kDay) <= std::floor(*last / kDay) + days;
}

void StartManager::OnStart() {
  hasLivesEngine_ = isSetLivesEngine;
  if (!isSetLivesEngine || SaveLoad::IsLimitedLivesDate(daysInLives)) return;
  GameInfo& info = SaveLoad::SavedGame();
  info.normalLives = livesInNMode + info.bonusNormalLives;
  info.levelLives = livesInLMode + info.bonusLevelLives;
}

REGISTER(StartManager, livesInNMode, livesInLMode, daysInLives, isSetLivesEngine);

}  // namespace zorvane
