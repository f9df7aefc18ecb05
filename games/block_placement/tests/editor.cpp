// Pieces made by hand.
#include "games/block_placement/editor.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace blocks {
namespace {

TEST(TetrimoGenerator, MakesAPieceOfTheChosenCells) {
  Play play("block_placement", "TetrimoGenerator");
  for (Cell cell : {Cell{4, 5}, {5, 4}, {9, 9}, {5, 5}, {9, 9}}) {
    play.TapWorld(Grid::instance->layout.CenterOf(cell));
  }
  play.Tap("Screen/Generate");
  play.Run(0.2s);
  play.Shot("blocks/generator");
  EXPECT_EQ(play.TextOf("Screen/Line"), "{\"RENAME\", \".# ##\"},");
  const Ref<Object> made = play.Find("New Generated Tetrimo (RENAME)");
  EXPECT_EQ(made->Get<Tetrimo>()->Centers().size(), 3u);
  EXPECT_EQ(made->Child(2)->Name(), "2");

  for (Cell cell : {Cell{4, 5}, {5, 4}, {5, 5}}) play.TapWorld(Grid::instance->layout.CenterOf(cell));
  play.Tap("Screen/Generate");
  play.Run(0.1s);
  EXPECT_FALSE(play.Find("New Generated Tetrimo (RENAME)")) << "there is nothing to make it of";
}

}  // namespace
}  // namespace blocks
