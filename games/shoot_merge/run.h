// Leads a game from its first shot to its end: the board, the player's hand, and what happens when.
#pragma once

#include "games/shoot_merge/aim.h"
#include "games/shoot_merge/brick.h"
#include "games/shoot_merge/effects.h"
#include "games/shoot_merge/level.h"
#include "games/shoot_merge/mission.h"

namespace merge2048 {

enum class GameState {
  None,          // no game: the menus
  CourseHandle,  // the first shot of all is taught
  StartWait,     // waits for the first shot; nothing sinks
  Handle,        // the player aims
  Check,         // looks for what merges
  Tween,         // bricks move
  Pause,
  ContinueWait,  // lost, with an offer to go on
  GameOver,
  LevelCourse,  // a level teaches its next shot
  LevelAnim,    // the mission is introduced
  UseItem,
};

inline constexpr int kMostContinues = 2;

// Everything here counts in frames, 30 a second. A shot, and each merge after it, is followed by the states
// Tween and Check until the board is still.
class GamePlayManager : public SingletonMono<GamePlayManager> {
 public:
  static constexpr int GiveMoneyForCombineTimes = 15, AddgameTime = 60, MaxValueScore = 20000;

  // --- Set in the scene ---
  Ref<Group> m_Content;       // all that is seen of a game
  Ref<Object> m_ContentRoot;  // the board, which sinks
  Ref<Text> m_ScoreText, m_MaxScoreText;
  Ref<Next> m_Next;
  Ref<Aim> m_Aim;
  Ref<TextTweener> m_TextTweener;  // the hint to shoot
  Ref<TextTweener> m_LevelUpTweenr;
  Ref<Text> m_LevelUpText;
  Ref<Group> m_levelBg;
  Ref<Object> m_newBest, m_ClassicUI, m_LevelUI;
  Ref<MissionPanel> mission;

  // --- Games begin and end ---
  void Initialize();
  void Show();
  void Hide();
  void RefreshInitInfo();  // a fresh board, or the one that was stored
  void GameStartForWait();
  void GamePlay();  // after a pause
  void ContinueGame();
  void AddGameTime() { AddGameTime(AddgameTime); }
  void AddGameTime(int seconds) { m_gameTime += float(seconds); }

  void ChangeState(GameState state);
  void GamePause() { ChangeState(GameState::Pause); }
  void GameHome() { ChangeState(GameState::None); }
  void WaitGameContinue() { ChangeState(GameState::ContinueWait); }
  void StateToGameOver() { ChangeState(GameState::GameOver); }
  void GameStateToHandle() { ChangeState(GameState::Handle); }
  void GameStateToLevelAnim() { ChangeState(GameState::LevelAnim); }
  void GameStateToLevelCourse() { ChangeState(GameState::LevelCourse); }
  GameState State() const { return m_State; }
  bool IsPlaying() const;  // it could be paused now

  // --- What others ask and tell ---
  static Vec3 GetBrickMapPos(int column, int row);
  Board Values() const;
  float RoomBelow() const;  // between the lowest brick and the line
  void HideHitTextTweener() { m_TextTweener->Hide(); }
  void SetLevelUpContent(bool skipsStep);  // the board sinks faster from now on
  void RefreshMap();                       // in the look that is used now
  void AddBrickNumDic(int value);
  int GetMapNumCount(int value) const;
  int Score() const { return m_Score; }
  int MaxSocre() const { return m_MaxScore; }
  bool IsNewBest() const { return playLiHua; }
  float DownValue() const { return m_DownValue; }
  float GameTime() const { return m_gameTime; }
  bool IsTimeUp() const { return m_gameTime < 0; }  // of a level
  int ContinueGameTime() const { return m_ContinueGame; }
  const std::map<int, int>& BrickNumDic() const { return m_BrickNumDic; }
  int GetMoney = 0;      // coins won in this game
  bool GameWin = false;  // of a level

  void OnFrame() override;

 private:
  using Column = std::vector<Ref<Brick>>;

  void ClearData();
  void LoadData();
  void ShowPanels();
  int NextValue();
  void WaitForShot();  // as soon as the board is still
  void Wait();
  bool IsStill() const;

  // The player's hand
  void Handle(bool mayShoot);
  void Shoot(int column);
  void TeachShot(int column);
  int TaughtColumn() const;
  void Selected(int column, int value);

  // What the board does
  void Tween();
  void Movement();
  void Check();
  void SettleShot();
  bool SettleMerges();
  bool SettleColumn(int number);
  void Reward(Brick& grown);
  void Rearrange(int number);
  bool TakeOverTheTop();
  void Merge(const Fates& fates);
  void BrickCombine(const Ref<Brick>& brick);
  bool Teach();
  void ToBouns();
  void GiveMoney();

  // How it ends
  bool CheckGameOver();
  void Lose();
  void ShowCulprit();
  bool checkGameWin();
  void Celebrate();
  void openAchievement(int max);

  void LevelUpTween();
  void RefreshScore();
  void ShowScoreTweener(int score, Vec3 position);
  void gaProcessBigNumCount(int value);
  void Report();
  int HighestValue() const;

  GameState m_State = GameState::None;
  std::array<Column, kColumns> m_BricksDic;  // from the top
  std::map<int, int> m_BrickNumDic;          // how often each value was made
  int m_Score = 0, m_MaxScore = 0;
  float m_DownValue = 0;  // how far the board has sunk
  float m_HitValue = 0, m_CombineValue = 0, m_gameTime = 0;
  bool m_Hit = false;         // a shot has not been settled yet
  int m_CombineTimes = 0;     // merges since the last coin
  int m_CombineOneTimes = 0;  // and since the last shot
  int m_LasetSelect = -1;     // column of the last shot
  int m_ContinueGame = 0;     // second chances used
  int _mergeCounter = 0;
  bool playLiHua = false;  // the new best score has been celebrated
  bool m_isOpenLevelUpTip = false;
  bool isIntroduced_ = false;   // the hard mode, in this game
  bool startsWaiting_ = false;  // the next time the board is still, it waits for a shot
};

}  // namespace merge2048
