// Leads a game from its first shot to its end: the player's hand, and how the bricks follow the rules.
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

// Everything here counts in frames, 30 a second. A shot, and all that follows from it, leads through the
// states Tween and Check until the board is still. Windows, lessons and ads are GameManager's: it hears what
// happens.
class GamePlayManager : public SingletonMono<GamePlayManager> {
 public:
  static constexpr int GiveMoneyForCombineTimes = 15, AddgameTime = 60;

  // --- Set in the scene ---
  Ref<Group> m_Content;       // all that is seen of a game
  Ref<Object> m_ContentRoot;  // the board, which sinks
  Ref<Text> m_ScoreText, m_MaxScoreText;
  Ref<Next> m_Next;
  Ref<Aim> m_Aim;
  Ref<Button> pauseKey;
  Ref<TextTweener> m_TextTweener;  // the hint to shoot
  Ref<TextTweener> m_LevelUpTweenr;
  Ref<Text> m_LevelUpText;
  Ref<Group> m_levelBg;
  Ref<Object> m_newBest, m_ClassicUI, m_LevelUI;
  Ref<MissionPanel> mission;

  // --- What happens ---
  Event<> onTouch;         // of the board, while it waits for the first shot or teaches one
  Event<> onIntroduction;  // the mission of this game is to be shown; Introduced() follows
  Event<> onTeaching;      // in each frame: a finger is to show where to shoot ...
  Event<> onTaughtAim;     // ... until the player aims there
  Event<> onFirstShot;     // of all
  Event<int> onLesson;     // the board is still, and this lesson comes now
  Event<> onRest;          // the board is still, and the game goes on
  Event<> onWon, onLost;

  // --- Games begin and end ---
  void Initialize();
  void Show();
  void Hide();
  void RefreshInitInfo();  // a fresh board, or the one that was stored
  void GameStartForWait();
  void Introduced();
  void GamePlay();  // after a pause
  void ContinueGame();
  void AddGameTime() { AddGameTime(AddgameTime); }
  void AddGameTime(int seconds) { round_.time += float(seconds); }

  void ChangeState(GameState state);
  void GamePause() { ChangeState(GameState::Pause); }
  void GameHome() { ChangeState(GameState::None); }
  void WaitGameContinue() { ChangeState(GameState::ContinueWait); }
  void StateToGameOver() { ChangeState(GameState::GameOver); }
  void GameStateToHandle();  // after what still moves or merges
  void GameStateToLevelAnim() { ChangeState(GameState::LevelAnim); }
  void GameStateToLevelCourse() { ChangeState(GameState::LevelCourse); }
  GameState State() const { return m_State; }
  bool IsPlaying() const;  // it could be paused now

  // --- What others ask and tell ---
  static Vec3 GetBrickMapPos(int column, int row);
  const Round& GetRound() const { return round_; }
  const Board& Values() const { return round_.board; }
  void HideHitTextTweener() { m_TextTweener->Hide(); }
  void SetLevelUpContent(bool skipsStep);  // the board sinks faster from now on
  void RefreshMap();                       // in the look that is used now
  void ShowCulprit();                      // the brick that has reached the line trembles
  int TaughtColumn() const;                // where a lesson takes the next shot
  int GetMapNumCount(int value) const { return Count(round_.board, value); }
  int Score() const { return round_.score; }
  int MaxSocre() const { return m_MaxScore; }
  bool IsNewBest() const { return playLiHua; }
  float DownValue() const { return round_.depth; }
  float GameTime() const { return round_.time; }
  bool IsTimeUp() const { return round_.time < 0; }  // of a level
  int ContinueGameTime() const { return m_ContinueGame; }
  const std::map<int, int>& BrickNumDic() const { return round_.merged; }
  int GetMoney = 0;      // coins won in this game
  bool GameWin = false;  // of a level

  void OnFrame() override;

 private:
  using Column = std::vector<Ref<Brick>>;
  static constexpr int kMiddle = kColumns / 2;
  static bool IsLevelMode();
  static bool IsFirstShot();  // of all; a finger teaches it

  void ClearData();
  void LoadData();
  void ShowPanels();
  int NextValue();
  void WaitForShot();  // as soon as the board is still
  void Wait();
  bool IsAnyMoving() const;
  bool IsStill() const { return round_.IsAtRest() && !IsAnyMoving(); }

  // The player's hand
  void Handle();
  void Shoot(int column);
  void TeachShot(int column);
  void Selected(int column, int value);

  // What the board does
  void Tween();
  void Movement();
  TweenRef Rise(float delay, float seconds);
  void Check();
  void Land(int column);
  void Merge(const Fates& fates);
  void BrickCombine(const Ref<Brick>& brick);
  void Grow();
  void GrowColumn(int number);
  void Reward(Brick& grown);
  void Rearrange(int number);
  void MoveCoin();
  void ToBouns(const Fates& fates);
  void Rest();
  bool Teach();
  void GiveMoney();

  // How it ends
  bool CheckGameOver();
  bool checkGameWin();

  void LevelUpTween();
  void RefreshScore();
  void ShowScoreTweener(int score, Vec3 position);
  void gaProcessBigNumCount(int value);
  void Report();

  GameState m_State = GameState::None;
  Round round_;
  std::array<Column, kColumns> m_BricksDic;  // what is seen of its board
  int m_MaxScore = 0;
  int m_CombineTimes = 0;     // merges since the last coin
  int m_CombineOneTimes = 0;  // and since the last shot
  int m_ContinueGame = 0;     // second chances used
  int _mergeCounter = 0;
  bool playLiHua = false;  // the new best score has been celebrated
  bool m_isOpenLevelUpTip = false;
  bool isIntroduced_ = false;   // the hard mode, in this game
  bool startsWaiting_ = false;  // the next time the board is still, it waits for a shot
};

}  // namespace merge2048
