// A bomb that blows whole groups off the board. Each run has a few.
#pragma once

#include "games/colour_merge/framework.h"
#include "kits/arcade/blocks/board.h"

namespace merge {

// Waits at the middle spawn point, its parent. Carried over the board, it blackens what it would blow away;
// let go there, it explodes (a touch spares the wait), and anywhere else it glides back.
class Bomb : public Component {
 public:
  Ref<Object> picture, area;  // the area turns slowly around it
  Ref<Animation> animation;   // bomb_pulsate, then bomb_explosion_light, which makes the calls below
  float radius = 2.37f;       // of the blast
  Ref<Clip> pickSound, fuseSound, blastSound;
  Event<> onBombExploded;

  void OnBombExploded();  // the blast
  void DestroySelf();
  void OnFrame() override;

 private:
  bool IsClickingMe() const;
  void FollowFinger();
  void Release();
  Routine Explode();
  std::vector<Cell> GetPiecesToDestroy() const;
  std::vector<Cell> piecesToDestroy_;
  bool hasToFollowMouse_ = false, hasTravelled_ = false, exploded_ = false;
};

// Puts a bomb into the tray, and says how many are left.
class BombButton : public Component {
 public:
  Ref<Text> text;
  void OnClick();
  void OnFrame() override;
};

}  // namespace merge
