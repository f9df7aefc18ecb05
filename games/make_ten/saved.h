// The text in which a run waits for the next start, or a move for being taken back: JSON of these records.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/scene/types.h"
#include "kits/arcade/blocks/round.h"

namespace ten {

struct Place {
  float x = 0, y = 0, z = 0;
};
struct TetrimoPieceData {
  int faceValue = 0;
  Place localPosition;  // in the piece or on its cell
  int sortingOrder = 0;
};
struct TetrimoData {
  std::vector<TetrimoPieceData> tetrimoPieces;
  Place position;  // in the world
};
struct TetrimoSpawnPointData {
  TetrimoData assiendTetrimo;  // saved runs have it in this spelling
  bool isFilled = false;
};
struct TetrimoSpawnerData {
  std::vector<TetrimoSpawnPointData> tetrimoSpawnPoints;
};
struct GridPieceData {
  TetrimoPieceData placedTetrimoPiece;
  bool isFilled = false;
};
struct GridData {
  std::vector<GridPieceData> gridPiecesData;  // row by row
};
struct GameData {
  GridData gridData;
  TetrimoSpawnerData tetrimoSpawnerData;
  int score = 0;
  int currentGameId = 0;
  bool oneMoreChanceUsed = false;
};

// The board and the tray; `waiting` are the places of the spawn points.
GameData DataOf(const arcade::Round& round, std::span<const engine::Vec2> waiting);
// Throws std::runtime_error, and leaves the round as it was, when the data is incomplete or describes no
// possible board or piece.
void ReadRound(const GameData& data, arcade::Round& round);

}  // namespace ten
