#include "games/sliding_tiles/tile.h"

namespace roll {

namespace {

// The side to which a way leads most.
Cell Along(Vec2 way) {
  if (std::abs(way.x) <= std::abs(way.y)) return {0, way.y > 0 ? 1 : -1};
  return {way.x > 0 ? 1 : -1, 0};
}
float Length(Vec2 way) { return std::hypot(way.x, way.y); }

constexpr float kSlideSeconds = 0.03f, kBackSeconds = 0.02f, kHistorySeconds = 0.08f;

}  // namespace

void TrackPicture::Show(const std::vector<Path>& paths) {
  object->SetActive(!paths.empty());
  if (paths.empty()) return;
  const auto has = [&](Path path) { return std::find(paths.begin(), paths.end(), path) != paths.end(); };
  const bool up = has(Path::Up), down = has(Path::Down), left = has(Path::Left);
  Ref<Image> image = Get<Image>();
  if (paths.size() == 1) {
    image->sprite = end;
    object->SetLocalAngle(up ? 0 : left ? 90 : down ? 180 : 270);
  } else if (up == down) {
    image->sprite = straight;
    object->SetLocalAngle(up ? 0 : 90);
  } else {
    image->sprite = curve;  // up and right
    object->SetLocalAngle(up ? (left ? 90 : 0) : (left ? 180 : 270));
  }
}

void DrawTrack(const std::vector<Cell>& cells, float width, const Ref<Object>& prefab,
               const Ref<Object>& region) {
  for (size_t i = 0; i < cells.size(); ++i) {
    std::vector<Path> paths;
    for (Path path : {Path::Up, Path::Down, Path::Left, Path::Right}) {
      const Cell next = cells[i] + GetPathVector(path);
      if ((i > 0 && next == cells[i - 1]) || (i + 1 < cells.size() && next == cells[i + 1]))
        paths.push_back(path);
    }
    Ref<Object> part = prefab->Copy(region);
    part->SetAnchors({{0, 0}, {0, 0}, {0.5f, 0.5f}, {width + 1, width + 1}});
    part->SetAnchoredPosition(CellCentre(cells[i], width));
    part->Get<TrackPicture>()->Show(paths);
  }
}

void Tile::Place(const TileP& tile, Cell cell, float cellWidth) {
  constexpr float kGap = 2.5f;
  p = tile;
  position = cell;
  width = cellWidth;
  object->SetAnchors({{0, 0}, {0, 0}, {0.5f, 0.5f}, {width - kGap, width - kGap}});
  object->SetAnchoredPosition(Rest());
  if (p.type != TileP::Normal) Get<Image>()->sprite = fixedPicture;
  for (const Ref<Object>& part : whenGoal) part->SetActive(p.type == TileP::Goal);
  track->Show(p.paths);
  ShowStar(p.hasStar);
}

void Tile::ShowStar(bool shows) {
  constexpr float kTowardsCorner = 0.13f;
  p.hasStar = shows;
  star->SetActive(shows);
  const Cell corner = p.paths.size() == 2 ? GetPathVector(p.paths[0]) + GetPathVector(p.paths[1]) : Cell{};
  star->SetAnchoredPosition(Units(corner) * (kTowardsCorner * width));
}

void Tile::MoveTo(Cell cell) {
  position = cell;
  glideSeconds = kHistorySeconds;
  GlideTo(Rest());
}

void Tile::OnPress(const Touch& touch) {
  GridDrag::OnPress(touch);
  draggedSince_ = Time().now;
  onGrabbed();
}

void Tile::OnFrame() {
  GridDrag::OnFrame();
  if (!Touches().IsDrag()) draggedSince_ = Time().now;  // a finger may rest before it flicks
  const bool isFar = Touches().IsDrag() && Length(object->AnchoredPosition() - Rest()) > width / 5;
  if (IsHeld() && isFar) OnRelease(Touches().Pointer());
}

Vec2 Tile::Within(Vec2 wanted) const {
  const Vec2 way = wanted - Rest();
  const Cell step = Along(way);
  if (p.type != TileP::Normal || !canMove || !canMove(step)) return Rest();
  return Rest() + Units(step) * std::min(width, std::max(std::abs(way.x), std::abs(way.y)));
}

Vec2 Tile::LetGoAt(Vec2 place) {
  constexpr float kFlick = 100;  // units a second
  const Vec2 way = place - Rest();
  const float length = Length(way), seconds = std::max(float(Time().now - draggedSince_), 0.001f);
  glideSeconds = kBackSeconds;
  const bool isMeant = Touches().IsDrag() && (length > width / 5 || length / seconds > kFlick);
  if (length < 1 || !isMeant || !canMove(Along(way))) return Rest();
  glideSeconds = kSlideSeconds;
  const AMove move{position, position + Along(way)};
  position = move.toPosition;
  if (Sound::instance) Sound::instance->Play(Sound::Slide);
  onTileMoveComplete(move);
  return Rest();
}

REGISTER(TrackPicture, straight, curve, end);
REGISTER(Tile, track, fixedPicture, whenGoal, star, onGrabbed, onTileMoveComplete);

}  // namespace roll
