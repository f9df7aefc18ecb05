// The board that is filled, and the tray with its pieces.
#pragma once

#include <map>

#include "games/hexagon_fill/piece.h"

namespace hexa {

// Lays out a level as large as it fits, says where a piece may lie, and notices when the board is full.
class TileRegion : public framework::OneOfScene<TileRegion> {
 public:
  // Set in the scene: templates, ...
  Ref<Object> tile_background, tile_background2, tile_background_bottom, tile_stone, piece;
  std::vector<Ref<Sprite>> tileSprites;  // of a piece's cells, by its id
  std::vector<Color> tileColors;         // the same, of their hints
  Ref<Sprite> hintSprite;                // the outline of a cell, white
  Color cellColor, highlightColor;
  // ... the parents of what they become, ...
  Ref<Object> backgroundTilesTransform, piecesTransform, hintPiecesTransform, bottomRegionBGTransform,
      piecesBottomTransform, dragRegion;
  // ... the board and the tray, and the room that each of them has.
  Ref<Object> board, tray;
  Vec2 boardRoom, trayRoom;
  float largestScale = 2.7f;

  std::map<Cell, Ref<Tile>> slots;  // the free cells
  std::vector<Ref<Piece>> pieces, hintPieces;
  LevelPrefs levelPrefs;
  Event<int> onComplete;  // the number of cells on the board

  void Load(const GameLevel& level, const LevelPrefs& prefs);
  float Unit() const { return dragRegion->Scale().x; }  // of the board, in the world

  void Cover(const Cells& cells, bool isCovered);
  // What the piece would cover if it were let go: the free cells nearest to it, shown in another colour.
  // Empty where it doesn't fit.
  Cells CheckMatch(const Piece& held);
  void Highlight(const Cells& cells);
  bool IsFull() const;
  void CheckGameComplete();
  void SavePrefs();  // to `levelPrefs`
  bool ShowHint();
  void Replay();

 private:
  void LoadBoard(const GameLevel& level);
  void LoadPieces(const GameLevel& level);
  void Fit();
  struct Lying {
    Ref<Tile> tile;
    Cell cell;
  };
  Routine FadeOut(std::vector<Lying> tiles);
  Cells highlighted_;
  Ref<Task> fading_;
};

}  // namespace hexa
