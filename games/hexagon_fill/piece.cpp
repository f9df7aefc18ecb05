#include "games/hexagon_fill/piece.h"

#include "games/hexagon_fill/tile_region.h"

namespace hexa {

namespace {

constexpr float kAboveFinger = 94;  // of the screen's units, however large the cells are
constexpr float kToBoard = 1000, kToBottom = 1500, kBackToBottom = 2000;  // board units a second

}  // namespace

bool Tile::IsHit(Vec2 local) const {
  const float width = object->Size().x * reach, x = std::abs(local.x) / width, y = std::abs(local.y) / width;
  const float slope = Hexagon::HEIGHT / Hexagon::WIDTH;
  return y <= slope / 2 && x <= 0.5f - y / (2 * slope);
}

void Piece::SetUp(int newId, const PieceRecord& newRecord, const Ref<Sprite>& picture) {
  id = newId;
  record = newRecord;
  const Vec2 center = GetLocalPosition(record.defaultPositions.front());
  for (Cell cell : record.defaultPositions) {
    const Vec2 place = GetLocalPosition(cell) - center;
    constexpr Vec2 kShadow{5, -5};
    shadow->Copy(shadows)->SetAnchoredPosition(place + kShadow);
    Ref<Tile> copy = tile->Copy(object)->Get<Tile>();
    copy->object->SetAnchoredPosition(place);
    copy->position = cell;
    copy->sprite = picture;
    tiles.push_back(copy);
  }
  // The edge below a cell lies under its lower neighbour.
  std::vector<Ref<Tile>> fromTop = tiles;
  std::stable_sort(fromTop.begin(), fromTop.end(), [](const Ref<Tile>& a, const Ref<Tile>& b) {
    return a->object->AnchoredPosition().y > b->object->AnchoredPosition().y;
  });
  for (const Ref<Tile>& one : fromTop) one->object->MoveToFront();
}

void Piece::LieOnBoard(Cell at) {
  boardPositions = GetMatchPositions(record.defaultPositions, at);
  TileRegion::instance->Cover(boardPositions, true);
  Rest(OnBoard);
}

// Its place may have moved while it flew: the window can change its shape.
void Piece::Rest(Status where) {
  const Ref<TileRegion> region = TileRegion::instance;
  const bool isOnBoard = where == OnBoard;
  const float scale = isOnBoard ? 1 : Const::SCALED_TILE;
  status = where;
  object->SetParent(isOnBoard ? region->piecesTransform : region->piecesBottomTransform);
  object->SetLocalScale(scale);
  object->SetAnchoredPosition(GetLocalPosition(isOnBoard ? boardPositions.front() : record.bottomPosition) *
                              scale);
  UpdatePiece();
}

void Piece::OnPress(const Touch& touch) {
  if (!*GameState::canPlay) return;
  const Ref<TileRegion> region = TileRegion::instance;
  before_ = std::exchange(boardPositions, {});
  region->Cover(before_, false);
  status = Dragging;
  matches.clear();
  UpdatePiece();

  constexpr float kSeconds = 0.06f;
  const Vec3 finger = touch.WorldOn(*object);
  Tween::StopAll(object);
  object->SetParent(region->dragRegion);
  grip_ = object->Position() - finger;
  lift_ = HeightAboveFinger() - grip_.y;
  risen_ = 0;
  Tween::Value(object, 0, 1, kSeconds, [this](float part) { risen_ = part; });
  Tween::ScaleTo(object, 1, kSeconds);
  Sound::instance->Play(Sound::Select);
}

float Piece::HeightAboveFinger() const {
  const Ref<TileRegion> region = TileRegion::instance;
  float lowest = 0;
  for (const Ref<Tile>& one : tiles) lowest = std::min(lowest, one->object->AnchoredPosition().y);
  return kAboveFinger * region->dragRegion->Parent()->Scale().y +
         (Hexagon::HEIGHT / 2 - lowest) * region->Unit();
}

void Piece::Follow(const Touch& touch) {
  object->SetPosition(touch.WorldOn(*object) + grip_ + Vec3{0, lift_ * risen_});
  matches = TileRegion::instance->CheckMatch(*this);
}

void Piece::OnFrame() {
  if (status == Dragging) Follow(Touches().Pointer());
}

void Piece::OnRelease(const Touch& touch) {
  if (status != Dragging) return;
  Follow(touch);
  TileRegion::instance->Highlight({});
  Tween::StopAll(object);
  // It rises by itself: one that was held for a moment may lie over a place that the finger never went to.
  constexpr double kTap = 0.25;
  const bool isTap = !Touches().IsDrag() && (matches.empty() || Time().realNow - touch.pressedSince < kTap);
  if (isTap || touch.isCancelled) matches = before_;
  if (matches.empty()) FlyToBottom(kToBottom);
  else FlyToBoard();
}

void Piece::FlyToBoard() {
  const Ref<TileRegion> region = TileRegion::instance;
  status = OnTween;
  boardPositions = matches;
  region->Cover(boardPositions, true);
  Sound::instance->Play(Sound::OnBoard);
  object->SetLocalScale(1);
  Tween::MoveTo(object, region->slots.at(matches.front())->object->Position(), kToBoard * region->Unit())
      ->BySpeed()
      ->Then([this] {
        constexpr float kSettle = 0.05f, kSeconds = 0.14f;
        Rest(OnBoard);
        Tween::PunchScale(object, {kSettle, kSettle, 0}, kSeconds, 1);
        Utils::IncreaseNumMoves(*GameState::chosenWorld, *GameState::chosenLevel);
        TileRegion::instance->CheckGameComplete();
      });
}

void Piece::MoveToBottom() {
  if (boardPositions.empty()) return;
  const Ref<TileRegion> region = TileRegion::instance;
  region->Cover(boardPositions, false);
  boardPositions.clear();
  FadeIn();
  Tween::StopAll(object);
  object->SetParent(region->dragRegion);
  FlyToBottom(kBackToBottom);
}

void Piece::FadeIn() {
  for (const Ref<Tile>& one : tiles) {
    Tween::StopAll(one);
    one->color.a = 1;
  }
}

void Piece::FlyToBottom(float speed) {
  constexpr float kShrink = 4;  // of its size, a second
  const bool wasDropped = speed == kToBottom;
  status = OnTween;
  Tween::ScaleTo(object, Const::SCALED_TILE, (1 - Const::SCALED_TILE) / kShrink);
  Tween::MoveTo(object, bottomBackground->object->Position(), speed * TileRegion::instance->Unit())
      ->BySpeed()
      ->Then([this, wasDropped] {
        Rest(OnBottom);
        if (wasDropped) Sound::instance->Play(Sound::OnBottom);
      });
}

void Piece::UpdatePiece() {
  constexpr float kTrayReach = 1.6f;  // pieces lie a cell apart
  shadows->SetActive(status == OnBottom);
  for (const Ref<Tile>& one : tiles) one->reach = status == OnBottom ? kTrayReach : 1;
}

REGISTER(Tile);
REGISTER(Piece, tile, shadow, shadows);

}  // namespace hexa
