// The bar of boosters below the board, and what they do to it.
#pragma once

#include "games/match3/board/board.h"

namespace duvovorarevuvuvi {

class Booster : public Component {
 public:
  static inline const PerApp<Ref<Booster>> instance;

  // The player has touched a piece while a booster is armed.
  void DestroyBoosterItems(const Ref<Item>& boosterItem);
};

}  // namespace duvovorarevuvuvi
