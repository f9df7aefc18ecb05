// What follows when a track leads to the goal.
#pragma once

#include "games/sliding_tiles/tile.h"

namespace roll {

// Rolls along the track, and sends the stars that lie on it to the header.
class Ball : public Component {
 public:
  Ref<Object> starFlyingRegion;
  std::vector<Ref<Object>> headerStars;  // shown one by one as they are collected
  Event<> onGoal;

  void MoveBall(std::vector<Ref<Tile>> track);  // from the start to the goal

  void OnCreate() override;
  void OnFrame() override;  // a tap hurries it
  void OnDestroy() override;

 private:
  void RollOverNextTile();
  void CollectStar(const Ref<Object>& star);
  std::vector<Ref<Tile>> track_;
  size_t next_ = 0;
  bool isRolling_ = false;
  Path outPath_ = Path::Up;
  int starsCollected_ = 0;
};

}  // namespace roll
