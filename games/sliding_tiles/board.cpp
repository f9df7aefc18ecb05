#include "games/sliding_tiles/board.h"

namespace roll {

void Board::LoadLevel(const Level& level, int bestMove) {
  level_ = level;
  grid_.emplace(level);
  width_ = object->Size().x / float(level.size);
  for (int i = 0; i < int(level.maps.size()); ++i) {
    const Cell cell{i % level.size, i / level.size};
    const TileP* p = grid_->At(cell);
    if (!p) continue;
    Ref<Tile> tile = tilePrefab->Copy(tilesRegion)->Get<Tile>();
    tile->object->SetName(Join("Tile ", cell.x, ",", cell.y));
    tile->Place(*p, cell, width_);
    tile->canMove = [this, at = tile.Memory()](Cell step) { return grid_->CanMove(at->position, step); };
    tile->onGrabbed.Add(this, &Board::HideHint);
    tile->onTileMoveComplete.Add(this, &Board::OnMoveTileComplete);
    tiles.push_back(tile);
    if (p->type == TileP::Start) ball->object->SetAnchoredPosition(CellCentre(cell, width_));
  }
  DrawTrack(level.hintPath, width_, hintPrefab, hintRegion);
  HideHint();
  targetMoveText->text = level.targetMove == 0 ? "-" : Join(level.targetMove);
  SetBestMove(bestMove);
  UpdateTexts();
}

void Board::SetBestMove(int moves) { bestMoveText->text = moves < 0 ? "-" : Join(moves); }

void Board::UpdateTexts() {
  currentMoveText->text = Join(CurrentMove());
  undoButton->interactable = !isLocked_ && CurrentMove() > 0;
  redoButton->interactable = !isLocked_ && moves_.CanRedo();
}

Ref<Tile> Board::GetTile(Cell cell) const {
  for (const Ref<Tile>& tile : tiles) {
    if (tile->position == cell) return tile;
  }
  return nullptr;
}

Vec3 Board::WorldPlace(Cell cell) const {
  return object->ToWorld(Vec3(CellCentre(cell, width_) - object->Size() / 2));
}

void Board::Lock() {
  isLocked_ = true;
  for (const Ref<Tile>& tile : tiles) tile->SetEnabled(false);
  HideHint();
  UpdateTexts();
}

// --- Moves ---

void Board::OnMoveTileComplete(AMove move) {
  grid_->Move(move);
  moves_.Add(move);
  UpdateTexts();
  const std::vector<Cell> track = grid_->Track();
  if (track.empty()) return;
  Lock();
  onSolved(Rating(track));
  std::vector<Ref<Tile>> way;
  for (Cell cell : track) way.push_back(GetTile(cell));
  ball->MoveBall(std::move(way));
}

void Board::UndoMove() {
  if (isLocked_) return;
  const std::optional<AMove> move = moves_.Undo();
  if (!move) return;
  GetTile(move->toPosition)->MoveTo(move->fromPosition);
  grid_->Move(*move);
  UpdateTexts();
  Sound::instance->Play(Sound::Slide);
}

void Board::RedoMove() {
  if (isLocked_) return;
  const std::optional<AMove> move = moves_.Redo();
  if (!move) return;
  GetTile(move->fromPosition)->MoveTo(move->toPosition);
  grid_->Move(*move);
  UpdateTexts();
  Sound::instance->Play(Sound::Slide);
}

int Board::Rating(const std::vector<Cell>& track) const {
  if (level_.mode == Level::Star) return grid_->StarsOn(track);
  const float part = float(level_.targetMove) / float(CurrentMove());
  return part >= 1 ? 3 : part >= 0.75f ? 2 : 1;
}

// --- The hint ---

void Board::ShowHint() {
  constexpr int kPrice = 5;
  if (hintBeginShowing_ || isLocked_) return;
  Sound::instance->PlayButton();
  if (hintShowing_) return HideHint();
  if (!usedHint_ && !CurrencyController::DebitBalance(kPrice)) {
    Tween::Refuse(hintPrice);
    return;
  }
  usedHint_ = true;
  hintPrice->SetActive(false);
  hintBeginShowing_ = true;
  Run(Reveal());
}

Routine Board::Reveal() {
  for (const Ref<Object>& part : std::vector<Ref<Object>>(hintRegion->Children())) {
    part->SetActive(true);
    co_await Seconds(0.1f);
  }
  hintShowing_ = std::exchange(hintBeginShowing_, false);
}

void Board::HideHint() {
  StopRoutines();  // it may be appearing
  for (const Ref<Object>& part : hintRegion->Children()) part->SetActive(false);
  hintShowing_ = hintBeginShowing_ = false;
}

REGISTER(Board, tilePrefab, hintPrefab, tilesRegion, hintRegion, ball, currentMoveText, targetMoveText,
         bestMoveText, undoButton, redoButton, hintPrice, UndoMove, RedoMove, ShowHint, HideHint, onSolved);

}  // namespace roll
