// The numbered pieces.
#pragma once

#include "games/make_ten/framework.h"
#include "kits/arcade/blocks/tray.h"

namespace ten {
// What a number looks like on its block.
struct TetrimoPieceFace {
  Ref<Sprite> number;
  Color color;  // of the number
  Color backgroundPieceColorWhenActive, lip;
};

class TetrimoSpawner : public arcade::TetrimoSpawner {
 public:
  static constexpr LatestAs<TetrimoSpawner> instance{};
  Ref<arcade::Tetrimo> tetrimo;         // template of all pieces
  std::vector<TetrimoPieceFace> faces;  // of 1, 2 and so on
  BlockLook LookOf(Content number) const override;

 protected:
  Ref<arcade::Tetrimo> TemplateOf(const Piece&) const override { return tetrimo; }
};

}  // namespace ten
