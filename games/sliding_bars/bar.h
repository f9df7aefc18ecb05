// A bar that can be seen: on the board, or in the small picture of a level.
#pragma once

#include "games/sliding_bars/framework.h"
#include "games/sliding_bars/level.h"
#include "kits/puzzle/levels/grid_drag.h"

namespace unblockbar {

// Slides along its own axis, as far as `limit` lets it. Places are counted in cells from the lower left
// corner of the board.
class Bar : public GridDrag {
 public:
  // Set in the template.
  Ref<Sprite> barHSprite, barVSprite;
  float gap = 0;  // between neighbours

  bool isHorizontal = false, isRedBar = false;
  int sizeH = 1, sizeV = 1;
  Vec2 pos;
  Vec2 limit;  // along its axis: the lowest cell for its first one, the highest for its last one
  float barSize = 100;
  Event<int> onMoveBar;  // by how many cells: right and up are positive

  void Place(const Utils::BarInfo& info, float cellSize);
  void MoveTo(Vec2 delta);
  void UpdateLocalPosition() { object->SetAnchoredPosition(Middle()); }
  void UpdateSprite();

 protected:
  Vec2 Within(Vec2 wanted) const override;
  Vec2 LetGoAt(Vec2 place) override;

 private:
  Vec2 Middle() const { return {barSize * (pos.x + float(sizeH) / 2), barSize * (pos.y + float(sizeV) / 2)}; }
};

}  // namespace unblockbar
