// What follows when a track leads to the goal.
#pragma once

#include "framework/scene_helpers.h"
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

 private:
  void RollOverNextTile();
  void CollectStar(const Ref<Object>& star);
  std::vector<Ref<Tile>> track_;
  size_t next_ = 0;
  Ref<framework::HurriedByTouch> hurry_;  // while it rolls
  Path outPath_ = Path::Up;
  int starsCollected_ = 0;
};

}  // namespace roll
