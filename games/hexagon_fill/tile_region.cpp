#include "games/hexagon_fill/tile_region.h"

namespace hexa {

namespace {

Ref<Tile> AddTile(const Ref<Object>& tile, const Ref<Object>& parent, Cell cell, float scale = 1) {
  Ref<Tile> copy = tile->Copy(parent)->Get<Tile>();
  copy->object->SetLocalScale(copy->object->LocalScale() * scale);
  copy->object->SetAnchoredPosition(GetLocalPosition(cell) * scale);
  copy->position = cell;
  return copy;
}

// What the tiles cover. Their places are those of their middles.
Rect Around(const Ref<Object>& tiles, float scale) {
  Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
  for (const Ref<Object>& tile : tiles->Children()) {
    const Vec2 place = tile->AnchoredPosition();
    low = {std::min(low.x, place.x), std::min(low.y, place.y)};
    high = {std::max(high.x, place.x), std::max(high.y, place.y)};
  }
  return Rect::Around((low + high) / 2, high - low + Vec2{Hexagon::WIDTH, Hexagon::HEIGHT} * scale);
}

}  // namespace

void TileRegion::Load(const GameLevel& level, const LevelPrefs& prefs) {
  if (level.pieces.size() > tileSprites.size())
    throw DataError(Join("expected at most ", tileSprites.size(), " pieces, found ", level.pieces.size()));
  levelPrefs = prefs.Fits(level) ? prefs : LevelPrefs{};
  LoadBoard(level);
  LoadPieces(level);
  Fit();

  constexpr float kFaint = 0.4f, kClear = 1, kSeconds = 0.6f;  // they are outlines only
  const Ref<Group> hints = hintPiecesTransform->Get<Group>();
  Tween::Value(hints, kFaint, kClear, kSeconds, [hints](float alpha) {
    hints->alpha = alpha;
  })->Repeat(-1, true);
}

void TileRegion::LoadBoard(const GameLevel& level) {
  for (const Cells* cells : {&level.free, &level.stones})
    for (Cell cell : *cells) AddTile(tile_background2, backgroundTilesTransform, cell);
  for (Cell cell : level.free) {
    slots[cell] = AddTile(tile_background, backgroundTilesTransform, cell);
    slots[cell]->color = cellColor;
  }
  for (Cell cell : level.stones) AddTile(tile_stone, backgroundTilesTransform, cell);
}

void TileRegion::LoadPieces(const GameLevel& level) {
  for (int id = 0; id < int(level.pieces.size()); ++id) {
    const PieceRecord& record = level.pieces[size_t(id)];
    const std::vector<PiecePrefs>& saved = levelPrefs.piecesPrefs;
    const auto before =
        std::find_if(saved.begin(), saved.end(), [id](const PiecePrefs& p) { return p.id == id; });
    Ref<Piece> copy = piece->Copy(piecesBottomTransform)->Get<Piece>();
    copy->object->SetName(Join("Piece ", id));
    copy->SetUp(id, record, tileSprites[size_t(id)]);
    if (before != saved.end()) copy->LieOnBoard(before->boardPosition);
    else copy->LieInTray();
    for (Cell cell : GetMatchPositions(record.defaultPositions, record.bottomPosition)) {
      Ref<Tile> below = AddTile(tile_background_bottom, bottomRegionBGTransform, cell, Const::SCALED_TILE);
      if (!copy->bottomBackground) copy->bottomBackground = below;
    }
    pieces.push_back(copy);
  }
}

void TileRegion::Fit() {
  const Rect cells = Around(backgroundTilesTransform, 1),
             places = Around(bottomRegionBGTransform, Const::SCALED_TILE);
  const float scale = std::min({largestScale, boardRoom.x / cells.width, boardRoom.y / cells.height,
                                trayRoom.x / places.width, trayRoom.y / places.height});
  for (const Ref<Object>& one : {board, tray, dragRegion}) one->SetLocalScale(scale);
  auto center = [](const Rect& all, std::initializer_list<Ref<Object>> parents) {
    for (const Ref<Object>& parent : parents) parent->SetAnchoredPosition(-(all.Min() + all.Max()) / 2);
  };
  center(cells, {backgroundTilesTransform, piecesTransform, hintPiecesTransform});
  center(places, {bottomRegionBGTransform, piecesBottomTransform});
}

// An outline isn't seen while a piece lies in it, and is there again when that is taken up: it was paid for.
void TileRegion::Cover(const Cells& cells, bool isCovered) {
  for (Cell cell : cells) slots.at(cell)->hasCover = isCovered;
  for (const Ref<Piece>& hint : hintPieces)
    if (hint->record.defaultPositions == cells) hint->object->SetActive(!isCovered);
}

Cells TileRegion::CheckMatch(const Piece& held) {
  constexpr float kReach = 40;  // board units
  const Vec3 place = held.tiles.front()->object->Position();
  float nearest = kReach * Unit();
  std::optional<Cell> target;
  for (const auto& [cell, slot] : slots) {
    const float distance = Distance(slot->object->Position(), place);
    if (slot->hasCover || distance >= nearest) continue;
    nearest = distance;
    target = cell;
  }
  Cells covered;
  if (target) covered = GetMatchPositions(held.record.defaultPositions, *target);
  for (Cell cell : covered) {
    const auto slot = slots.find(cell);
    if (slot != slots.end() && !slot->second->hasCover) continue;
    covered.clear();
    break;
  }
  Highlight(covered);
  return covered;
}

void TileRegion::Highlight(const Cells& cells) {
  for (Cell cell : highlighted_) slots.at(cell)->color = cellColor;
  for (Cell cell : cells) slots.at(cell)->color = highlightColor;
  highlighted_ = cells;
}

bool TileRegion::IsFull() const {
  return std::all_of(slots.begin(), slots.end(), [](const auto& slot) { return slot.second->hasCover; });
}

void TileRegion::CheckGameComplete() {
  if (!IsFull()) return;
  std::vector<Lying> tiles;
  for (const Ref<Piece>& one : pieces)
    for (size_t i = 0; i < one->boardPositions.size(); ++i)
      tiles.push_back({one->tiles[i], one->boardPositions[i]});
  std::stable_sort(tiles.begin(), tiles.end(),
                   [](const Lying& a, const Lying& b) { return a.cell.x + a.cell.y > b.cell.x + b.cell.y; });
  for (const Ref<Piece>& hint : hintPieces) hint->object->Destroy();
  hintPieces.clear();
  fading_ = Run(FadeOut(tiles));
  onComplete(int(tiles.size()));
}

void TileRegion::SavePrefs() {
  levelPrefs.piecesPrefs.clear();
  for (const Ref<Piece>& one : pieces)
    if (one->status == Piece::OnBoard)
      levelPrefs.piecesPrefs.push_back({one->id, one->boardPositions.front()});
}

// What was filled stays golden.
Routine TileRegion::FadeOut(std::vector<Lying> tiles) {
  constexpr float kFade = 0.5f, kApart = 0.03f, kPop = 0.1f, kPopSeconds = 0.3f;
  for (const Lying& one : tiles) {
    const Ref<Tile>& slot = slots.at(one.cell);
    slot->color = highlightColor;
    Tween::PunchScale(slot->object, {kPop, kPop, 0}, kPopSeconds, 1);
    Tween::FadeTo(one.tile, 0, kFade)->InRealTime();
    co_await Seconds(kApart);
  }
}

bool TileRegion::ShowHint() {
  std::vector<PieceRecord> records;
  std::vector<PieceState> states;
  for (const Ref<Piece>& one : pieces) {
    PieceState state{.isInTray = one->boardPositions.empty()};  // what still flies counts as arrived
    if (!state.isInTray) state.onBoard = one->boardPositions.front();
    for (const Ref<Piece>& hint : hintPieces) {
      if (!hint->object->IsActiveSelf()) continue;  // a piece lies in it
      state.isHinted |= hint->id == one->id;
      state.isOutlined |= hint->record.defaultPositions == one->record.defaultPositions;
    }
    records.push_back(one->record);
    states.push_back(state);
  }
  const std::optional<Hint> hint = ChooseHint(records, states);
  if (!hint) return false;
  constexpr float kLarge = 7, kSeconds = 0.3f;
  const PieceRecord& place = records[size_t(hint->place)];
  Ref<Piece> shown = piece->Copy(hintPiecesTransform)->Get<Piece>();
  shown->SetUp(hint->piece, place, hintSprite);
  shown->shadows->SetActive(false);
  for (const Ref<Tile>& cell : shown->tiles) cell->color = tileColors.at(size_t(hint->piece));
  shown->object->SetAnchoredPosition(GetLocalPosition(place.defaultPositions.front()));
  shown->object->SetLocalScale(kLarge);
  Tween::ScaleTo(shown->object, 1, kSeconds);
  hintPieces.push_back(shown);
  return true;
}

void TileRegion::Replay() {
  if (fading_) fading_->Stop();
  for (const auto& [cell, slot] : slots) slot->color = cellColor;
  for (const Ref<Piece>& one : pieces) one->MoveToBottom();
}

REGISTER(TileRegion, tile_background, tile_background2, tile_background_bottom, tile_stone, piece,
         tileSprites, tileColors, hintSprite, cellColor, highlightColor, backgroundTilesTransform,
         piecesTransform, hintPiecesTransform, bottomRegionBGTransform, piecesBottomTransform, dragRegion,
         board, tray, boardRoom, trayRoom, largestScale, onComplete);

}  // namespace hexa
