// The scene's controller: the tower, the run and its screens.
#pragma once

#include "games/hexagon_tower/brick.h"
#include "games/hexagon_tower/framework.h"
#include "games/hexagon_tower/hexagon_player.h"

namespace hexagon {

class BrickManager : public BaseController {
 public:
  enum class GameStatus { StartGame, PlayGame, PauseGame };
  static inline const PerApp<Ref<BrickManager>> instance;

  // --- Set in the scene ---
  Ref<Object> brick, burst;  // templates
  Ref<Object> brickRegion;
  Ref<HexagonPlayer> player;
  Ref<Object> startPanel, pausePanel, playPanel;
  Ref<Text> scoreTxt, bestTxt;
  Ref<Toggle> sound1, sound2;
  Ref<TowerCamera> moveCamera;

  GameStatus currStatus = GameStatus::StartGame;
  std::vector<Color> listColors;       // of the patterns, in turn
  std::vector<Ref<Brick>> listBricks;  // from the top
  int colorIndex = 0;
  int currentRow = 0;  // where the next pattern begins; rows count downwards

  bool IsPlaying() const { return currStatus == GameStatus::PlayGame; }
  int Score() const { return score_; }
  void SetScore(int score);
  void PlayCollisSound();  // not more often than it can be told apart

  // --- Buttons ---
  void OnPlayClick();
  void OnPauseClick();
  void OnResumeClick();
  void OnHomeClick();
  void OnSoundClick();
  void OnBackClick();

  void OnCreate() override;
  void OnStart() override;
  void OnFrame() override;
  void OnDestroy() override;

 private:
  void SwitchStatus(GameStatus status);
  void ShowSound();

  // The tower
  void ResetGame();
  void SetupGame();
  void ClearBricks();
  void SpawnARow();
  void SpawnBricks(std::string_view pattern, int row);
  void OnBrickClick(const Ref<Brick>& brick);
  void RemoveBrick(const Ref<Brick>& brick, bool isTapped);
  void UpdateBricks();
  void GrowTower();
  void DropLostBricks();
  bool IsNear(const Ref<Brick>& brick) const;  // so near to the hexagon that it falls and is pushed
  float DepthBelowPlayer(const Ref<Brick>& brick) const;
  void ShowExplodeEffect(const Ref<Brick>& brick);
  Ref<Particles> Burst(Vec3 place, Color color);

  // The end of a run
  bool HasFallen() const;
  void OfferRevive();
  Routine Revive();
  void GameOver();

  int score_ = 0;
  double lastBackTime_ = -1e9, lastTime_ = -1e9;  // milliseconds: the last toast, the last sound of a hit
  Ref<Task> reviving_;
};

}  // namespace hexagon
