// The tower below the hexagon.
#pragma once

#include "framework/one_of_scene.h"
#include "games/hexagon_tower/brick.h"
#include "games/hexagon_tower/hexagon_player.h"

namespace hexagon {

// Grows downwards for as long as the hexagon sinks, and loses what has fallen far below it. Its bricks stand
// below its object.
class Tower : public framework::OneOfScene<Tower> {
 public:
  Ref<Object> brick, burst;  // templates
  Ref<HexagonPlayer> player;
  Event<const Ref<Brick>&> onTapped;

  std::vector<Ref<Brick>> listBricks;  // from the top
  std::vector<Color> listColors;       // of the patterns, in turn
  int colorIndex = 0;
  int currentRow = 0;  // where the next pattern begins; rows count downwards

  void Build();              // anew, in other colours
  void BuildBelow(int row);  // anew, with a full row on top, where the old one bursts
  void ClearBricks();
  void Pale();                        // as the rest of a lost tower
  bool Break(const Ref<Brick>& one);  // whether it was still there
  void PlayCollisSound();             // not more often than it can be told apart

  void OnFrame() override;

 protected:
  void OnRegistered() override;

 private:
  void SpawnARow();
  void SpawnBricks(std::string_view pattern, int row);
  bool RemoveBrick(const Ref<Brick>& one);
  void UpdateBricks();
  void Grow();
  void DropLost();
  float DepthBelowPlayer(const Ref<Brick>& one) const;
  bool IsNear(const Ref<Brick>& one) const;  // so near to the hexagon that it falls and is pushed
  void ShowExplodeEffect(const Ref<Brick>& one);
  double lastSound_ = -1;  // seconds
};

}  // namespace hexagon
