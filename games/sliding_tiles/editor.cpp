#include "games/sliding_tiles/editor.h"

#include "games/sliding_tiles/rules.h"
#include "kits/puzzle/levels/editor.h"

namespace roll {

namespace {

std::optional<Level> Stored(const Place& place) {
  const std::string text = LevelTexts::Read(PathOf(place));
  if (text.empty()) return std::nullopt;
  return ReadLevel(text);
}

void Clear(const Ref<Object>& region) {
  for (const Ref<Object>& child : std::vector<Ref<Object>>(region->Children())) child->DestroyNow();
}

}  // namespace

// --- Which record ---

void LevelEditorController::OnStart() {
  for (const Ref<TextField>& input : {worldInput, levelInput, boardsizeInput, targetMoveInput})
    input->onChanged.Add(this, [this](const std::string&) { OnInputValueChanged(); });
  modeDropdown->onChanged.Add(this, &LevelEditorController::OnModeValueChanged);
  const int world = Saved::GetInt("level_editor_world_index"),
            number = Saved::GetInt("level_editor_level_index"),
            size = Saved::GetInt("level_editor_board_size", 4),
            mode = Saved::GetInt("level_editor_level_mode");
  worldInput->Set(Join(world));
  levelInput->Set(Join(number));
  boardsizeInput->Set(Join(size));
  targetMoveInput->Set(Join(targetMove));
  modeDropdown->Set(mode);
  levelmode = Level::LevelMode(modeDropdown->value);
  UpdateLoadLevelText();
}

void LevelEditorController::OnInputValueChanged() {
  for (const Ref<TextField>& input : {worldInput, levelInput, boardsizeInput, targetMoveInput}) {
    if (input->text == "-" || (input == boardsizeInput && input->text == "0"))
      return input->Set("");  // comes back
  }
  const auto read = [](const Ref<TextField>& input, int& value) {
    if (!input->text.empty()) value = NumberIn(input);
  };
  read(worldInput, worldIndex);
  read(levelInput, levelIndex);
  read(boardsizeInput, boardSize);
  read(targetMoveInput, targetMove);
  UpdateLoadLevelText();
}

void LevelEditorController::OnModeValueChanged(int mode) {
  levelmode = Level::LevelMode(mode);
  Saved::SetInt("level_editor_level_mode", mode);
  UpdateLoadLevelText();
}

void LevelEditorController::UpdateLoadLevelText() {
  level = Stored(Chosen());
  loadLevelText->text = level ? "load" : "add";
}

void LevelEditorController::OnLoadClick() {
  if (level) BoardEditor::instance->LoadLevel(*level);
  else BoardEditor::instance->AddLevel();
  Saved::SetInt("level_editor_world_index", worldIndex);
  Saved::SetInt("level_editor_level_index", levelIndex);
  Saved::SetInt("level_editor_board_size", boardSize);
}

// --- The board ---

const std::vector<TileP>& BoardEditor::Entries() {
  static const std::vector<TileP> entries = [] {
    using enum Path;
    std::vector<TileP> all{{}};
    for (TileP::Type end : {TileP::Start, TileP::Goal}) {
      for (Path side : {Up, Down, Left, Right}) all.push_back({end, {side}, false});
    }
    const std::vector<std::vector<Path>> tracks{{Up, Down},  {Left, Right}, {},           {Up, Left},
                                                {Up, Right}, {Down, Left},  {Down, Right}};
    for (TileP::Type type : {TileP::Fixed, TileP::Normal}) {
      for (const std::vector<Path>& track : tracks) all.push_back({type, track, false});
    }
    return all;
  }();
  return entries;
}

void BoardEditor::OnStart() {
  for (int i = 0; i < int(Entries().size()); ++i) {
    Ref<Object> entry = entryPrefab->Copy(gridTiles);
    entry->SetName(Join("Entry ", i));
    entry->Get<Button>()->onClick.Add(this, [this, i] { OnTileSelected(i); });
    if (i == 0) continue;
    Ref<Tile> picture = tilePrefab->Copy(entry)->Get<Tile>();
    picture->Place(Entries()[size_t(i)], {}, entry->Size().x);
    picture->SetEnabled(false);
    picture->Get<Image>()->takesTouches = false;
  }
  CloseListTileScreen();
  CloseListHintScreen();
}

void BoardEditor::OnFrame() {
  constexpr int kBareTile = 18;
  constexpr float kUntilList = 0.1f;
  const Input& input = Touches();
  if (input.WentDown(Key::kSpace)) OnTileSelected(kBareTile);
  if (input.WentDown(Key::kD)) OnTileSelected(0);
  if (input.WentDown(Key::kH)) AddHint();
  if (input.WentDown(Key::kR)) RemoveHint();
  if (!input.WentDown(Key::kRightButton)) return;
  const Ref<Object> below = input.Pointer().hit;
  if (below && below->IsInside(object.Get())) OnPress(input.Pointer());
  After(kUntilList, [this] { OpenListTileScreen(); });
}

bool BoardEditor::CheckAddorLoadLevel() const {
  if (!level_) LogError("You need to add or load level first");
  return level_.has_value();
}

void BoardEditor::AddLevel() {
  const Ref<LevelEditorController> chosen = LevelEditorController::instance;
  Level record;
  record.mode = chosen->levelmode;
  record.size = std::clamp(chosen->boardSize, Level::kSmallestSize, Level::kLargestSize);
  LoadLevel(record);
}

void BoardEditor::LoadLevel(const Level& record) {
  for (const Ref<Object>& region : {backsRegion, tilesRegion, hintRegion}) Clear(region);
  tiles.clear();
  level_ = record;
  place_ = LevelEditorController::instance->Chosen();
  hints_ = record.hintPath;
  tileWidth_ = object->Size().x / float(record.size);
  LevelEditorController::instance->targetMoveInput->Set(Join(record.targetMove));
  targetMoveInput->SetActive(record.mode == Level::Classic);
  buttonAddStar->SetActive(record.mode == Level::Star);
  int stars = 0;
  for (int i = 0; i < record.size * record.size; ++i) {
    const Cell cell{i % record.size, i / record.size};
    Ref<Object> back = backPrefab->Copy(backsRegion);
    back->SetAnchors({{0, 0}, {0, 0}, {0.5f, 0.5f}, {tileWidth_ - 8, tileWidth_ - 8}});
    back->SetAnchoredPosition(CellCentre(cell, tileWidth_));
    if (i >= int(record.maps.size()) || record.maps[size_t(i)].type == TileP::None) continue;
    TileP p = record.maps[size_t(i)];
    p.hasStar = p.hasStar && ++stars <= Level::kMostStars;
    PutTile(p, cell);
  }
  selectedTile->SetActive(true);
  selectedTile->SetSize({tileWidth_, tileWidth_});
  DrawHints();
  Select({0, 0});
}

void BoardEditor::PutTile(const TileP& p, Cell cell) {
  Ref<Tile> tile = tilePrefab->Copy(tilesRegion)->Get<Tile>();
  tile->Place(p, cell, tileWidth_);
  tile->canMove = [this, at = tile.Memory()](Cell step) {
    const Cell to = at->position + step;
    return to.x >= 0 && to.y >= 0 && to.x < level_->size && to.y < level_->size && !GetTile(to);
  };
  tile->onGrabbed.Add(this, [this, at = tile.Memory()] {
    HideHint();
    Select(at->position);
  });
  tile->onTileMoveComplete.Add(this, [this](AMove) {
    UpdateLabels();
    const Ref<LevelEditorController> chosen = LevelEditorController::instance;
    if (hintGenerated_) chosen->targetMoveInput->Set(Join(chosen->targetMove + 1));
  });
  tiles.push_back(tile);
}

Ref<Tile> BoardEditor::GetTile(Cell cell) const {
  for (const Ref<Tile>& tile : tiles) {
    if (tile->position == cell) return tile;
  }
  return nullptr;
}
Ref<Tile> BoardEditor::Find(TileP::Type type) const {
  for (const Ref<Tile>& tile : tiles) {
    if (tile->p.type == type) return tile;
  }
  return nullptr;
}
int BoardEditor::GetNumStarAdded() const {
  return int(
      std::count_if(tiles.begin(), tiles.end(), [](const Ref<Tile>& tile) { return tile->p.hasStar; }));
}

void BoardEditor::OnPress(const Touch& touch) {
  if (!level_) return;
  const Vec2 place = (touch.LocalOn(*object) - object->LocalRect().Min()) / tileWidth_;
  Select({std::clamp(int(place.x), 0, level_->size - 1), std::clamp(int(place.y), 0, level_->size - 1)});
}

void BoardEditor::Select(Cell cell) {
  selectedPosition = cell;
  selectedTile->SetAnchoredPosition(CellCentre(cell, tileWidth_));
  UpdateLabels();
}

void BoardEditor::UpdateLabels() {
  const Ref<Tile> tile = GetTile(selectedPosition);
  addTileText->text = tile ? "edit tile" : "add tile";
  addStarText->text = tile && tile->p.hasStar ? "del star" : "add star";
}

// --- Painting ---

void BoardEditor::OpenListTileScreen() {
  if (CheckAddorLoadLevel()) listTilesScreen->SetActive(true);
}

void BoardEditor::OnTileSelected(int entry) {
  CloseListTileScreen();
  if (!CheckAddorLoadLevel()) return;
  const Ref<Tile> old = GetTile(selectedPosition);
  TileP p = Entries().at(size_t(entry));
  for (TileP::Type end : {TileP::Start, TileP::Goal}) {
    const Ref<Tile> standing = Find(end);
    if (p.type == end && standing && standing != old)
      return LogError(end == TileP::Start ? "Start" : "Goal", " tile already exists");
  }
  if (old) {
    // A bare tile has no track on which a star could be collected.
    p.hasStar = old->p.hasStar && !p.paths.empty();
    std::erase(tiles, old);
    old->object->DestroyNow();
  }
  if (p.type != TileP::None) PutTile(p, selectedPosition);
  UpdateLabels();
}

void BoardEditor::AddStar() {
  if (!CheckAddorLoadLevel()) return;
  HideHint();
  const Ref<Tile> tile = GetTile(selectedPosition);
  if (!tile || (!tile->p.hasStar && tile->p.paths.empty())) return;
  if (!tile->p.hasStar && GetNumStarAdded() >= Level::kMostStars)
    return LogError("The maximum number of star is 3");
  tile->ShowStar(!tile->p.hasStar);
  UpdateLabels();
}

// --- The hint ---

void BoardEditor::DrawHints() {
  Clear(hintRegion);
  DrawTrack(hints_, tileWidth_, hintPrefab, hintRegion);
  // Also one that stands alone and leads nowhere yet.
  for (const Ref<Object>& piece : hintRegion->Children()) piece->SetActive(true);
  ShowHint();
}

void BoardEditor::GenerateHintPath() {
  if (!CheckAddorLoadLevel()) return;
  constexpr const char* kCannot = "Can not generate hint path because ";
  if (!Find(TileP::Start)) return LogError(kCannot, "there is no start tile");
  if (!Find(TileP::Goal)) return LogError(kCannot, "there is no goal tile");
  Level now = *level_;
  now.maps = Maps();
  const std::vector<Cell> track = Grid(now).Track();
  if (track.empty()) return LogError(kCannot, "tiles are not connected");
  hints_ = track;
  hintGenerated_ = true;
  DrawHints();
}

void BoardEditor::OpenListHintScreen() {
  if (!CheckAddorLoadLevel()) return;
  Clear(gridHints);
  for (size_t i = 0; i < hints_.size(); ++i) {
    const Ref<Object> entry = entryPrefab->Copy(gridHints);
    entry->SetName(Join("Hint ", i + 1));
    entry->Get<Button>()->onClick.Add(this, [this, cell = hints_[i]] {
      Select(cell);
      CloseListHintScreen();
    });
    const Ref<Object> piece = hintRegion->Child(int(i))->Copy(entry);
    piece->SetAnchors({{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, entry->Size()});
    piece->SetAnchoredPosition({});
    entry->GetBelow<Text>()->text = Join(i + 1);
  }
  listHintsScreen->SetActive(true);
}

void BoardEditor::AddHint() {
  if (!CheckAddorLoadLevel()) return;
  if (std::find(hints_.begin(), hints_.end(), selectedPosition) == hints_.end())
    hints_.push_back(selectedPosition);
  DrawHints();
}
void BoardEditor::RemoveHint() {
  if (!CheckAddorLoadLevel()) return;
  std::erase(hints_, selectedPosition);
  DrawHints();
}

// --- Saving ---

std::vector<TileP> BoardEditor::Maps() const {
  std::vector<TileP> maps(size_t(level_->size * level_->size));
  for (const Ref<Tile>& tile : tiles)
    maps[size_t(tile->position.y * level_->size + tile->position.x)] = tile->p;
  return maps;
}

void BoardEditor::SaveLevel() {
  if (!CheckAddorLoadLevel()) return;
  if (hints_.empty()) return LogError("You need to generate hints");
  if (hints_.size() == 1) return LogError("Something wrong with hint path");
  const Ref<LevelEditorController> chosen = LevelEditorController::instance;
  if (level_->mode == Level::Classic) {
    if (chosen->targetMove == 0) LogWarning("You need to input the target move");
    level_->targetMove = chosen->targetMove;
  }
  level_->hintPath = hints_;
  level_->maps = Maps();
  const std::string text = WriteLevel(*level_);
  ReadLevel(text);  // throws when nobody could load it again
  LevelTexts::Write(levelsFolder, PathOf(place_), text);
  chosen->UpdateLoadLevelText();
  const int stars = GetNumStarAdded();
  if (level_->mode == Level::Classic && stars > 0) return LogError("No need star in Classic mode");
  if (level_->mode == Level::Star && stars != Level::kMostStars)
    return LogError("We need 3 stars in Star mode");
  Log("SAVED");
}

// Begins with other progress, for trying things out.
class DevelopmentOnly : public Component {
 public:
  bool setBalance = false, unlockAllLevels = false, clearAllPrefs = false;
  int ruby = 0;
  void OnStart() override {
    if (setBalance) CurrencyController::SetBalance(ruby);
    if (clearAllPrefs) Saved::Save();  // puts everything on the disk; nothing is deleted
    if (!unlockAllLevels) return;
    for (const char* mode : {"Classic", "Star"}) {
      for (int world = 0; world < Const::NUMWORLD; ++world) {
        Prefs::UnlockWorld(mode, world);
        Saved::SetInt(Prefs::Road(mode, world).openKey, Const::NUMLEVEL);
      }
    }
  }
};

REGISTER(LevelEditorController, worldInput, levelInput, boardsizeInput, targetMoveInput, modeDropdown,
         loadLevelText, OnLoadClick);
REGISTER(BoardEditor, backPrefab, tilePrefab, hintPrefab, entryPrefab, backsRegion, tilesRegion, hintRegion,
         selectedTile, listTilesScreen, gridTiles, listHintsScreen, gridHints, targetMoveInput, buttonAddStar,
         addTileText, addStarText, levelsFolder, AddLevel, OpenListTileScreen, CloseListTileScreen,
         OnTileSelected, AddStar, GenerateHintPath, OpenListHintScreen, CloseListHintScreen, AddHint,
         RemoveHint, ShowHint, HideHint, SaveLevel);
REGISTER(DevelopmentOnly, setBalance, unlockAllLevels, clearAllPrefs, ruby);

}  // namespace roll
