// Leads the game: its start, its three states (title, round, end), and the return to the hub.
#pragma once

#include <map>
#include <memory>

#include "games/number_merge/game_manager.h"

namespace mergeblock {

enum class FromType { kNone, kBackstage, kSDK };  // where the player was while the game was in the background
enum class GameStateEnum { kNone, kStart, kRun, kOver, kPause };

class GameLogic : public Component {
 public:
  // For developers: nothing needs a video, fills and revives never run out, and a button drops cards.
  static inline const PerApp<bool> isDebug{false};
  static inline const PerApp<bool> isLeaving{false};  // for the hub: nothing is played or written any more
  static inline const PerApp<FromType> fromType{FromType::kNone};

  void OnCreate() override;
  void OnStart() override;
  void OnFrame() override;
  void OnPhysicsStep() override;
  void OnLateFrame() override;
  void OnPause(bool pauseStatus) override;

 private:
  void FirstLogin();
  void InitLoad();
  void Leave();
  static inline const PerApp<int> isStart{0};  // 0 until the first pause or resume, which says nothing
};

class BaseGameState {
 public:
  virtual ~BaseGameState() = default;
  virtual void EnterState() {}
  virtual void UpdateState() {}
  virtual void ExitState() {}
  virtual void OnAppPause(bool pauseStatus) { (void)pauseStatus; }
};

class GameStateStart : public BaseGameState {
 public:
  void EnterState() override;

  // Rules for a daily reward. Each opens its page when one is due.
  static void DetectionSignIn_Gap();         // a day later, or any time after: the game's own rule
  static void DetectionSignIn_Continuous();  // the stricter one: a missed day begins anew
};
class GameStateRun : public BaseGameState {
 public:
  void EnterState() override;
};
class GameStateOver : public BaseGameState {
 public:
  void EnterState() override;
};

class GameStateManager {
 public:
  static std::shared_ptr<GameStateManager> Instance();
  void Init();                                   // to the title
  void EnterNextState(GameStateEnum nextState);  // one that has no state of its own changes nothing
  void UpdateState();
  void OnAppPause(bool pauseStatus);

 private:
  std::map<GameStateEnum, std::shared_ptr<BaseGameState>> stateDic;
  std::shared_ptr<BaseGameState> curGameState;
};

inline void EnterState(GameStateEnum state) { GameStateManager::Instance()->EnterNextState(state); }

// A move that is still going on never happened.
void BreakOffMove();

}  // namespace mergeblock
