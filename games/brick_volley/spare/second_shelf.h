// More skins in the shop. The scene of this game does without them.
#pragma once

#include "games/brick_volley/skins.h"

namespace ballhit {

// A shelf of its own, where all skins cost the same and the first two are free.
class ShopManager : public Component {
 public:
  std::vector<Ref<Sprite>> skins;  // none of them stands on the other shelf
  int defaultSkinCost = 200;
  Ref<Object> tileContainer, tile;  // the latter a template
  void OnStart() override;
};

}  // namespace ballhit
