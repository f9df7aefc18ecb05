// What outlives a restart: coins, best score, levels, looks, settings, and the game that was left.
#pragma once

#include "games/shoot_merge/level.h"

namespace merge2048 {

// All values are read at once and kept in memory. The game is written whenever the board has come to rest,
// what the player owns as soon as it was paid for. What is damaged is left out: the player then begins anew
// with that part.
class GameDataManager : public SingletonMono<GameDataManager> {
 public:
  static constexpr int LevelModeUnlockMoney = 1200;

  void Init();
  void Load();

  // --- The game that was left ---
  // State 0 keeps the running game, to be resumed; any other closes it.
  void SaveDataForGameOver(int score, int state);
  void SaveDataForAppPause(int score) { SaveDataForGameOver(score, 0); }
  void SaveWithoutGame();  // it won't be resumed if the program ends now, and is not touched if it goes on
  void SaveBelongings();   // all but the game itself
  int Score() const { return running_.m_Score; }
  int BrickCount() const { return running_.m_BrickCount; }
  const std::map<int, std::vector<int>>& BricksInfo() const { return running_.m_BricksInfo; }
  const std::map<int, int>& BrickNumDic() const { return running_.m_BrickNumDic; }
  float GamingTime() const { return running_.m_GamingTime; }
  float DownValue() const { return running_.m_DownValue; }
  int ContiueGameTime() const { return running_.m_ContineGame; }
  int GetMoney() const { return running_.m_getMoney; }
  int LevelCourseStep() const { return running_.m_LevelCourseStep; }
  int IsOpenAchieve() const { return running_.m_isOpenAchieve; }
  void SetIsOpenAchieve(int stage) { running_.m_isOpenAchieve = stage; }

  // --- Modes and levels ---
  int GameMode() const { return m_GameMode; }
  void GameModeInit(int mode);
  ValueTable ValueList() const;  // that the next brick is drawn from
  int GameLevel() const { return m_GameLevel; }
  int LevelUnlock() const { return m_LevelUnlock; }  // 0: the level mode itself is locked
  void SelectLevel(int num);
  void ComingNextLevel();
  void UnlockNextLevel();
  void CheckLevels(int count);  // those that were stored, once it is known how many there are
  void InitCurLevelData();      // the running game becomes the start of the current level
  bool Course() const { return m_Course; }
  void CompleteCourse();
  int LevelCourse() const { return m_LevelCourse; }
  void SetLevelCourse();
  bool IsLevelCourse() const;  // the current level still has to teach

  // --- How the board moves ---
  float DownSpeed() const { return running_.m_DownSpeed; }
  void SetDownSpeed(int speedLevel);  // 1 to 4; it only rises
  void SetDownSpeedZero();            // for thirty seconds of play
  void StartItemTimer();              // once in each frame of play
  bool IsStopped() const { return running_.m_DownSpeed == 0; }
  float ItemTimer() const { return running_.m_ItemTimer; }  // seconds that it has stood

  // --- Coins and looks ---
  int Money() const { return m_Money; }
  void AddMoney(int value) { m_Money = int(std::clamp<int64_t>(int64_t(m_Money) + value, 0, kMostMoney)); }
  void CollectMoney(int getNum);
  void DoubleMoney();                                   // pays what the last game earned once more
  int CoinTime() const { return running_.m_CoinTime; }  // second chances that this game has paid for
  void BuyContinue(int price);
  int WatchCoinVideoTimes();  // today
  SkinType UseSkinType() const { return m_UseSkinType; }
  bool UnlockSkin(SkinType type, int price);
  bool UseSkin(SkinType type);
  bool SkinState(SkinType type) const;  // whether it is owned
  bool MeetBuyCondition() const;        // whether some look could be bought now
  bool SkinMeetBuyCondition(SkinType type) const;

  // --- Settings and milestones ---
  int MaxScore() const { return m_MaxScore; }
  bool Audio() const { return m_Audio; }
  bool PhoneShake() const { return m_PhoneShake; }
  void AudioState(bool state);
  void PhoneShakeState(bool state);
  void SetNewGamer(bool isNew);
  void GAOpen() { Note("PROCESSOPEN", m_ProcessOpen); }
  void GAFirstShoot() { Note("C_PROCESSFIRSTSHOOT", m_ProcessFirstShoot); }
  void GAFirstTouch() { Note("FIRSTTOUCH", m_isFirstTouch); }

  int m_Money = 0, m_MaxScore = 0, m_WatchCoinVideoTimes = 0;
  int m_ProcessOpen = 0, m_ProcessFirstShoot = 0, m_isFirstTouch = 0, m_GradeTimer = 0;
  int m_process2048 = 0, m_process4096 = 0, m_process8192 = 0;  // made today
  bool m_Grade = false, m_Audio = true, m_PhoneShake = true, m_process_cover = false, m_NewGamer = false;
  SkinType m_UseSkinType = GameConstant::DefType;

 private:
  struct Stored;
  static const std::vector<Stored> kStored;
  static constexpr int kMostMoney = 999'999'999;

  struct RunningGame {
    int m_Score = 0, m_BrickCount = 0, m_ContineGame = 0, m_CoinTime = 0, m_getMoney = 0;
    int m_LevelCourseStep = 0, m_isOpenAchieve = 0;
    float m_GamingTime = 0, m_DownValue = 0, m_DownSpeed = kDownSpeed;
    float m_ItemOldSpeed = 0, m_ItemTimer = 0;  // of the board while it is stopped
    std::map<int, std::vector<int>> m_BricksInfo;
    std::map<int, int> m_BrickNumDic;
  };
  void ReadRunningGame();
  void KeepRunningGame(int score);
  void CloseRunningGame();
  static void Store(const RunningGame& game);
  void ReadSkins();
  void refreshDataEveryday();
  void Note(const char* key, int& milestone);

  RunningGame running_;
  int m_GameMode = kClassicMode, m_GameLevel = 1, m_LevelUnlock = 0, m_LevelCourse = 0;
  bool m_Course = false;
  std::vector<std::pair<SkinType, bool>> m_SkinListState;  // in the order of the store

  // Counted by day.
  int m_Day = 0, m_GameDay = 0, m_NewestVersionGameDay = 0, m_GALoginState = 0;
  int m_NormalMaxGameTimes = 0, m_HardMaxGameTimes = 0, m_HardStartTimes = 0, m_VideoTime = 0;
  int m_ContinueVideo = 0, m_BigEndVideo = 0, m_ResumVideo = 0, m_PauseVideo = 0, m_OpenVideo = 0;
};

inline Ref<GameDataManager> Saved() { return GameDataManager::instance; }

}  // namespace merge2048
