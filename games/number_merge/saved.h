// What the game remembers between two starts: one document of named values, written as a whole.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "games/number_merge/rules.h"

namespace mergeblock {

// The player's record in memory. A move that is still going on is in it already, and is taken back by reading
// it anew.
struct GameData {
  int Level = 1, Exp = 0;  // inside the level
  int MaxGameScore = 0, MaxNumber = 0;
  int GameToken = 0;
};
inline const PerApp<GameData> player;

class GamePlayerPrefsManager : public Singleton<GamePlayerPrefsManager> {
  const std::shared_ptr<Data> document_;  // a pointer, so that not every source needs the JSON library

 public:
  Data& jsonData = *document_;  // members keep their order

  GamePlayerPrefsManager();
  void Init();   // the defaults, with what is stored over them
  void Close();  // nothing is written from now on, until the next Init

  // Each call writes the whole document; calls made together write it once.
  void SaveData(const std::string& key, int value);
  void SaveData(const std::string& key, const std::string& value);
  void DelectData(const std::string& key);
  void Together(const std::function<void()>& calls);

  bool Detection(const std::string& key) const;
  int GetIntData(const std::string& key) const;             // 0 when it is missing or no number
  std::string GetStringData(const std::string& key) const;  // empty when it is missing

  // --- The board, the tray and the diamond; an empty list takes the member away ---
  void SaveMergeNumberInfo(const std::vector<std::vector<int>>& columns);
  std::vector<std::vector<int>> GetMergeNumberInfo() const;
  void SaveCardNumberInfo(const std::vector<int>& cards);
  std::vector<int> GetCardNumberInfo() const;
  void SaveDiamondInfo(const std::vector<Cell>& diamonds);
  std::vector<Cell> GetDiamondMergeData() const;

  // --- For a shop, a calendar and roles to come ---
  // Of each kind of goods in "ShopData", of each day in "SingleSignInCount".
  void SaveCount(const std::string& key, int id, int count);
  int GetCount(const std::string& key, int id) const;
  void SavePlayerSkins(const std::vector<int>& skins);  // that the player owns
  std::vector<int> GetPlayerSkins() const;

  // --- A round and the player's record ---
  void SaveRound(const Round& round);
  // None when there is none, or when it can't be played on.
  std::optional<Round> GetRound() const;
  void SavePlayer();
  void LoadPlayer() const;

  // --- Daily rewards ---
  struct SignIn {
    std::string SignInTime;  // local date and time
    int SignInCount = 0;     // the day that was reached
  };
  void SaveSignInData(const SignIn& signIn);
  SignIn GetSignInData() const;

 private:
  void GetJsonData();
  void SaveData();
  void SaveList(const std::string& key, const Data& list);
  bool isClosed_ = false, isTogether_ = false;
};

inline GamePlayerPrefsManager& Saved() { return *GamePlayerPrefsManager::Instance(); }

}  // namespace mergeblock
