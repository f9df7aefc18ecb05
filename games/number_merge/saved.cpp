#include "games/number_merge/saved.h"

#include <algorithm>

#include "engine/scene/data.h"

namespace mergeblock {

using SignIn = GamePlayerPrefsManager::SignIn;
REGISTER_RECORD(SignIn, SignInTime, SignInCount);

namespace {

constexpr std::string_view kDocument = "SaveData";
constexpr std::string_view kUnreadable = "SaveData_unreadable";
constexpr int kHighestPicture = 60;

// As it is stored: a list, a text or a number that something else has written reads as the fallback.
template <class T>
T Read(const Data& document, const std::string& key, T fallback = {}) {
  if (!document.contains(key)) return fallback;
  Guarded(key, [&] {
    T value{};
    ReadValue(value, document[key]);
    fallback = std::move(value);
  });
  return fallback;
}

bool IsWholeBoard(const std::vector<std::vector<int>>& columns) {
  auto isNumber = [](int number) { return number >= 1 && number <= kHighestPicture; };
  auto isColumn = [&](const std::vector<int>& column) {
    return column.size() == GameStaticData::MergeLine && std::all_of(column.begin(), column.end(), isNumber);
  };
  return columns.size() == GameStaticData::MergeColumn &&
         std::all_of(columns.begin(), columns.end(), isColumn);
}

bool IsTray(const std::vector<int>& cards) {
  return cards.size() <= GameStaticData::CardCount &&
         std::all_of(cards.begin(), cards.end(), [](int card) { return card != 0 && std::abs(card) <= 2; });
}

}  // namespace

// --- The document ---

GamePlayerPrefsManager::GamePlayerPrefsManager() : document_(std::make_shared<Data>()) {}

void GamePlayerPrefsManager::Init() {
  isClosed_ = false;
  jsonData = {{"FirstLogin", 1}, {"PlayerCode", ""}, {"SoundOpen", 1},
              {"MusicOpen", 1},  {"ShockOpen", 1},   {"PlayerSkin", 1}};
  GetJsonData();
}

void GamePlayerPrefsManager::GetJsonData() {
  const std::string text = PlayerPrefsManager::GetString(kDocument);
  const Data stored = ParseObject(text);
  for (const auto& [key, value] : stored.items()) jsonData[key] = value;
  if (stored.is_null() && !text.empty()) {
    LogError("expected what was saved of the game, found \"", text.substr(0, 40), "\": it is kept as ",
             kUnreadable, ", and the game begins anew");
    PlayerPrefsManager::SetString(kUnreadable, text);
  }
  SaveData();
}

void GamePlayerPrefsManager::SaveData() {
  if (!isClosed_ && !isTogether_) PlayerPrefsManager::SetString(kDocument, JsonText(jsonData));
}

void GamePlayerPrefsManager::Close() { isClosed_ = true; }

void GamePlayerPrefsManager::Together(const std::function<void()>& calls) {
  const bool isPart = std::exchange(isTogether_, true);
  Guarded("saving", calls);
  isTogether_ = isPart;
  SaveData();
}

void GamePlayerPrefsManager::SaveData(const std::string& key, int value) {
  jsonData[key] = value;
  SaveData();
}
void GamePlayerPrefsManager::SaveData(const std::string& key, const std::string& value) {
  jsonData[key] = value;
  SaveData();
}
void GamePlayerPrefsManager::DelectData(const std::string& key) {
  if (jsonData.erase(key) > 0) SaveData();
}
void GamePlayerPrefsManager::SaveList(const std::string& key, const Data& list) {
  if (list.empty()) return DelectData(key);
  jsonData[key] = list;
  SaveData();
}

bool GamePlayerPrefsManager::Detection(const std::string& key) const { return jsonData.contains(key); }
int GamePlayerPrefsManager::GetIntData(const std::string& key) const { return Read<int>(jsonData, key); }
std::string GamePlayerPrefsManager::GetStringData(const std::string& key) const {
  return Read<std::string>(jsonData, key);
}

// --- Board, tray, diamond ---

void GamePlayerPrefsManager::SaveMergeNumberInfo(const std::vector<std::vector<int>>& columns) {
  SaveList("MergeNumberList", ToData(columns));
}
std::vector<std::vector<int>> GamePlayerPrefsManager::GetMergeNumberInfo() const {
  return Read<std::vector<std::vector<int>>>(jsonData, "MergeNumberList");
}

void GamePlayerPrefsManager::SaveCardNumberInfo(const std::vector<int>& cards) {
  SaveList("CardNumberList", ToData(cards));
}
std::vector<int> GamePlayerPrefsManager::GetCardNumberInfo() const {
  return Read<std::vector<int>>(jsonData, "CardNumberList");
}

void GamePlayerPrefsManager::SaveDiamondInfo(const std::vector<Cell>& diamonds) {
  Data list = Data::array();
  for (Cell cell : diamonds) {
    list.push_back({{"DiamondColumnIndex", cell.column}, {"DiamondLineIndex", cell.line}});
  }
  SaveList("DiamondList", list);
}
std::vector<Cell> GamePlayerPrefsManager::GetDiamondMergeData() const {
  std::vector<Cell> diamonds;
  for (const Data& entry : Read<std::vector<Data>>(jsonData, "DiamondList")) {
    diamonds.push_back(
        {Read<int>(entry, "DiamondColumnIndex", -1), Read<int>(entry, "DiamondLineIndex", -1)});
  }
  return diamonds;
}

// --- Shop, calendar, roles ---

void GamePlayerPrefsManager::SaveCount(const std::string& key, int id, int count) {
  auto counts = Read<std::map<std::string, int>>(jsonData, key);
  counts[std::to_string(id)] = count;
  SaveList(key, ToData(counts));
}
int GamePlayerPrefsManager::GetCount(const std::string& key, int id) const {
  return Read<std::map<std::string, int>>(jsonData, key)[std::to_string(id)];
}

void GamePlayerPrefsManager::SavePlayerSkins(const std::vector<int>& skins) {
  SaveList("PlayerSkins", ToData(skins));
}
std::vector<int> GamePlayerPrefsManager::GetPlayerSkins() const {
  return Read<std::vector<int>>(jsonData, "PlayerSkins");
}

// --- The round ---

void GamePlayerPrefsManager::SaveRound(const Round& round) {
  Together([&] {
    SaveData("HaveGame", 1);
    SaveData("GameScore", round.curScore);
    SaveData("GameMaxNumber", round.curMaxNumber);
    SaveData("RewardDiamond", round.rewardDiamond);
    SaveData("PlayerRevive", round.ReviveCount);
    SaveData("PlayerFill", round.FillCount);
    std::vector<std::vector<int>> numbers;
    for (const std::vector<Block>& column : round.columns) {
      numbers.emplace_back();
      for (const Block& block : column) numbers.back().push_back(block.number);
    }
    SaveMergeNumberInfo(numbers);
    SaveCardNumberInfo(round.cards);
    const std::optional<Cell> diamond = round.Diamond();
    SaveDiamondInfo(diamond ? std::vector{*diamond} : std::vector<Cell>());
  });
}

std::optional<Round> GamePlayerPrefsManager::GetRound() const {
  if (GetIntData("HaveGame") == 0) return std::nullopt;
  const std::vector<std::vector<int>> numbers = GetMergeNumberInfo();
  Round round;
  round.cards = GetCardNumberInfo();
  if (!IsWholeBoard(numbers) || !IsTray(round.cards)) {
    LogWarning("the saved round can't be played on: a new one begins");
    return std::nullopt;
  }
  for (const std::vector<int>& column : numbers) {
    round.columns.emplace_back();
    for (int number : column) round.columns.back().push_back({number});
  }
  for (Cell cell : GetDiamondMergeData()) {
    const bool isInside = cell.column >= 0 && cell.column < GameStaticData::MergeColumn && cell.line >= 0 &&
                          cell.line < GameStaticData::MergeLine;
    if (isInside && !round.Diamond()) round.columns[size_t(cell.column)][size_t(cell.line)].isDiamond = true;
  }
  round.curScore = std::max(0, GetIntData("GameScore"));
  round.curMaxNumber =
      std::clamp(GetIntData("GameMaxNumber"), GameStaticData::InitNumberMax, kHighestPicture);
  round.rewardDiamond = std::max(0, GetIntData("RewardDiamond"));
  round.ReviveCount = std::clamp(GetIntData("PlayerRevive"), 0, GameStaticData::ReviveCount);
  round.FillCount = std::clamp(GetIntData("PlayerFill"), -1, GameStaticData::FillCount);
  return round;
}

// --- The player ---

void GamePlayerPrefsManager::SavePlayer() {
  Together([&] {
    SaveData("PlayerToken", player->GameToken);
    SaveData("PlayerLevel", player->Level);
    SaveData("PlayerExp", player->Exp);
  });
}

void GamePlayerPrefsManager::LoadPlayer() const {
  player->Level = std::max(1, GetIntData("PlayerLevel"));
  player->Exp = std::max(0, GetIntData("PlayerExp"));
  player->MaxGameScore = std::max(0, GetIntData("PlayerScore"));
  player->GameToken = std::max(0, GetIntData("PlayerToken"));
  player->MaxNumber =
      std::clamp(GetIntData("PlayerMaxNumber"), GameStaticData::InitNumberMax, kHighestPicture);
}

void GamePlayerPrefsManager::SaveSignInData(const SignIn& signIn) {
  jsonData["SignInData"] = ToData(signIn);
  SaveData();
}
SignIn GamePlayerPrefsManager::GetSignInData() const { return Read<SignIn>(jsonData, "SignInData"); }

}  // namespace mergeblock
