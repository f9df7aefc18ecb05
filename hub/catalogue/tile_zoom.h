// How the screen changes between the catalogue and a game.
#pragma once

#include "engine/ui/image.h"
#include "hub/host/game_entry.h"

namespace kivora {

// The tile of a game moves to the middle while the game loads, grows into it once it stands, and is back in
// its place as soon as the player leaves. It never holds the player up.
class TileZoom : public Component {
 public:
  float seconds = 0.22f, largest = 3.2f;
  Ref<Image> picture;  // of the tile; stands where it waits while the game loads

  void OnStart() override;

 private:
  void Lift(const Ref<GameEntry>& game);
  void Grow();
  void Return();
  void Move(Vec3 to, float scale, float alpha);
  void HideLater();  // when it has arrived
  Vec3 PlaceOf(const Ref<GameEntry>& game) const;
  Ref<GameEntry> game_;
  Vec3 middle_;  // on its canvas
};

}  // namespace kivora
