// The coloured pieces.
#pragma once

#include "games/colour_merge/framework.h"
#include "kits/arcade/blocks/tray.h"

namespace merge {

class TetrimoSpawner : public arcade::TetrimoSpawner {
 public:
  static constexpr LatestAs<TetrimoSpawner> instance{};
  Ref<Tetrimo> tetrimo;  // template of all pieces
  BlockLook LookOf(Content color) const override;

 protected:
  Ref<Tetrimo> TemplateOf(const Piece&) const override { return tetrimo; }
};

}  // namespace merge
