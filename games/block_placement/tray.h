// The pieces of the game.
#pragma once

#include "games/block_placement/framework.h"
#include "games/block_placement/shapes.h"
#include "kits/arcade/blocks/tray.h"

namespace blocks {
// A piece. Its template in the package has the name of its shape and says its colours.
class Tetrimo : public arcade::Tetrimo {
 public:
  Color color, lip;
};

class TetrimoSpawner : public arcade::TetrimoSpawner {
 public:
  static constexpr LatestAs<TetrimoSpawner> instance{};
  BlockLook LookOf(Content number) const override;
  void OnCreate() override;

 protected:
  Ref<arcade::Tetrimo> TemplateOf(const Piece& piece) const override;

 private:
  std::map<Content, Ref<Tetrimo>> spawnableTetrimos_;
};

}  // namespace blocks
