// The bridges between neighbours of one colour.
#pragma once

#include "games/colour_merge/framework.h"
#include "kits/arcade/blocks/board.h"

namespace merge {

// Draws them over the blocks of a board, around its object. On a piece it shows those of the piece.
class Interlocks : public Drawable {
 public:
  void Show(const Board& board, bool grow = true);  // whether new ones grow, or stand at once

  void Draw(Painter& painter, Color tint) override;
  Rect Bounds() const override { return {}; }
  void OnStart() override;
  void OnLateFrame() override;

 private:
  struct Bridge {
    Vec2 place;
    Ref<Sprite> picture;
    float grown = 0;  // 0..1
    bool IsLike(const Bridge& other) const { return place == other.place && picture == other.picture; }
  };
  void Add(const Board& board, Cell cell, Cell neighbour, std::string_view part, Vec2 way);
  std::vector<Bridge> bridges_;
};

}  // namespace merge
