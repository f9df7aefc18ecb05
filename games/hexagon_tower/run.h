// Leads a run: each brick that is tapped away is a point, and who falls beside the tower has lost.
#pragma once

#include "games/hexagon_tower/tower.h"

namespace hexagon {

class BrickManager : public framework::OneOfScene<BrickManager, BaseController> {
 public:
  enum class GameStatus { StartGame, PlayGame, PauseGame };

  Ref<Tower> tower;
  Ref<HexagonPlayer> player;
  Ref<TowerCamera> moveCamera;

  GameStatus currStatus = GameStatus::StartGame;
  Event<GameStatus> onStatusChanged;
  Event<int> onScoreChanged;

  bool IsPlaying() const { return currStatus == GameStatus::PlayGame; }
  int Score() const { return score_; }
  bool IsNewBest() const { return bestBefore_ > 0 && score_ > bestBefore_; }
  void SetScore(int score);
  void SwitchStatus(GameStatus status);
  void Begin();
  void GiveUp();  // back to the start, without an end

  void OnStart() override;
  void OnFrame() override;

 private:
  void OnBrickClick(const Ref<Brick>& brick);
  bool HasFallen() const;
  void OfferRevive();
  Routine Revive();
  void GameOver();

  int score_ = 0, bestBefore_ = 0;
  Ref<Task> reviving_;
};

}  // namespace hexagon
