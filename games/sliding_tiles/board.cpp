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
    tile->canMove = [this, at = tile.Memory()](Cell step) {
      return !isLocked_ && grid_->CanMove(at->position, step);
    };
    tile->onGrabbed.Add(this, &Board::HideHint);
    tile->onMoved.Add(this, &Board::OnMoveTileComplete);
    tiles.push_back(tile);
    if (p->type == TileP::Start) ball->SetAnchoredPosition(CellCentre(cell, width_));
  }
  DrawTrack(level.hintPath, width_, hintPrefab, hintRegion);
  HideHint();
  for (const Ref<Object>& star : headerStars) star->SetActive(false);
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

void Board::Lock() {
  isLocked_ = true;
  HideHint();
  UpdateTexts();
}

// --- Moves ---

void Board::OnMoveTileComplete(AMove move) {
  grid_->Move(move);
  moves_.Add(move);
  track_ = grid_->Track();
  UpdateTexts();
  if (track_.empty()) return;
  Lock();
  onSolved(Rating());
  constexpr float kUntilTileRests = 0.1f;
  isBallRolling_ = true;
  After(kUntilTileRests, [this] { MoveBall(); });
}

void Board::UndoMove() {
  if (isLocked_) return;
  const std::optional<AMove> move = moves_.Undo();
  if (!move) return;
  HideHint();
  GetTile(move->toPosition)->MoveTo(move->fromPosition);
  grid_->Move(*move);
  UpdateTexts();
  Sound::instance->Play(Sound::Slide);
}

void Board::RedoMove() {
  if (isLocked_) return;
  const std::optional<AMove> move = moves_.Redo();
  if (!move) return;
  HideHint();
  GetTile(move->fromPosition)->MoveTo(move->toPosition);
  grid_->Move(*move);
  UpdateTexts();
  Sound::instance->Play(Sound::Slide);
}

int Board::Rating() const {
  if (level_.mode == Level::Star) return grid_->StarsOn(track_);
  const float part = float(level_.targetMove) / float(CurrentMove());
  return part >= 1 ? 3 : part >= 0.75f ? 2 : 1;
}

// --- The ball ---

Vec3 Board::ToWorld(Vec2 place) const {
  const Vec2 corner = object->Size() * -0.5f;
  return object->ToWorld({place.x + corner.x, place.y + corner.y, 0});
}

void Board::MoveBall() {
  constexpr float kSpeed = 500;  // board units a second
  constexpr float kUntilStar = 0.1f;
  if (ballAt_ >= track_.size()) {
    isBallRolling_ = false;
    Time().scale = 1;
    Sound::instance->Play(Sound::BallEnd);
    Tween::PunchScale(ball, {0.25f, 0.25f, 0}, 0.3f, 4);
    return onBallToGoal();
  }
  const Ref<Tile> tile = GetTile(track_[ballAt_++]);
  const Vec2 centre = CellCentre(tile->position, width_);
  if (tile->p.hasStar) After(kUntilStar, [this, star = tile->star] { CollectStar(star); });

  Vec2 target = centre;
  const std::vector<Path>& paths = tile->p.paths;
  if (paths.size() == 2) {
    const bool entersFirst = GetPathVector(paths[0]) + GetPathVector(outPath_) == Cell{};
    const Vec2 entry = Units(GetPathVector(paths[entersFirst ? 0 : 1]));
    outPath_ = paths[entersFirst ? 1 : 0];
    const Vec2 exit = Units(GetPathVector(outPath_));
    target = centre + exit * (width_ / 2);
    if (entry + exit != Vec2{}) {
      const float unit = Distance(ToWorld({1, 0}), ToWorld({0, 0}));
      Tween::MoveAlong(ball,
                       {ball->Position(), ToWorld(centre + entry * (width_ / 3)),
                        ToWorld(centre + (entry + exit) * (width_ * 0.14f)),
                        ToWorld(centre + exit * (width_ / 3)), ToWorld(target)},
                       kSpeed * unit)
          ->BySpeed()
          ->With(Ease::kLinear)
          ->Then([this] { MoveBall(); });
      return;
    }
  } else if (tile->p.type == TileP::Start) {
    outPath_ = paths[0];
    target = centre + Units(GetPathVector(outPath_)) * (width_ / 2);
  }
  Tween::MoveAnchoredTo(ball, target, kSpeed)->BySpeed()->With(Ease::kLinear)->Then([this] { MoveBall(); });
}

void Board::OnFrame() {
  constexpr float kHurried = 4;
  if (!isBallRolling_ || !Touches().WentDown()) return;
  const Ref<Object> touched = Touches().Pointer().hit;
  if (!touched || !touched->GetAbove<Control>()) Time().scale = kHurried;
}

void Board::OnDestroy() {
  if (isBallRolling_) Time().scale = 1;
}

void Board::CollectStar(const Ref<Object>& star) {
  constexpr float kFlight = 0.7f, kGrow = 0.2f, kSideways = 0.5f;
  if (starsCollected_ >= int(headerStars.size())) return;
  const Ref<Object> slot = headerStars[size_t(starsCollected_++)];
  const Vec3 from = star->Position(), to = slot->Parent()->Position(), way = to - from;
  const float length = std::max(std::hypot(way.x, way.y), 0.01f);
  const Vec3 middle = (from + to) * 0.5f + Vec3{way.y, -way.x, 0} * (kSideways / length);
  star->SetParent(starFlyingRegion);
  Tween::ScaleTo(star, 1, kFlight);  // the board may be larger than the header
  Sound::instance->Play(Sound::GetStar);
  Tween::MoveAlong(star, {from, middle, to}, kFlight)->Then([star, slot] {
    slot->SetActive(true);
    slot->SetLocalScale(0);
    Tween::ScaleTo(slot, 1, kGrow)->Then([star] { star->Destroy(); });  // not before, or it would blink
  });
}

// --- The hint ---

void Board::ShowHint() {
  constexpr int kPrice = 5;
  if (hintBeginShowing_ || isLocked_) return;
  Sound::instance->PlayButton();
  if (hintShowing_) return HideHint();
  if (!usedHint_ && !CurrencyController::DebitBalance(kPrice)) {
    Tween::FinishAll(hintPrice);
    Tween::ShakePosition(hintPrice, {10, 0, 0}, 0.24f, 3);
    return;
  }
  usedHint_ = true;
  hintPrice->SetActive(false);
  hintBeginShowing_ = true;
  Run(Reveal());
}

Routine Board::Reveal() {
  for (const Ref<Object>& part : std::vector<Ref<Object>>(hintRegion->Children())) {
    if (!hintBeginShowing_) co_return;  // a tile was touched
    part->SetActive(true);
    co_await Seconds(0.1f);
  }
  hintShowing_ = std::exchange(hintBeginShowing_, false);
}

void Board::HideHint() {
  for (const Ref<Object>& part : hintRegion->Children()) part->SetActive(false);
  hintShowing_ = hintBeginShowing_ = false;
}

REGISTER(Board, tilePrefab, hintPrefab, tilesRegion, hintRegion, starFlyingRegion, ball, headerStars,
         currentMoveText, targetMoveText, bestMoveText, undoButton, redoButton, hintPrice, UndoMove, RedoMove,
         ShowHint, onSolved, onBallToGoal);

}  // namespace roll
