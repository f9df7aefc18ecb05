// What is seen of the puzzle: cells, and the pieces made of them.
#pragma once

#include "games/hexagon_fill/saved.h"

namespace hexa {

// The picture of one cell. Only its hexagon takes touches, not the corners around it.
class Tile : public Image {
 public:
  Cell position;
  bool hasCover = false;  // of the board: a piece lies on it
  float reach = 1;        // how much larger than the picture it is for a finger
  bool IsHit(Vec2 local) const override;
};

// Can be dragged by any of its cells. While it is dragged it floats above the finger, so that it can be seen.
class Piece : public Component {
 public:
  enum Status { Dragging, OnBoard, OnBottom, OnTween };

  // Set in the template.
  Ref<Object> tile, shadow, shadows;

  int id = 0;  // its place in the level; chooses its colour
  PieceRecord record;
  std::vector<Ref<Tile>> tiles;  // in the order of the record's cells
  Cells boardPositions;          // what it covers
  Cells matches;                 // what it would cover if it were let go now
  Ref<Tile> bottomBackground;    // its place in the tray
  Status status = OnBottom;

  void SetUp(int newId, const PieceRecord& newRecord, const Ref<Sprite>& picture);
  void LieOnBoard(Cell at);
  void LieInTray() { Rest(OnBottom); }
  void MoveToBottom();  // when it lies on the board
  void FadeIn();
  float HeightAboveFinger() const;  // of its place while it is dragged, in the world

  void OnPress(const Touch& touch) override;
  void OnFrame() override;
  void OnRelease(const Touch& touch) override;

 private:
  void Follow(const Touch& touch);
  void FlyToBoard();
  void FlyToBottom(float speed);
  void Rest(Status where);
  void UpdatePiece();  // in the tray it has shadows, and is small but as easy to take
  Cells before_;       // what it covered when it was taken
  Vec3 grip_;          // from the finger to its place
  float lift_ = 0, risen_ = 0;
};

}  // namespace hexa
