// What lies on the board: tiles to slide, and the track that is drawn on them and for a hint.
#pragma once

#include "games/sliding_tiles/framework.h"
#include "games/sliding_tiles/rules.h"

namespace roll {

inline Vec2 Units(Cell cell) { return {float(cell.x), float(cell.y)}; }
inline Vec2 CellCentre(Cell cell, float width) { return (Units(cell) + Vec2{0.5f, 0.5f}) * width; }

// One picture for each shape, turned to the sides that the track leads to.
class TrackPicture : public Component {
 public:
  Ref<Sprite> straight, curve, end;
  void Show(const std::vector<Path>& paths);
};
// Lays one picture on each cell of a track.
void DrawTrack(const std::vector<Cell>& cells, float width, const Ref<Object>& prefab,
               const Ref<Object>& region);

// Follows the finger into a free neighbouring cell, and snaps there after a fifth of the way or a quick
// flick.
class Tile : public GridDrag {
 public:
  Ref<TrackPicture> track;
  Ref<Sprite> fixedPicture;
  std::vector<Ref<Object>> whenGoal;
  Ref<Object> star;

  TileP p;
  Cell position;
  float width = 100;
  std::function<bool(Cell step)> canMove;
  Event<> onGrabbed;
  Event<AMove> onTileMoveComplete;

  void Place(const TileP& tile, Cell cell, float cellWidth);
  void ShowStar(bool shows);
  void MoveTo(Cell cell);  // by undo and redo

  void OnPress(const Touch& touch) override;
  void OnFrame() override;

 protected:
  Vec2 Within(Vec2 wanted) const override;
  Vec2 LetGoAt(Vec2 place) override;

 private:
  Vec2 Rest() const { return CellCentre(position, width); }
  double draggedSince_ = 0;
};

}  // namespace roll
