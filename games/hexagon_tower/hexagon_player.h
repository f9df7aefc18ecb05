// The hexagon on top of the tower, and the camera that goes down with it.
#pragma once

#include "games/hexagon_tower/framework.h"

namespace hexagon {
class HexagonPlayer : public Component {
 public:
  Ref<SpriteView> image, border;
  std::vector<Color> imageColors, borderColors;  // one of each, at the same place
  Ref<Object> burst;                             // a template

  void Begin(Vec3 position);   // in new colours
  void Appear(Vec3 position);  // from nothing; it hangs there until it is dropped
  void Drop();
  void Hide();
  void Burst();  // and is gone
  void OnContactBegin(const Contact& contact) override;

 private:
  void Hold();  // where it is
};

// Sinks with the hexagon, never rises, and lets one go that tumbles down beside the tower.
class TowerCamera : public Component {
 public:
  Ref<HexagonPlayer> player;
  float below = 2;       // world units from the hexagon to the middle of the view
  float towerReach = 3;  // how far from the middle the hexagon still stands on the tower
  float pace = 4;        // of the way that is left, per second

  void ReturnToTop();
  bool HasLost(const Ref<Object>& thing) const;  // it is below everything that can be seen
  void OnLateFrame() override;
};

}  // namespace hexagon
