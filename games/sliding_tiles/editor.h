// A tool for developers that makes levels: ./play sliding_tiles --scene Editor. No screen of the game opens
// it.
//
// Keys: Space lays a bare tile on the chosen cell, D empties it, H adds it to the hint, R takes it out. The
// right mouse button chooses a cell and opens the list of tiles.
#pragma once

#include "games/sliding_tiles/saved.h"
#include "games/sliding_tiles/tile.h"

namespace roll {

// Chooses the record to work on.
class LevelEditorController : public framework::OneOfScene<LevelEditorController> {
 public:
  Ref<TextField> worldInput, levelInput, boardsizeInput, targetMoveInput;
  Ref<DropDown> modeDropdown;
  Ref<Text> loadLevelText;

  int worldIndex = 0, levelIndex = 0, boardSize = 4, targetMove = 0;
  Level::LevelMode levelmode = Level::Classic;
  std::optional<Level> level;  // what is stored there

  void OnStart() override;
  void OnInputValueChanged();
  void OnModeValueChanged(int mode);
  void OnLoadClick();
  void UpdateLoadLevelText();
  Place Chosen() const { return {NameOf(levelmode), worldIndex, levelIndex}; }
};

// Paints tiles and stars on a board, takes the hint from their track, and saves the record.
class BoardEditor : public framework::OneOfScene<BoardEditor> {
 public:
  Ref<Object> backPrefab, tilePrefab, hintPrefab, entryPrefab;
  Ref<Object> backsRegion, tilesRegion, hintRegion, selectedTile, listTilesScreen, gridTiles;
  Ref<Object> listHintsScreen, gridHints;
  Ref<Object> targetMoveInput, buttonAddStar;
  Ref<Text> addTileText, addStarText;
  std::string levelsFolder = "games/sliding_tiles/content";  // written to where it exists

  std::vector<Ref<Tile>> tiles;
  Cell selectedPosition;
  static const std::vector<TileP>& Entries();  // of the list; the first one erases

  void AddLevel();
  void LoadLevel(const Level& record);
  void Select(Cell cell);
  void OpenListTileScreen();
  void CloseListTileScreen() { listTilesScreen->SetActive(false); }
  void OnTileSelected(int entry);
  void AddStar();
  void GenerateHintPath();
  void OpenListHintScreen();  // the track's pieces in their order; a tap on one chooses its cell
  void CloseListHintScreen() { listHintsScreen->SetActive(false); }
  void AddHint();
  void RemoveHint();
  void SaveLevel();
  void ShowHint() { hintRegion->SetActive(true); }
  void HideHint() { hintRegion->SetActive(false); }

  void OnStart() override;
  void OnFrame() override;
  void OnPress(const Touch& touch) override;

 private:
  bool CheckAddorLoadLevel() const;
  Ref<Tile> GetTile(Cell cell) const;
  Ref<Tile> Find(TileP::Type type) const;
  int GetNumStarAdded() const;
  void PutTile(const TileP& p, Cell cell);
  void DrawHints();
  void UpdateLabels();
  std::vector<TileP> Maps() const;

  std::optional<Level> level_;
  Place place_;  // where it is saved, whatever is looked up meanwhile
  std::vector<Cell> hints_;
  float tileWidth_ = 100;
  bool hintGenerated_ = false;
};

}  // namespace roll
